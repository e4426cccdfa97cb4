/*
 * Carries out navigation operations by changing a shared model of root, modals and overlays and
 * having the view follow. Opening operations load their components first, then take a turn in a
 * queue, so that slow loading doesn't hold up the others. Inside the turn they read the model
 * afresh, change it through `draw` or `changeView` and run the animation if one is wanted.
 * Removals animate first and change the model afterwards; openings draw first and resolve early
 * through `opening`. Tab presses and back presses use the same queue, while merged options and
 * tabs opened in idle time change the model directly.
 */
import { device } from 'platform/device';
import { nextPaint } from 'platform/layout';
import { awaitScript, reportFaultyScript } from 'platform/scripts';
import { answerBack } from './back';
import { isRegistered, registerComponent } from './components';
import { createModal, createRoot, createScreen, isStackLayout, loadComponents, openStack, setDefaultOptions } from './create';
import { appeared, bind, buttonPressed, disappeared, launched, sendMakingWay, tabPressed } from './events';
import { updateNextScreens } from './heldStore';
import * as models from './model';
import type { Modal, Model, Stack } from './model';
import { move } from './moves';
import type { AnimationOption, Options } from './options';
import { getModel, setModel } from './store';
import { runInOrder, hasWaiting, nextTask } from './turns';
import type { ComponentLayout, NavigationModule } from './types';
import { changeView, draw, followMerge, sendLeaving } from './view';

const notShown = (id: string) => new Error(`Nothing that fits is shown under the id "${id}".`);

/**
 * An unregistered name throws before anything is queued, which the async callers turn into a
 * rejection. `undefined` means there is nothing to wait for; callers then skip the `await` and can
 * join the queue within the same call, which keeps the order of calls.
 */
function load(components: readonly ComponentLayout[]): Promise<unknown> | undefined {
  const missing = components.find(({ name }) => !isRegistered(name));
  if (missing) throw new Error(`No component is registered as "${missing.name}".`);
  return loadComponents(components);
}

/**
 * Resolves when `opened` is called: as soon as the screen can be touched, even if it is still moving. The screen gets
 * its events only after the caller has been notified, so for example it can't disappear before that.
 */
function opening<Result>(open: (opened: (result: Result) => void) => unknown): Promise<Result> {
  return new Promise((resolve, reject) => {
    runInOrder(async () => {
      // An error thrown before `opened` is called rejects the promise. The turn goes on after
      // `opened` until the animation has ended and `changeView` has run.
      await open(resolve);
      await nextTask();
      changeView();
    }).catch(reject);
  });
}

/**
 * A missing option counts as enabled; only an explicit false turns the animation off. While other
 * operations wait, animations are skipped so that the queue catches up.
 */
const isAnimated = (option?: AnimationOption) => option?.enabled !== false && !hasWaiting();

/**
 * Compares keys rather than objects, so a stack read before a model change still matches its later
 * copy.
 */
const isInFront = (stack: Stack) => models.frontStack(getModel())?.key === stack.key;

/**
 * At least one screen must remain, which both callers ensure. With screens 1, 2, 3, removing 3
 * moves it out over 2, and removing 2 and 3 moves 3 out over 1. Removing only 2 leaves 3 on top,
 * so nothing moves.
 */
async function removeScreens(stack: Stack, keys: readonly number[], options?: Options): Promise<void> {
  const top = models.topOf(stack);
  const next = stack.screens.findLast((screen) => !keys.includes(screen.key))!;
  // Read while the leaving screen is still on top, so its own options count. A `pop` given with
  // the call replaces that one as a whole.
  const { pop } = { ...models.topOptions(getModel(), stack).animations, ...options?.animations };
  const isMoving = next !== top && isInFront(stack) && isAnimated(pop);
  const change = (model: Model) => models.removeScreens(model, stack.key, keys);
  // Announces the coming model before the animation; the current one stays in force until the move
  // has ended.
  updateNextScreens(change(getModel()));
  const removeAnimations = isMoving ? await move('screen', 'out', top.key, [next.key]) : undefined;
  changeView(change);
  // Runs after the model change, so the moved screen keeps its end position until it is gone.
  removeAnimations?.();
}

