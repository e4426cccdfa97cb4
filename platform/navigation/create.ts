/*
 * Turns the layouts that the app passes in into the screens, stacks, roots and modals of the
 * model. All of them take their keys from one counter, so a key is unique across kinds and a newer
 * object has a higher one. A screen's type options come from its loaded component, so
 * `loadComponents` has to finish first for them to be complete.
 */
import { device } from 'platform/device';
import { loadComponent, typeOptionsOf } from './components';
import { openStack as openInModel, optionsOf, topOf, type Modal, type Model, type Root, type Screen, type Stack } from './model';
import type { Options } from './options';
import type { BottomTabsLayout, ComponentLayout, StackLayout } from './types';

let lastKey = 0;
/**
 * Replaced as a whole, not merged. Existing screens keep the object they were created with.
 */
let defaults: Options = {};

export function setDefaultOptions(options: Options): void {
  defaults = options;
}

export function createScreen({ name, id, passProps, options = {} }: ComponentLayout): Screen {
  const key = (lastKey += 1);
  const screen = { key, id: id ?? `Component${key}`, name, passProps, defaults, options };
  // A separate step, because the type options may depend on the final id, for example `Component7`
  // for key 7 without an id.
  return { ...screen, typeOptions: typeOptionsOf(name, screen.id, passProps) };
}

function createStack({ id, options = {}, stack }: StackLayout, isOpen = true): Stack {
  return { key: (lastKey += 1), id, options, screens: stack.map(createScreen), isOpen };
}

export const isStackLayout = (layout: object): layout is StackLayout => 'stack' in layout;

export function createRoot(layout: StackLayout | BottomTabsLayout): Root {
  const key = (lastKey += 1);
  if (isStackLayout(layout)) return { key, options: {}, stacks: [createStack(layout)], selected: 0, hasTabs: false };
  const { id, options = {}, bottomTabs } = layout;
  // With three tabs and an index of 1, only the second stack starts open; the others wait for
  // `openStack`.
  const selected = options.bottomTabs?.currentTabIndex ?? 0;
  const stacks = bottomTabs.map((tab, index) => createStack(tab, index === selected));
  return { key, id, options, stacks, selected, hasTabs: true };
}

export function createModal(layout: ComponentLayout | StackLayout): Modal {
  const isStack = isStackLayout(layout);
  const stack = createStack(isStack ? layout : { stack: [layout] });
  // The top screen's options decide, combined with those of the stack. A style of `default` or
  // none becomes a sheet on iOS and full screen elsewhere.
  const style = optionsOf(topOf(stack), stack.options).modalPresentationStyle ?? 'default';
  const standard = device.system === 'ios' ? 'sheet' : 'fullScreen';
  return { ...stack, isStack, presentation: style === 'default' ? standard : style };
}

/** Allows the screens of a tab to be drawn. */
export function openStack(model: Model, key: number): Model {
  return openInModel(model, key, ({ name, id, passProps }) => typeOptionsOf(name, id, passProps));
}

/** Returns a promise only if something has to be loaded. */
export function loadComponents(layouts: readonly Pick<ComponentLayout, 'name'>[]): Promise<unknown> | undefined {
  // Components that are ready or unknown add nothing to the list, so an empty list means that
  // drawing can start without waiting.
  const loading = layouts.flatMap(({ name }) => loadComponent(name) ?? []);
  return loading.length ? Promise.all(loading) : undefined;
}
