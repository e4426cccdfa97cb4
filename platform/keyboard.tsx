import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { device, forgetTallerPage, pageSize, screenSize } from './device';
import { phoneTest } from './phoneTest';
import { Listeners, type Subscription } from './subscription';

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

/** The "will" events come on iPhones only. A desktop browser has no keyboard to tell of. */
export function onKeyboard(event: KeyboardEventName, listener: (endHeight: number) => void): Subscription {
  let ofEvent = listeners.get(event);
  if (!ofEvent) listeners.set(event, (ofEvent = new Listeners()));
  return ofEvent.add(listener);
}

function changeHeight(height: number) {
  if (height === shownHeight) return;
  const wasShown = shownHeight > 0;
  shownHeight = height;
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

/** Ends the page above a keyboard that lies over it. */
function makeRoom(covered: number) {
  document.body.style.height = covered ? `${pageSize().height - covered}px` : '';
  document.documentElement.style.setProperty('--covered-height', `${covered}px`);
}

function readHeight() {
  const page = pageSize().height;
  const view = globalThis.visualViewport;
  const covered = view && view.scale === 1 ? page - view.height : 0;
  const isCovered = covered >= LEAST_KEYBOARD_HEIGHT;
  // Safari lays its keyboard over the page
  makeRoom(isCovered ? covered : 0);
  if (isCovered) scrollTo(0, 0);

  const missing = screenSize().height - page + (isCovered ? covered : 0);
  const isSmaller = missing >= LEAST_KEYBOARD_HEIGHT;
  const focused = document.activeElement;
  const isKeyboard = isSmaller && (shownHeight > 0 || isField(focused));
  // another app shares the screen from now on, unless the keyboard writes into a page within this one
  if (isSmaller && !isKeyboard && focused?.tagName !== 'IFRAME') forgetTallerPage();
  changeHeight(isKeyboard ? missing : 0);
}

if (globalThis.matchMedia?.('(pointer: coarse)').matches) {
  globalThis.addEventListener('resize', readHeight);
  globalThis.visualViewport?.addEventListener('resize', readHeight);
}

if (phoneTest) {
  const resize = (height: number) => {
    makeRoom(height);
    changeHeight(height);
  };
  phoneTest.keyboard = { show: resize, hide: () => resize(0) };
}

export function dismissKeyboard(): void {
  const focused = globalThis.document?.activeElement ?? null;
  if (isField(focused)) focused.blur();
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
