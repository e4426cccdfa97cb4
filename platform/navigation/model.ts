import { mergeOptions, type Options } from './options';

/** A component that is shown. Ids may occur twice, but keys are unique and increase with each new screen. */
export interface Screen {
  key: number;
  id: string;
  name: string;
  passProps?: object;
  /** The default options at the time it was shown, and the options of its type. */
  defaults: Options;
  typeOptions: Options;
  /** The options of its layout, and all that were merged later. */
  options: Options;
}

export interface Stack {
  key: number;
  id?: string;
  options: Options;
  screens: readonly Screen[];
  /** The screens of a tab are drawn only after it was first opened. */
  isOpen: boolean;
  /** Whether only the top bar and the background of the top screen are drawn. */
  isTopBare?: boolean;
}

export interface Root {
  key: number;
  id?: string;
  options: Options;
  stacks: readonly Stack[];
  selected: number;
  hasTabs: boolean;
}

export interface Modal extends Stack {
  /** A "sheet" leaves part of the screens below visible, but they no longer count as in view. */
  presentation: 'fullScreen' | 'sheet' | 'overCurrentContext';
  /** A modal with a single component has no top bar and can't contain more screens. */
  isStack: boolean;
}

export interface Model {
  root?: Root;
  modals: readonly Modal[];
  overlays: readonly Screen[];
}

export const EMPTY: Model = { modals: [], overlays: [] };

export const topOf = (stack: Stack): Screen => stack.screens.at(-1)!;

const selectedStack = (model: Model): Stack | undefined => model.root?.stacks[model.root.selected];

/** All stacks, starting with those in front. */
function stacksFromTop({ root, modals }: Model): Stack[] {
  const selected = root?.stacks[root.selected];
  const others = root?.stacks.filter((stack) => stack !== selected) ?? [];
  return [...modals.toReversed(), ...(selected ? [selected] : []), ...others];
}

const holds = (stack: Stack, id: string) => stack.id === id || stack.screens.some((screen) => screen.id === id);

/**
 * The topmost stack that contains `id`, which may also be the stack's own id. The id is undefined if the caller's
 * screen was never shown.
 */
export function findStack(model: Model, id: string | undefined): Stack | undefined {
  return id === undefined ? undefined : stacksFromTop(model).find((stack) => holds(stack, id));
}

const takesScreens = (stack: Stack | Modal) => !('isStack' in stack) || stack.isStack;

/**
 * The stack for a new screen that was requested by the screen with `id`: the stack of that screen, or the next one
 * below that can contain more screens. If there is no such screen, the search starts at the front.
 */
export function findTargetStack(model: Model, id?: string): Stack | undefined {
  const stacks = stacksFromTop(model);
  const asked = stacks.findIndex((stack) => id !== undefined && holds(stack, id));
  return stacks.slice(Math.max(asked, 0)).find(takesScreens);
}

/** The same stack in a later model, or the front one if it was removed. */
export function findTargetStackAgain(model: Model, place?: Stack): Stack | undefined {
  return stacksFromTop(model).find(({ key }) => key === place?.key) ?? findTargetStack(model);
}

/** For a stack of the root, these are all modals. */
export function modalsAbove({ modals }: Model, { key }: Stack): readonly Modal[] {
  return modals.slice(modals.findIndex((modal) => modal.key === key) + 1);
}

export function findScreen(model: Model, id: string): Screen | undefined {
  const overlay = model.overlays.findLast((screen) => screen.id === id);
  return overlay ?? findStack(model, id)?.screens.findLast((screen) => screen.id === id);
}

export function allScreens(model: Model): Screen[] {
  return [...stacksFromTop(model).flatMap((stack) => stack.screens), ...model.overlays];
}

/**
 * The screens that count as in view, from bottom to top. Only a modal over the current context leaves the screens below
 * it in view.
 */
export function screensInView({ root, modals, overlays }: Model): Screen[] {
  const lowest = modals.findLastIndex((modal) => modal.presentation !== 'overCurrentContext');
  const stacks: Stack[] = modals.slice(Math.max(lowest, 0));
  const selected = root?.stacks[root.selected];
  if (lowest < 0 && selected) stacks.unshift(selected);
  return [...stacks.map(topOf), ...overlays];
}

/** The modals that are at least partly visible, and whether the root is. */
export function layersInSight({ modals }: Model): { root: boolean; modals: readonly Modal[] } {
  const lowest = modals.findLastIndex((modal) => modal.presentation === 'fullScreen');
  return { root: lowest < 0, modals: modals.slice(Math.max(lowest, 0)) };
}

