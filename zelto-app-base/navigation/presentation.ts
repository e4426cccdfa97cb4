import { currentTime } from 'platform/clock';
import { Navigation, type ComponentLayout, type Options } from 'platform/navigation';
import { isUnreachable, reportFaultyScript } from 'platform/scripts';
import { informOfMissingScript } from 'zelto-app-base/alerts/missingScript';
import { elapsedSince } from 'zelto-app-base/model/dates';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { REMINDER_PAGE, type ScreenName } from 'zelto-app-base/model/screenNames';
import { store } from 'zelto-app-base/store/store';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getCurrentScreen } from './BaseScreen';
import { appearRoute, getCurrentComponentId } from './routeTracker';
import { appearScene } from './state';

const ignore = () => undefined;

/** How long an unfinished opening blocks others, in ms. */
const LONGEST_OPENING = 3000;

interface Opening {
  startedAt: number;
  /** Set if the user has requested something else meanwhile. The modal must then close again. */
  isOvertaken?: boolean;
}

/** The current opening. There is only one at a time; requests by a second tap are ignored. */
let currentOpening: Opening | undefined;

/** Returns undefined if the requested screen must not be opened now. */
function beginOpening(componentId?: string): Opening | undefined {
  if (currentOpening && elapsedSince(currentOpening.startedAt) <= LONGEST_OPENING) return undefined;
  if (componentId && componentId === Navigation.frontId()) return undefined;
  currentOpening = { startedAt: currentTime() };
  return currentOpening;
}

/** Allows the next screen to open, even if another is still opening. */
export function releasePresentation(): void {
  currentOpening = undefined;
}

const AT_ONCE: Options = { animations: { dismissModal: { enabled: false } } };

/**
 * Opens something that the user requested outside the app, for example by tapping a notification. It replaces a screen
 * that is just opening, and the app's own reminder.
 */
export async function presentFirst(open: () => void): Promise<void> {
  if (currentOpening) currentOpening.isOvertaken = true;
  await Navigation.dismissModal(REMINDER_PAGE, AT_ONCE).catch(ignore);
  releasePresentation();
  open();
}

/** Screens that can be open several times need a suffix. */
export function makeComponentId(name: ScreenName, suffix?: string | null): string {
  return suffix ? `${name}_${suffix}` : name;
}

interface PushRequest {
  /**
   * A screen of the stack to push to, for example the root of a tab. Screens above it close. Defaults to the front
   * screen.
   */
  parentComponentId?: string;
  componentId?: string;
  componentName: ScreenName;
  passProps?: object;
  options?: Options;
  /** Called when the screen is open or has failed to open. */
  callback?(): void;
}

let afterOpening: () => void = ignore;

/** Calls the listener after each opened screen. */
export function onScreenOpened(listener: () => void): void {
  afterOpening = listener;
}

/** Tells the user if a screen's script can't be loaded. Other failures are only reported as errors of the app. */
function explainMissing(screenName: string, failure: unknown): void {
  reportFaultyScript(failure);
  // the user didn't request the reminder
  if (screenName !== REMINDER_PAGE && isUnreachable(failure)) informOfMissingScript();
}

/** Waits for the end of an opening. */
function finishOpening(opening: Opening, screenName: string, shown: Promise<unknown>, callback?: () => void) {
  void shown
    .then(afterOpening, (failure) => explainMissing(screenName, failure))
    .finally(() => {
      if (currentOpening === opening) releasePresentation();
      callback?.();
    });
}

/** Opens a screen above the front one. `dispatch` returns whether it opens: it doesn't while another one is opening. */
export function pushScreen(request: PushRequest): ThunkAction<boolean> {
  return () => {
    const { parentComponentId, componentId, componentName, passProps, options, callback } = request;
    const opening = beginOpening(componentId);
    if (!opening) return false;
    const screen = { name: componentName, id: componentId, passProps, options };
    const shown = Navigation.push(parentComponentId, screen).then(() => {
      // ignore the screen if the user has gone elsewhere while it was loading
      if (componentId && componentId === Navigation.frontId()) appearRoute(componentId, componentName);
    });
    finishOpening(opening, componentName, shown, callback);
    return true;
  };
}

function showModal(component: ComponentLayout, hasStack: boolean): ThunkAction<boolean> {
  return () => {
    const opening = beginOpening(component.id);
    if (!opening) return false;
    const modal = { ...component, passProps: { ...component.passProps, onDestroy: makeReappearHook() } };
    const shown = Navigation.showModal(hasStack ? { stack: [modal] } : modal).then(async (id) => {
      if (opening.isOvertaken) await Navigation.dismissModal(id, AT_ONCE).catch(ignore);
      else if (modal.id) appearRoute(modal.id, modal.name);
    });
    finishOpening(opening, modal.name, shown);
    return true;
  };
}

/** Opens a modal. `dispatch` returns whether it opens, like for `pushScreen`. */
export function showModalScreen(name: ScreenName, id?: string, passProps?: object, options?: Options): ThunkAction<boolean> {
  return showModal({ name, id, passProps, options }, false);
}

/** Opens a modal with its own stack, so that it can push further screens. */
export function showModalInStack(name: ScreenName, id?: string, passProps?: object, options?: Options): ThunkAction<boolean> {
  return showModal({ name, id, passProps, options }, true);
}

/** Returns a callback for a closing modal, which makes the screen below resume. */
export function makeReappearHook(): (() => void) | undefined {
  if (!getCurrentScreen()) return undefined;
  return () => {
    // the screen under the modal may have been replaced meanwhile
    const screen = getCurrentScreen();
    // the navigation resumes hidden screens itself
    if (!screen?.isAppeared()) return;
    screen.componentForceDidAppear();
    if (!screen._route) return;
    appearRoute(screen._route.componentId, screen._route.componentName);
    store.dispatch(appearScene(screen._route));
  };
}

/**
 * On Android, closes the front screen if the given one can't be closed. The front screen is read first, so that a
 * second tap on a close button doesn't close the next screen too.
 */
function closeScreen(close: typeof Navigation.pop, componentId: string, options?: Options): void {
  const frontId = getCurrentComponentId();
  void close(componentId, options)
    .catch(() => (DeviceInfo.isAndroid && frontId ? close(frontId, options) : undefined))
    .catch(ignore);
}

export const pop = (componentId: string, options?: Options): void => closeScreen(Navigation.pop, componentId, options);

export function popToRoot(componentId: string, options?: Options): void {
  closeScreen(Navigation.popToRoot, componentId, options);
}

export function dismissModal(componentId: string, options?: Options, callback?: (result: string) => void): void {
  void Navigation.dismissModal(componentId, options).then(callback, ignore);
}

export function dismissAllModals(): void {
  void Navigation.dismissAllModals().catch(ignore);
}
