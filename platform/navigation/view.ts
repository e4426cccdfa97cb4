import { flushSync } from 'react-dom';
import { device } from 'platform/device';
import { lockOrientation, statusBar } from 'platform/system';
import { closeCoveredPopups } from './back';
import { emptyScreens } from './components';
import { forgetRemovedScreens, sendAppeared, sendDisappeared } from './events';
import { allScreens, frontStack, screensInView, topOf, topOptions, type Model, type Screen } from './model';
import type { Options } from './options';
import { getModel, setModel } from './store';

/** The screens that were notified that they are in view. */
let inView: readonly Screen[] = [];
let frontKey: number | undefined;

function followOrientation({ layout }: Options): void {
  const [orientation, ...others] = layout?.orientation ?? [];
  lockOrientation(others.length || orientation === 'all' ? undefined : orientation);
}

function followStatusBar({ layout, statusBar: bar, topBar }: Options): void {
  const isHidden = bar?.visible === false;
  statusBar.setHidden(isHidden, 'fade');
  if (isHidden) return;
  // on iPhones the status bar has no colour of its own; the content below it is visible
  const below = topBar?.visible === false ? layout?.backgroundColor : topBar?.background?.color;
  const color = device.system === 'ios' ? below : bar?.backgroundColor;
  if (color && color !== 'transparent') statusBar.setBackgroundColor(color);
  if (bar?.style) statusBar.setStyle(`${bar.style}-content`);
  statusBar.setTranslucent(bar?.drawBehind ?? false);
}

/**
 * Applies the options for the system bars when a screen comes to the front. Later changes by the screen itself are
 * kept.
 */
function followFront(model: Model): void {
  const stack = frontStack(model);
  const key = stack && topOf(stack).key;
  if (!stack || key === frontKey) return;
  frontKey = key;
  const options = topOptions(model, stack);
  followOrientation(options);
  followStatusBar(options);
}

/** If options of the front screen are changed, they are applied immediately. */
export function followMerge(changes: Options): void {
  const model = getModel();
  const stack = frontStack(model);
  if (!stack) return;
  if (changes.layout?.orientation) followOrientation(topOptions(model, stack));
  if (changes.statusBar) followStatusBar(topOptions(model, stack));
}

const keysOf = (screens: readonly Screen[]) => new Set(screens.map((screen) => screen.key));

/** Empties removed screens first, since an error while unmounting would otherwise remove the whole window. */
export function draw(change: (model: Model) => Model): void {
  const kept = keysOf(allScreens(change(getModel())));
  const removed = allScreens(getModel()).filter((screen) => !kept.has(screen.key));
  if (removed.length) flushSync(() => emptyScreens(keysOf(removed)));
  flushSync(() => setModel(change(getModel())));
  forgetRemovedScreens();
}

/**
 * The screens that stay in view in `next`. The last screen to appear counts as the front one. So if a screen appears
 * below a modal, the modal also disappears and then appears again.
 */
function findStaying(next: Model): Set<number> {
  const known = keysOf(inView);
  const shown = screensInView(next);
  const firstNew = shown.findIndex((screen) => !known.has(screen.key));
  return keysOf(firstNew < 0 ? shown : [...shown.slice(0, firstNew), ...next.overlays]);
}

/** Notifies the screens that leave the view with `next`, while all of them still exist. */
export function sendLeaving(next: Model): void {
  const staying = findStaying(next);
  const leaving = inView.filter((screen) => !staying.has(screen.key));
  inView = inView.filter((screen) => staying.has(screen.key));
  leaving.toReversed().forEach(sendDisappeared);
}

/**
 * Changes what is shown. First screens disappear, then removed screens are unmounted, then the screens that are now in
 * view appear.
 */
export function changeView(change: (model: Model) => Model = (model) => model): void {
  const next = change(getModel());
  sendLeaving(next);
  followFront(next);
  draw(change);
  closeCoveredPopups();
  const known = keysOf(inView);
  inView = screensInView(getModel());
  inView.filter((screen) => !known.has(screen.key)).forEach(sendAppeared);
}
