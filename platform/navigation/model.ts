import { mergeOptions, type Options } from './options';

/** One shown component. Ids may repeat, keys never do: a later screen has a greater one. */
export interface Screen {
  key: number;
  id: string;
  name: string;
  passProps?: object;
  /** The default options as they were when it was shown, and those of its type. */
  defaults: Options;
  typeOptions: Options;
  /** Given with its layout, and everything merged since. */
  options: Options;
}

export interface Stack {
  key: number;
  id?: string;
  options: Options;
  screens: readonly Screen[];
  /** A tab's screens are drawn once it has been opened. */
  isOpen: boolean;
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
  /** A "sheet" leaves a strip of the screens below in sight, though they no longer count as in view. */
  presentation: 'fullScreen' | 'sheet' | 'overCurrentContext';
  /** A modal of one component alone has no top bar and takes no further screens. */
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

/** Every stack, the ones in front first. */
function stacksFromTop({ root, modals }: Model): Stack[] {
  const selected = root?.stacks[root.selected];
  const others = root?.stacks.filter((stack) => stack !== selected) ?? [];
  return [...modals.toReversed(), ...(selected ? [selected] : []), ...others];
}

const holds = (stack: Stack, id: string) => stack.id === id || stack.screens.some((screen) => screen.id === id);

/** The topmost stack that holds `id`, which may be the stack's own. Callers ask with no id for what was never shown. */
export function findStack(model: Model, id: string | undefined): Stack | undefined {
  return id === undefined ? undefined : stacksFromTop(model).find((stack) => holds(stack, id));
}

const takesScreens = (stack: Stack | Modal) => !('isStack' in stack) || stack.isStack;

/**
 * Where a screen goes that is asked for on the one with `id`: onto its stack, or the next below that takes screens. An id
 * that isn't shown, or none, means the screen in front.
 */
export function findPlace(model: Model, id?: string): Stack | undefined {
  const stacks = stacksFromTop(model);
  const asked = stacks.findIndex((stack) => id !== undefined && holds(stack, id));
  return stacks.slice(Math.max(asked, 0)).find(takesScreens);
}

/** The same place later on, or the one in front once it has gone. */
export function findPlaceAgain(model: Model, place?: Stack): Stack | undefined {
  return stacksFromTop(model).find(({ key }) => key === place?.key) ?? findPlace(model);
}

/** All of them, for a stack of the root. */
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

/** What counts as in view, from the bottom up: only a modal over the current context leaves what is below it in view. */
export function screensInView({ root, modals, overlays }: Model): Screen[] {
  const lowest = modals.findLastIndex((modal) => modal.presentation !== 'overCurrentContext');
  const stacks: Stack[] = modals.slice(Math.max(lowest, 0));
  const selected = root?.stacks[root.selected];
  if (lowest < 0 && selected) stacks.unshift(selected);
  return [...stacks.map(topOf), ...overlays];
}

/** The modals that can be seen at least in part, and whether the root can. */
export function layersInSight({ modals }: Model): { root: boolean; modals: readonly Modal[] } {
  const lowest = modals.findLastIndex((modal) => modal.presentation === 'fullScreen');
  return { root: lowest < 0, modals: modals.slice(Math.max(lowest, 0)) };
}

export const frontStack = (model: Model): Stack | undefined => model.modals.at(-1) ?? selectedStack(model);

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

export function pushScreen(model: Model, stackKey: number, screen: Screen): Model {
  return changeStack(model, stackKey, (stack) => ({ ...stack, screens: [...stack.screens, screen] }));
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

/** Lets the screens of a tab be drawn, with the options that their types turned out to have. */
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

/** Into the options of the root's tabs or of the topmost component with this id; the same model when nothing changes. */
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

/** Everything that says how a screen is framed, the most particular last. `around` is of the root, then of the stack. */
export function optionsOf(screen: Screen, ...around: (Options | undefined)[]): Options {
  return mergeOptions(screen.defaults, ...around, screen.typeOptions, screen.options);
}

export function topOptions(model: Model, stack: Stack): Options {
  const isInRoot = model.root?.stacks.includes(stack);
  return optionsOf(topOf(stack), isInRoot ? model.root?.options : undefined, stack.options);
}