export const frontStack = (model: Model): Stack | undefined => model.modals.at(-1) ?? selectedStack(model);

export function frontScreen(model: Model): Screen | undefined {
  const stack = frontStack(model);
  return stack && topOf(stack);
}

function replace<Item extends { key: number }>(items: readonly Item[], key: number, change: (item: Item) => Item) {
  let isChanged = false;
  const changed = items.map((item) => {
    const next = item.key === key ? change(item) : item;
    isChanged ||= next !== item;
    return next;
  });
  return isChanged ? changed : items;
}

function changeRoot(model: Model, change: (root: Root) => Root): Model {
  const root = model.root && change(model.root);
  return root === model.root ? model : { ...model, root };
}

function changeStack(model: Model, key: number, change: <Kind extends Stack>(stack: Kind) => Kind): Model {
  const modals = replace(model.modals, key, change);
  if (modals !== model.modals) return { ...model, modals };
  return changeRoot(model, (root) => {
    const stacks = replace(root.stacks, key, change);
    return stacks === root.stacks ? root : { ...root, stacks };
  });
}

/** The content of the screen is drawn only after `fillTop`. */
export function pushScreen(model: Model, stackKey: number, screen: Screen): Model {
  return changeStack(model, stackKey, (stack) => ({ ...stack, screens: [...stack.screens, screen], isTopBare: true }));
}

export function fillTop(model: Model, stackKey: number): Model {
  return changeStack(model, stackKey, (stack) => ({ ...stack, isTopBare: false }));
}

export function removeScreens(model: Model, stackKey: number, keys: readonly number[]): Model {
  return changeStack(model, stackKey, (stack) => ({
    ...stack,
    screens: stack.screens.filter((screen) => !keys.includes(screen.key)),
  }));
}

export function selectTab(model: Model, selected: number): Model {
  return changeRoot(model, (root) => (root.selected === selected || !root.stacks[selected] ? root : { ...root, selected }));
}

/** Allows the screens of a tab to be drawn, with the options of their types. */
export function openStack(model: Model, key: number, typeOptions: (screen: Screen) => Options): Model {
  return changeStack(model, key, (stack) =>
    stack.isOpen
      ? stack
      : {
          ...stack,
          isOpen: true,
          screens: stack.screens.map((screen) => ({ ...screen, typeOptions: typeOptions(screen) })),
        },
  );
}

export function showModal(model: Model, modal: Modal): Model {
  return { ...model, modals: [...model.modals, modal] };
}

export function removeModals(model: Model, keys: readonly number[]): Model {
  return { ...model, modals: model.modals.filter((modal) => !keys.includes(modal.key)) };
}

export function showOverlay(model: Model, overlay: Screen): Model {
  return { ...model, overlays: [...model.overlays, overlay] };
}

export function removeOverlay(model: Model, key: number): Model {
  return { ...model, overlays: model.overlays.filter((overlay) => overlay.key !== key) };
}

function mergeInto<Kind extends { options: Options }>(item: Kind, changes: Options): Kind {
  const options = mergeOptions(item.options, changes);
  return options === item.options ? item : { ...item, options };
}

/**
 * Merges options into those of the tabs or of the topmost component with this id. Returns the same model if nothing
 * changes.
 */
export function mergeOptionsOf(model: Model, id: string, changes: Options): Model {
  if (model.root?.id === id) return changeRoot(model, (root) => mergeInto(root, changes));
  const screen = findScreen(model, id);
  if (!screen) return model;
  const change = (shown: Screen) => mergeInto(shown, changes);
  const overlays = replace(model.overlays, screen.key, change);
  if (overlays !== model.overlays) return { ...model, overlays };
  const stack = findStack(model, id)!;
  return changeStack(model, stack.key, (holder) => {
    const screens = replace(holder.screens, screen.key, change);
    return screens === holder.screens ? holder : { ...holder, screens };
  });
}

/**
 * All options of a screen, the most specific last. `around` contains those of the root and of the stack, in this order.
 */
export function optionsOf(screen: Screen, ...around: (Options | undefined)[]): Options {
  return mergeOptions(screen.defaults, ...around, screen.typeOptions, screen.options);
}

export function topOptions(model: Model, stack: Stack): Options {
  const isInRoot = model.root?.stacks.includes(stack);
  return optionsOf(topOf(stack), isInRoot ? model.root?.options : undefined, stack.options);
}
