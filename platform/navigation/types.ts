import type { Component, ReactNode } from 'react';
import type { Store } from 'redux';
import type { Subscription } from 'platform/subscription';
import type { Options } from './options';

export interface ComponentLayout {
  name: string;
  /** Generated if missing. The component gets it as `componentId`. */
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

/** A screen can have options for its type, either fixed or computed from its props. */
export type ScreenComponent = (((props: never) => ReactNode) | (new (props: never) => Component<unknown, unknown>)) & {
  options?: Options | ((props: never) => Options);
};

export interface ComponentBinding {
  /**
   * Makes the store available to the component. While a screen isn't in view, it isn't redrawn when the store changes.
   */
  store?: Store;
  /** Phones need an extra view around gestures. In a page it has no effect. */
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
  /** The previously selected tab. If the selected tab is pressed again, it is the same. */
  unselectedTabIndex: number;
}

export interface ButtonPressedEvent {
  buttonId: string;
  componentId: string;
}

/** Methods of a screen object that are called for events of its own component, or that describe it. */
export interface ScreenListener {
  componentDidAppear?(): void;
  componentDidDisappear?(): void;
  navigationButtonPressed?(event: { buttonId: string }): void;
  /**
   * Called before the screen is closed because another one opens below it. The other screen waits for the returned
   * promise.
   */
  makeWay?(): Promise<unknown>;
  /** Whether the screen is redrawn for store changes while it isn't in view. */
  ignoreOptimize?(): boolean;
}

/**
 * Opens, closes and configures screens. If several components have the same id, the topmost one is used. Every
 * operation rejects if nothing with the given id is shown. An operation that starts during another one waits for its
 * events and ends its animation.
 */
export interface NavigationModule {
  /** The factory can load the component on demand: `() => import('./ChatPage').then((module) => module.ChatPage)`. */
  registerComponent(name: string, factory: () => ScreenComponent | Promise<ScreenComponent>, binding?: ComponentBinding): void;
  /** Loads components in advance, so that they are drawn immediately when they are needed. */
  prepare(names: readonly string[]): void;
  /** Replaces the root and closes all modals. Overlays stay open. */
  setRoot(root: StackLayout | BottomTabsLayout): Promise<void>;
  /** Applies to all screens that are shown from now on. */
  setDefaultOptions(options: Options): void;
  /** Changes the options of a component, or of the bottom tabs by their id. Does nothing if the id isn't shown. */
  mergeOptions(id: string, options: Options): void;
  /** Id of the component that currently receives touches, ignoring overlays. */
  frontId(): string | undefined;
  /**
   * Adds a screen to the stack that contains `parentId`, or otherwise to the front one. If that is a modal that can't
   * contain more screens, the next possible stack below is used. Modals above this stack are closed. If the component
   * is already at its top, it isn't opened again. Resolves to the component's id as soon as it can be touched.
   */
  push(parentId: string | undefined, component: ComponentLayout): Promise<string>;
  pop(id: string, options?: Options): Promise<string>;
  popToRoot(id: string, options?: Options): Promise<string>;
  /** Only modals with a stack have a top bar and can contain more screens. */
  showModal(layout: ComponentLayout | StackLayout): Promise<string>;
  /** Closes the whole modal that contains `id`. */
  dismissModal(id: string, options?: Options): Promise<string>;
  dismissAllModals(): Promise<void>;
  showOverlay(component: ComponentLayout): Promise<string>;
  dismissOverlay(id: string): Promise<void>;
  constants(): Promise<{ topBarHeight: number; bottomTabsHeight: number }>;
  /** Called after all scripts have run. Set the first root then. */
  onLaunched(listener: () => void): Subscription;
  /** The last screen that appeared is the front one, ignoring overlays. */
  onAppeared(listener: (event: AppearedEvent) => void): Subscription;
  onDisappeared(listener: (event: DisappearedEvent) => void): Subscription;
  onTabPressed(listener: (event: TabPressedEvent) => void): Subscription;
  onButtonPressed(listener: (event: ButtonPressedEvent) => void): Subscription;
  /** Registers a screen object for the events of its own component. Call this while the screen is being created. */
  bind(screen: ScreenListener, componentId: string): Subscription;
}