/** The layers that are visible beside or through the modals. */
function layersInSight(model: Model): number[] {
  const { root, modals } = models.layersInSight(model);
  return [...(root && model.root ? [model.root.key] : []), ...modals.map((modal) => modal.key)];
}

/** `keys` contains all modals that are added or removed together with it. */
function moveModal(direction: 'in' | 'out', { key, presentation }: Modal, keys = [key]) {
  // Leaves out all modals in `keys`, so the result is what lies underneath them. If modals 5 and 6
  // close together, 5 isn't treated as a layer beneath 6.
  const below = layersInSight(models.removeModals(getModel(), keys));
  return move(presentation === 'overCurrentContext' ? 'fade' : 'modal', direction, key, below);
}

/**
 * `modals` must not be empty. Only the topmost modal is animated: closing 5 beneath 6 happens
 * without movement, and closing both moves 6 while 5 goes with the model change.
 */
async function removeModals(modals: readonly Modal[], options?: Options): Promise<void> {
  const keys = modals.map((modal) => modal.key);
  const top = getModel().modals.at(-1)!;
  const { dismissModal } = { ...models.topOptions(getModel(), top).animations, ...options?.animations };
  const change = (model: Model) => models.removeModals(model, keys);
  updateNextScreens(change(getModel()));
  const removeAnimations = keys.includes(top.key) && isAnimated(dismissModal) ? await moveModal('out', top, keys) : undefined;
  changeView(change);
  removeAnimations?.();
}

async function selectTab(index: number, tellFirst?: (unselectedTabIndex: number) => void): Promise<void> {
  const tab = getModel().root?.stacks[index];
  if (!tab) return;
  const loading = tab.isOpen ? undefined : loadComponents(tab.screens);
  // Waits outside the queue, so other operations can run while the tab loads.
  if (loading) await awaitScript(loading);
  await runInOrder(async () => {
    // Read inside the turn, because an earlier operation may have switched tabs since the call.
    const { selected } = getModel().root!;
    // Comes before the draw, so the tab press is reported ahead of any change it causes.
    tellFirst?.(selected);
    // Opening and selecting happen in one change, so a tab that is still closed isn't drawn as the
    // selected one.
    draw((model) => models.selectTab(openStack(model, tab.key), index));
    // screens load and update their content when they appear, which would delay the first frame
    if (selected !== index && !hasWaiting()) await nextPaint();
    changeView();
  });
}

async function tapTab(index: number): Promise<void> {
  // Decided when the turn comes, not at the touch. Two quick taps on tab 2 from tab 0 are reported
  // as 0 to 2 and 2 to 2, and only the second counts as a repeat.
  let isAgain = false;
  await selectTab(index, (unselectedTabIndex) => {
    isAgain = index === unselectedTabIndex;
    tabPressed.emit({ selectedTabIndex: index, unselectedTabIndex });
  });
  // Looked up again, as the stack may have changed meanwhile. `popToRoot` needs a turn of its own,
  // so it is called only after the turn of `selectTab` has ended.
  const tab = getModel().root?.stacks[index];
  // iPhones return to the first screen by themselves; elsewhere, listeners decide
  if (isAgain && device.system === 'ios' && tab && tab.screens.length > 1) await Navigation.popToRoot(models.topOf(tab).id);
}

export const pressTab = (index: number): void => void tapTab(index).catch(reportFaultyScript);

/**
 * Pauses longer than `platform/idle` on iPhones, whose browsers can't tell when they are idle, so that they can answer
 * touches between two tabs.
 */
const whenIdle = (run: () => void) => ('requestIdleCallback' in globalThis ? requestIdleCallback(run) : setTimeout(run, 200));

/**
 * Opens one tab and schedules the next, until no closed stack is left. The search starts afresh
 * each time, so tabs the user has opened in the meantime are skipped. A failed load is reported
 * and ends the chain.
 */
