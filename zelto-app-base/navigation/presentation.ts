import { Navigation, type ComponentLayout, type Options } from 'platform/navigation';
import { isUnreachable, reportFaultyScript } from 'platform/scripts';
import { informOfMissingScript } from 'zelto-app-base/alerts/missingScript';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { REMINDER_PAGE, type ScreenName } from 'zelto-app-base/model/screenNames';
import { store } from 'zelto-app-base/store/store';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getCurrentScreen } from './BaseScreen';
import { appearRoute, getCurrentComponentId } from './routeTracker';
import { appearScene } from './state';

/** What openers return to be dispatched: they have acted already. */
export type Done = ThunkAction<void>;
export const done: Done = () => undefined;
/** The same from an opener whose screen is not to be opened now, for those who wait for an answer from it. */
export const dropped: Done = () => undefined;

const ignore = () => undefined;

/** How long an opening that never ends keeps others away, in ms. */
const LONGEST_OPENING = 3000;

interface Opening {
  startedAt: number;
  /** The user has asked for something else meanwhile, which the modal must not cover. */
  isOvertaken?: boolean;
}

/** The opening under way, of which there is one at a time: what a second tap asks for meanwhile is dropped. */
let currentOpening: Opening | undefined;

/** Gives nothing when the screen asked for is not to be opened now. */
function beginOpening(componentId?: string): Opening | undefined {
  const now = Date.now();
  const elapsed = currentOpening ? now - currentOpening.startedAt : Infinity;
  // the clock may have been set back
  if (elapsed >= 0 && elapsed <= LONGEST_OPENING) return undefined;
  if (componentId && componentId === Navigation.frontId()) return undefined;
  currentOpening = { startedAt: now };
  return currentOpening;
}

/** Lets the next screen open, whatever is under way. */
export function releasePresentation(): void {
  currentOpening = undefined;
}

const AT_ONCE: Options = { animations: { dismissModal: { enabled: false } } };

/**
 * Opens what a person asked for outside the app, as by tapping a notification. It comes before whatever is opening at that
 * moment, and before the reminder that the app may be showing by itself.
 */
export async function presentFirst(open: () => void): Promise<void> {
  if (currentOpening) currentOpening.isOvertaken = true;
  await Navigation.dismissModal(REMINDER_PAGE, AT_ONCE).catch(ignore);
  releasePresentation();
  open();
}

/** With a suffix for screens of which several may be open. */
export function makeComponentId(name: ScreenName, suffix?: string | null): string {
  return suffix ? `${name}_${suffix}` : name;
}

export interface PushRequest {
  /** Any screen of the stack that takes the new one, as the first of a tab. What covers it closes. The screen in front when missing. */
  parentComponentId?: string;
  componentId?: string;
  componentName: ScreenName;
  passProps?: object;
  options?: Options;
  /** Runs once the screen is open or has failed to. */
  callback?(): void;
}

let afterOpening: () => void = ignore;

/** `listener` is called each time a screen has opened. */
export function onScreenOpened(listener: () => void): void {
  afterOpening = listener;
}

/** A screen may have to be loaded first, and the user learns when that fails. Any other failure is a fault of the app. */
function explainMissing(screenName: string, failure: unknown): void {
  reportFaultyScript(failure);
  // nobody asked for the reminder
  if (screenName !== REMINDER_PAGE && isUnreachable(failure)) informOfMissingScript();
}

/** Follows an opening to its end. */
function finishOpening(opening: Opening, screenName: string, shown: Promise<unknown>, callback?: () => void) {
  void shown.then(afterOpening, (failure) => explainMissing(screenName, failure)).finally(() => {
    if (currentOpening === opening) releasePresentation();
    callback?.();
  });
}

export function pushScreen(request: PushRequest): Done {
  const { parentComponentId, componentId, componentName, passProps, options, callback } = request;
  const opening = beginOpening(componentId);
  if (!opening) return dropped;
  const screen = { name: componentName, id: componentId, passProps, options };
  const shown = Navigation.push(parentComponentId, screen).then(() => {
    // who has gone elsewhere while it was loading stays there
    if (componentId && componentId === Navigation.frontId()) appearRoute(componentId, componentName);
  });
  finishOpening(opening, componentName, shown, callback);
  return done;
}

function showModal(component: ComponentLayout, hasStack: boolean): Done {
  const opening = beginOpening(component.id);
  if (!opening) return dropped;
  const modal = { ...component, passProps: { ...component.passProps, onDestroy: makeReappearHook() } };
  const shown = Navigation.showModal(hasStack ? { stack: [modal] } : modal).then(async (id) => {
    if (opening.isOvertaken) await Navigation.dismissModal(id, AT_ONCE).catch(ignore);
    else if (modal.id) appearRoute(modal.id, modal.name);
  });
  finishOpening(opening, modal.name, shown);
  return done;
}

export function showModalScreen(name: ScreenName, id?: string, passProps?: object, options?: Options): Done {
  return showModal({ name, id, passProps, options }, false);
}

/** A modal that can push further screens. */
export function showModalInStack(name: ScreenName, id?: string, passProps?: object, options?: Options): Done {
  return showModal({ name, id, passProps, options }, true);
}

/** For a modal to run when it goes: the screen that it leaves in front comes back to life. */
export function makeReappearHook(): (() => void) | undefined {
  if (!getCurrentScreen()) return undefined;
  return () => {
    // the screen that the modal was opened over may have closed under it
    const screen = getCurrentScreen();
    // one that was out of view is told by the navigation itself
    if (!screen?.isAppeared()) return;
    screen.componentForceDidAppear();
    if (!screen._route) return;
    appearRoute(screen._route.componentId, screen._route.componentName);
    store.dispatch(appearScene(screen._route));
  };
}

/**
 * On Android the screen in front stands in for one that can't be closed. It is looked up beforehand: a second tap on the
 * button that closes a screen must not close the next one too.
 */
function closeScreen(close: typeof Navigation.pop, componentId: string, options?: Options): Done {
  const frontId = getCurrentComponentId();
  void close(componentId, options)
    .catch(() => (DeviceInfo.isAndroid && frontId ? close(frontId, options) : undefined))
    .catch(ignore);
  return done;
}

export const pop = (componentId: string, options?: Options): Done => closeScreen(Navigation.pop, componentId, options);

export function popToRoot(componentId: string, options?: Options): Done {
  return closeScreen(Navigation.popToRoot, componentId, options);
}

export function dismissModal(componentId: string, options?: Options, callback?: (result: string) => void): Done {
  void Navigation.dismissModal(componentId, options).then(callback, ignore);
  return done;
}

export function dismissAllModals(): Done {
  void Navigation.dismissAllModals().catch(ignore);
  return done;
}
