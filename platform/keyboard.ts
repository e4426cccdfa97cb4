import { useSyncExternalStore } from 'react';
import { device, forgetTallerPage, pageSize, screenSize } from './device';
import { nextFrame } from './layout';
import { phoneTest } from './phoneTest';
import { Listeners, subscription, type Subscription } from './subscription';

declare global {
  interface PhoneTest {
    keyboard?: {
      /** Shows a keyboard with this height below the page, as the phone does for a focused field. */
      show(height: number): void;
      hide(): void;
    };
  }
}

export type KeyboardEventName = 'willShow' | 'didShow' | 'willHide' | 'didHide' | 'didChangeFrame';

/** In points. The browser's own bars also appear and disappear, but are lower than any keyboard. */
const LEAST_KEYBOARD_HEIGHT = 120;

const listeners = new Map<KeyboardEventName, Listeners<[endHeight: number]>>();
let shownHeight = 0;
/** How much of the page is covered by the keyboard. Only Safari puts the keyboard over the page. */
let coveredHeight = 0;

/** The "will" events are sent only on iPhones. Desktop browsers send no events. */
export function onKeyboard(event: KeyboardEventName, listener: (endHeight: number) => void): Subscription {
  let ofEvent = listeners.get(event);
  if (!ofEvent) listeners.set(event, (ofEvent = new Listeners()));
  return ofEvent.add(listener);
}

function changeHeight(height: number) {
  const before = shownHeight;
  shownHeight = height;
  makeRoom();
  if (height === before) return;
  const wasShown = before > 0;
  changes.emit();
  const emit = (event: KeyboardEventName) => listeners.get(event)?.emit(height);
  if (height === 0) {
    if (device.system === 'ios') emit('willHide');
    emit('didHide');
    return;
  }
  if (!wasShown && device.system === 'ios') emit('willShow');
  emit('didChangeFrame');
  if (!wasShown) emit('didShow');
}

/** Whether the element accepts input from the keyboard. */
export const isField = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && (element.isContentEditable || element.matches('input, textarea'));

/**
 * Removes the caret from a field that has lost the focus. Browsers keep it, and if the field is then hidden or removed,
 * they look for another place for it in the whole page with every frame, which takes 7 ms on a slow phone.
 */
globalThis.document?.addEventListener('focusout', ({ target }) => {
  // a field also gets this event when the user switches to another app, but stays the active element
  if (isField(target as Element) && document.activeElement !== target) getSelection()?.removeAllRanges();
});

/** Elements that are fixed to the window need this distance from its bottom edge. */
export const COVERED_HEIGHT = 'var(--covered-height, 0px)';

/** Desktop browsers have no on-screen keyboard. */
const hasPhoneKeyboard = globalThis.matchMedia?.('(pointer: coarse)').matches ?? false;

const changes = new Listeners<[]>();
const followKeyboards = (onChange: () => void) => changes.add(onChange);
/** Closes the keyboards that the app draws itself. */
const ownKeyboards = new Listeners<[]>();

/**
 * Ends the page above the phone's keyboard, also if that covers the page. While one of the app's own keyboards is open,
 * the page extends to the bottom of the screen, so that nothing moves when the phone's keyboard appears or disappears.
 */
function makeRoom() {
  const { height } = pageSize();
  const reachesDown = hasPhoneKeyboard && ownKeyboards.size > 0;
  const wanted = reachesDown ? height + shownHeight - coveredHeight : height - coveredHeight;
  document.body.style.height = reachesDown || coveredHeight ? `${wanted}px` : '';
  document.documentElement.style.setProperty('--covered-height', `${coveredHeight}px`);
}

/**
 * Registers a keyboard that the app draws at the bottom of the page, until the subscription is removed. `close` is
 * called to dismiss it.
 */
export function addKeyboard(close: () => void): Subscription {
  const keyboard = ownKeyboards.add(close);
  const update = () => {
    makeRoom();
    changes.emit();
  };
  update();
  return subscription(() => {
    keyboard.remove();
    update();
  });
}

/** Whether the user is writing, or choosing something with one of the app's own keyboards. */
export const isWriting = (): boolean => isField(document.activeElement) || ownKeyboards.size > 0;

/** The height of the phone's keyboard, or 0 while it is hidden. Updates in the same frame as the size of the page. */
export const useKeyboardHeight = (): number => useSyncExternalStore(followKeyboards, () => shownHeight);

/** Whether the phone's keyboard or one of the app's own is open. */
export const useAnyKeyboard = (): boolean =>
  useSyncExternalStore(followKeyboards, () => shownHeight > 0 || ownKeyboards.size > 0);

function readHeight() {
  const page = pageSize().height;
  const view = globalThis.visualViewport;
  const covered = view && view.scale === 1 ? page - view.height : 0;
  const isCovered = covered >= LEAST_KEYBOARD_HEIGHT;
  coveredHeight = isCovered ? covered : 0;

  const missing = screenSize().height - page + coveredHeight;
  const isSmaller = missing >= LEAST_KEYBOARD_HEIGHT;
  const focused = document.activeElement;
  const isKeyboard = isSmaller && (shownHeight > 0 || isField(focused));
  // another app now shares the screen, unless the keyboard belongs to a page inside this one
  if (isSmaller && !isKeyboard && focused?.tagName !== 'IFRAME') forgetTallerPage();
  changeHeight(isKeyboard ? missing : 0);
  if (isCovered) scrollTo(0, 0);
}

if (hasPhoneKeyboard) {
  globalThis.addEventListener('resize', readHeight);
  globalThis.visualViewport?.addEventListener('resize', readHeight);
}

if (phoneTest) {
  const resize = (height: number) => {
    coveredHeight = height;
    changeHeight(height);
  };
  phoneTest.keyboard = { show: resize, hide: () => resize(0) };
}

/** The longest time a phone takes to show its keyboard, in ms. */
const OPENING_TIME = 500;

/**
 * Call this after a field gets the focus: resolves when the page has its size above the keyboard, or soon if there is
 * none.
 */
export async function keyboardOpened(): Promise<void> {
  if (!shownHeight) {
    await new Promise<void>((resolve) => {
      const shown = onKeyboard('didShow', () => resolve());
      setTimeout(() => {
        shown.remove();
        resolve();
      }, OPENING_TIME);
    });
  }
  await new Promise<void>((resolve) => void nextFrame(resolve));
}

/** Closes the phone's keyboard. */
export function blurField(): void {
  const focused = globalThis.document?.activeElement ?? null;
  if (isField(focused)) focused.blur();
}

/** Returns whether any were open. */
export function closeOwnKeyboards(): boolean {
  const { size } = ownKeyboards;
  ownKeyboards.emit();
  return size > 0;
}

/** Closes all keyboards, including the app's own. */
export function dismissKeyboard(): void {
  blurField();
  closeOwnKeyboards();
}
