import { useSyncExternalStore, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { device, forgetTallerPage, pageSize, screenSize } from './device';
import { nextFrame } from './layout';
import { phoneTest } from './phoneTest';
import { Listeners, subscription, type Subscription } from './subscription';

declare global {
  interface PhoneTest {
    keyboard?: {
      /** Puts a keyboard of this height under the page, as the phone does for a field in focus. */
      show(height: number): void;
      hide(): void;
    };
  }
}

export type KeyboardEventName = 'willShow' | 'didShow' | 'willHide' | 'didHide' | 'didChangeFrame';

/** A browser's own bars come and go too, but take less than any keyboard. */
const LEAST_KEYBOARD_HEIGHT = 120;

const listeners = new Map<KeyboardEventName, Listeners<[endHeight: number]>>();
let shownHeight = 0;
/** What of the page lies under the keyboard. Only Safari lays its keyboard over the page. */
let coveredHeight = 0;

/** The "will" events come on iPhones only. A desktop browser has no keyboard to tell of. */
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

/** Whether the keyboard writes into this element. */
export const isField = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && (element.isContentEditable || element.matches('input, textarea'));

/** What is fixed to the window instead of the page ends this far above its lower edge. */
export const COVERED_HEIGHT = 'var(--covered-height, 0px)';

/** A desktop browser has none to bring. */
const hasPhoneKeyboard = globalThis.matchMedia?.('(pointer: coarse)').matches ?? false;

const changes = new Listeners<[]>();
const followKeyboards = (onChange: () => void) => changes.add(onChange);
/** What closes each keyboard that the app draws itself. */
const ownKeyboards = new Listeners<[]>();

/**
 * Ends the page above the phone's keyboard, also where that lies over it. With one of the app's own in its place the page
 * reaches down to the end of the screen, so that nothing moves when the phone's comes or goes there.
 */
function makeRoom() {
  const { height } = pageSize();
  const reachesDown = hasPhoneKeyboard && ownKeyboards.size > 0;
  const wanted = reachesDown ? height + shownHeight - coveredHeight : height - coveredHeight;
  document.body.style.height = reachesDown || coveredHeight ? `${wanted}px` : '';
  document.documentElement.style.setProperty('--covered-height', `${coveredHeight}px`);
}

/** Announces a keyboard that the app draws at the end of the page, until it is removed. `close` is for those who dismiss it. */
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

/** Whether the user writes, or chooses something to send with what they write. */
export const isWriting = (): boolean => isField(document.activeElement) || ownKeyboards.size > 0;

/** The height of the phone's keyboard, 0 while it is hidden. Drawn in the same frame as the page's new size. */
export const useKeyboardHeight = (): number => useSyncExternalStore(followKeyboards, () => shownHeight);

/** Whether there is any keyboard, the phone's or one of the app's own. */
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
  // another app shares the screen from now on, unless the keyboard writes into a page within this one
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

/** The longest that a phone takes to show its keyboard, in ms. */
const OPENING_TIME = 500;

/** For a field that has just got the focus: waits until the page has its size above the keyboard, if one comes. */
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
export function leaveField(): void {
  const focused = globalThis.document?.activeElement ?? null;
  if (isField(focused)) focused.blur();
}

/** Closes every keyboard, the app's own too. */
export function dismissKeyboard(): void {
  leaveField();
  ownKeyboards.emit();
}

export interface KeyboardAvoidingViewProps {
  enabled?: boolean;
  behavior?: 'padding';
  keyboardVerticalOffset?: number;
  pointerEvents?: 'box-none' | 'none' | 'box-only' | 'auto';
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Pages and windows end above the keyboard by themselves, so there is nothing left to avoid. */
export function KeyboardAvoidingView({ pointerEvents, style, children }: KeyboardAvoidingViewProps) {
  return (
    <View pointerEvents={pointerEvents} style={style}>
      {children}
    </View>
  );
}
