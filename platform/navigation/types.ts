import type { Component, ReactNode } from 'react';
import type { Store } from 'redux';
import type { Subscription } from 'platform/subscription';
import type { Options } from './options';

export interface ComponentLayout {
  name: string;
  /** Assigned when missing. The component receives it as `componentId`. */
  id?: string;
  passProps?: object;
  options?: Options;
}

export interface StackLayout {
  stack: readonly ComponentLayout[];
  id?: string;
  options?: Options;
}

export interface BottomTabsLayout {
  bottomTabs: readonly StackLayout[];
  id?: string;
  options?: Options;
}

/** A screen may carry options of its type, fixed or computed from the properties it is shown with. */
export type ScreenComponent = (((props: never) => ReactNode) | (new (props: never) => Component<unknown, unknown>)) & {
  options?: Options | ((props: never) => Options);
};

export interface ComponentBinding {
  /** Puts the store's provider around the component. Out of view a screen isn't drawn for changes of the store. */
  store?: Store;
  /** Phones need a view of their own around gestures; a page doesn't. */
  gestureRoot?: boolean;
}

export interface AppearedEvent {
  componentId: string;
  componentName: string;
  passProps?: object;
}

export interface DisappearedEvent {
  componentId: string;
  componentName: string;
}

export interface TabPressedEvent {
  selectedTabIndex: number;
  /** The tab that was selected before: the same one when it was pressed again. */
  unselectedTabIndex: number;
}

export interface ButtonPressedEvent {
  buttonId: string;
  componentId: string;
}

/** What a screen object may do at the events of its own component, and say of itself. */
export interface ScreenListener {
  componentDidAppear?(): void;
  componentDidDisappear?(): void;
  navigationButtonPressed?(event: { buttonId: string }): void;
  /** Called before the screen is closed for one that opens below it, which waits for what this returns. */
  makeWay?(): Promise<unknown>;
  /** Whether changes of the store are to be drawn while the screen is out of view. */
  ignoreOptimize?(): boolean;
}

/**
 * Opens, closes and describes screens. Where an id repeats, it means the topmost component that has it. Every operation
 * rejects for an id that isn't shown. One begun while another is still moving waits for its events and cuts its animation.
 */
export interface NavigationModule {
  /** A factory may load its component first: `() => import('./ChatPage').then((module) => module.ChatPage)`. */
  registerComponent(
    name: string,
    factory: () => ScreenComponent | Promise<ScreenComponent>,
    binding?: ComponentBinding,
  ): void;
  /** Replaces the whole root and closes all modals; overlays stay. */
  setRoot(root: StackLayout | BottomTabsLayout): Promise<void>;
  /** For every screen shown from now on. */
  setDefaultOptions(options: Options): void;
  /** Of a component, or of the bottom tabs by their id. An id that isn't shown is ignored. */
  mergeOptions(id: string, options: Options): void;
  /** Of the component that takes touches now, overlays aside. */
  frontId(): string | undefined;
  /**
   * Onto the stack that holds `parentId`, or else the one in front. Where a modal takes no further screens, the nearest
   * stack below does. The modals that cover it close. A component that is on top there already is only uncovered. Resolves
   * to its id once it takes touches.
   */
  push(parentId: string | undefined, component: ComponentLayout): Promise<string>;
  pop(id: string, options?: Options): Promise<string>;
  popToRoot(id: string, options?: Options): Promise<string>;
  /** Only a modal with a stack has a top bar and takes further screens. */
  showModal(layout: ComponentLayout | StackLayout): Promise<string>;
  /** The whole modal that holds `id`. */
  dismissModal(id: string, options?: Options): Promise<string>;
  dismissAllModals(): Promise<void>;
  showOverlay(component: ComponentLayout): Promise<string>;
  dismissOverlay(id: string): Promise<void>;
  constants(): Promise<{ topBarHeight: number; bottomTabsHeight: number }>;
  /** After the scripts' first pass: the moment to set the first root. */
  onLaunched(listener: () => void): Subscription;
  /** Overlays aside, the screen that appeared last is the one in front. */
  onAppeared(listener: (event: AppearedEvent) => void): Subscription;
  onDisappeared(listener: (event: DisappearedEvent) => void): Subscription;
  onTabPressed(listener: (event: TabPressedEvent) => void): Subscription;
  onButtonPressed(listener: (event: ButtonPressedEvent) => void): Subscription;
  /** Binds a screen object to the events of its own component. To be called while the screen is being created. */
  bind(screen: ScreenListener, componentId: string): Subscription;
}