async function openNextTab(): Promise<void> {
  const tab = getModel().root?.stacks.find((stack) => !stack.isOpen);
  if (!tab) return;
  await loadComponents(tab.screens);
  setModel(openStack(getModel(), tab.key));
  openOtherTabs();
}

/** The selected tab is drawn first, and the others one by one while the phone is idle. */
function openOtherTabs(): void {
  whenIdle(() => void openNextTab().catch(reportFaultyScript));
}

/** The default for a back press that no handler has handled. Returns false if there is nothing left to close. */
function closeFront(): boolean {
  // Runs inside the turn of `pressBack`. The pop or dismissal below is therefore started without
  // waiting for it: it needs the next turn, and waiting here would block both.
  const model = getModel();
  const stack = models.frontStack(model);
  if (!stack) return false;
  const { id } = models.topOf(stack);
  const isModal = model.modals.includes(stack as Modal);
  if (stack.screens.length > 1) {
    // on iPhones, back is the browser's own swipe from the edge
    if (device.system === 'ios' && models.topOptions(model, stack).popGesture === false) return true;
    void Navigation.pop(id);
  } else if (isModal) {
    void Navigation.dismissModal(id);
  }
  // A modal with one screen gives true because it is dismissed; a root stack with one screen gives
  // false and leaves the press to the system.
  return isModal || stack.screens.length > 1;
}

/**
 * Waits for earlier operations, so that the press reaches the screens that are then in view. Resolves to false if the
 * app leaves the press to the system.
 */
export const pressBack = (): Promise<boolean> => runInOrder(() => answerBack() || closeFront());

export const Navigation: NavigationModule = {
  registerComponent,

  prepare(names) {
    // The result is undefined if there is nothing to load, hence the `?.`. A failure is reported
    // here and doesn't reach the caller.
    loadComponents(names.map((name) => ({ name })))?.catch(reportFaultyScript);
  },

  async setRoot(layout) {
    const stacks = isStackLayout(layout) ? [layout] : layout.bottomTabs;
    const selected = layout.options?.bottomTabs?.currentTabIndex ?? 0;
    // Waits only for the components of the selected tab; the others follow through
    // `openOtherTabs`. An index without a stack loads nothing.
    const loading = loadComponents(stacks[selected]?.stack ?? []);
    if (loading) await loading;
    await opening<void>((opened) => {
      const root = createRoot(layout);
      const change = (model: Model): Model => ({ ...model, root, modals: [] });
      // Told about the coming model while the old screens are still in the current one, so it must
      // precede `draw`. The change drops all modals but keeps the overlays.
      sendLeaving(change(getModel()));
      draw(change);
      opened();
    });
    openOtherTabs();
  },

  setDefaultOptions,

  mergeOptions(id, options) {
    const merged = models.mergeOptionsOf(getModel(), id, options);
    // The tab index is honoured only when the options are merged into the root itself. Selecting
    // takes its own turn, while the merge below applies at once.
    const index = id === merged.root?.id ? options.bottomTabs?.currentTabIndex : undefined;
    if (index !== undefined) selectTab(index).catch(reportFaultyScript);
    // The same object back means that nothing was changed, so there is nothing to redraw.
    if (merged === getModel()) return;
    setModel(merged);
    followMerge(options);
  },

  frontId: () => models.frontScreen(getModel())?.id,

  async push(parentId, component) {
    // The target is fixed at the time of the call, before loading, so a screen that opens
    // meanwhile doesn't redirect the push. Modals above it have to make way and are removed once
    // the turn begins.
    const place = models.findTargetStack(getModel(), parentId);
    const covering = place ? models.modalsAbove(getModel(), place) : [];
    const loading = load([component]);
    if (loading) await awaitScript(loading);
    if (covering.length) await Promise.all(covering.flatMap(({ screens }) => screens.map(sendMakingWay)));
    return opening<string>(async (opened) => {
      changeView((model) =>
        models.removeModals(
          model,
          covering.map(({ key }) => key),
        ),
      );
      // The remembered place is matched against the current model, since operations may have run
      // during loading.
      const stack = models.findTargetStackAgain(getModel(), place);
      if (!stack) throw new Error(`Nothing is shown that takes the screen "${component.name}".`);
      const covered = models.topOf(stack);
      // Pushing the same id twice in a row, as with a double tap, finds the first screen on top
      // and resolves with its id instead of adding another.
      if (covered.id === component.id) {
        opened(covered.id);
        return;
      }
      const screen = createScreen(component);
      draw((model) => models.pushScreen(openStack(model, stack.key), stack.key, screen));
      // Read after the draw, so the options of the new screen itself take part.
      const { push } = models.topOptions(getModel(), models.findStack(getModel(), screen.id)!).animations ?? {};
      // Deliberately not awaited: the movement runs while the content is filled in below, and its
      // cleanup is called at the end of the turn.
      const moving = isInFront(stack) && isAnimated(push) ? move('screen', 'in', screen.key, [covered.key]) : undefined;
      // the content takes longer to draw, so the screen already starts to move without it
      if (moving) await nextPaint();
      draw((model) => models.fillTop(model, stack.key));
      opened(screen.id);
      (await moving)?.();
    });
  },

  pop(id, options) {
    return runInOrder(async () => {
      const stack = models.findStack(getModel(), id);
      const screen = stack?.screens.findLast((shown) => shown.id === id);
      // The last screen of a stack can't be popped, so the promise rejects just as for an unknown
      // id.
      if (!stack || !screen || stack.screens.length === 1) throw notShown(id);
      await removeScreens(stack, [screen.key], options);
      return id;
    });
  },

  popToRoot(id, options) {
    return runInOrder(async () => {
      const stack = models.findStack(getModel(), id);
      if (!stack) throw notShown(id);
      await removeScreens(
        stack,
        stack.screens.slice(1).map((screen) => screen.key),
        options,
      );
      return id;
    });
  },

  async showModal(layout) {
    const loading = load(isStackLayout(layout) ? layout.stack : [layout]);
    if (loading) await awaitScript(loading);
    return opening<string>(async (opened) => {
      const modal = createModal(layout);
      draw((model) => models.showModal(model, modal));
      // Resolves before the animation, whose end only the queue waits for.
      opened(models.topOf(modal).id);
      const { showModal } = models.topOptions(getModel(), modal).animations ?? {};
      if (isAnimated(showModal)) (await moveModal('in', modal))();
    });
  },

  dismissModal(id, options) {
    return runInOrder(async () => {
      // Any screen in the modal will do as `id`, not just the top one, and the whole modal closes
      // with it.
      const modal = getModel().modals.findLast(({ screens }) => screens.some((screen) => screen.id === id));
      if (!modal) throw notShown(id);
      await removeModals([modal], options);
      return id;
    });
  },

  dismissAllModals() {
    return runInOrder(async () => {
      const { modals } = getModel();
      // With no modals open this resolves without doing anything, which also keeps the
      // precondition of `removeModals`.
      if (modals.length) await removeModals(modals);
    });
  },

  async showOverlay(component) {
    const loading = load([component]);
    if (loading) await loading;
    return opening<string>((opened) => {
      const overlay = createScreen(component);
      draw((model) => models.showOverlay(model, overlay));
      opened(overlay.id);
    });
  },

  dismissOverlay(id) {
    return runInOrder(() => {
      // Searches from the newest, so of two overlays with the same id the one added later goes
      // first.
      const overlay = getModel().overlays.findLast((shown) => shown.id === id);
      if (!overlay) throw notShown(id);
      changeView((model) => models.removeOverlay(model, overlay.key));
    });
  },

  async constants() {
    return device.system === 'ios' ? { topBarHeight: 44, bottomTabsHeight: 49 } : { topBarHeight: 56, bottomTabsHeight: 56 };
  },

  onLaunched: (listener) => launched.add(listener),
  onAppeared: (listener) => appeared.add(listener),
  onDisappeared: (listener) => disappeared.add(listener),
  onTabPressed: (listener) => tabPressed.add(listener),
  onButtonPressed: (listener) => buttonPressed.add(listener),
  bind,
};
