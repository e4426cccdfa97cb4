/*
 * Reports navigation events to two audiences: listeners for the whole app, and listeners bound to
 * one screen. The sending functions for appearing, disappearing and buttons inform the app first,
 * then the screen. Screen listeners are stored by key, since several screens may share an id, and
 * `forgetRemovedScreens` drops them once their screen has left the model.
 */
import { attempt, Listeners, subscription, type Subscription } from 'platform/subscription';
import { allScreens, type Screen } from './model';
import { getModel } from './store';
import type { AppearedEvent, ButtonPressedEvent, DisappearedEvent, ScreenListener, TabPressedEvent } from './types';

export const launched = new Listeners<[]>();
export const appeared = new Listeners<[AppearedEvent]>();
export const disappeared = new Listeners<[DisappearedEvent]>();
export const tabPressed = new Listeners<[TabPressedEvent]>();
export const buttonPressed = new Listeners<[ButtonPressedEvent]>();

const screenListeners = new Map<number, Set<ScreenListener>>();

/** While a screen is being created, it is the newest one with its id, even if others have the same id. */
export function bind(screen: ScreenListener, componentId: string): Subscription {
  const keys = allScreens(getModel()).flatMap(({ id, key }) => (id === componentId ? [key] : []));
  // If screens with keys 4 and 9 share the id, the listener belongs to 9.
  const key = Math.max(...keys);
  const bound = screenListeners.get(key) ?? new Set();
  screenListeners.set(key, bound.add(screen));
  return subscription(() => bound.delete(screen));
}

export function forgetRemovedScreens(): void {
  // Reads the current model, so this has to run after the change that removed the screens.
  const kept = new Set(allScreens(getModel()).map((screen) => screen.key));
  for (const key of screenListeners.keys()) {
    if (!kept.has(key)) screenListeners.delete(key);
  }
}

/** Whether a screen wants store updates even when it isn't visible. */
export function isDrawnAlways(screenKey: number): boolean {
  return Array.from(screenListeners.get(screenKey) ?? []).some((listener) => listener.ignoreOptimize?.());
}

function sendToScreen({ key }: Screen, send: (listener: ScreenListener) => void): void {
  // Goes through a copy, since a listener may add or remove others while it is called.
  for (const listener of Array.from(screenListeners.get(key) ?? [])) attempt(() => send(listener));
}

export function sendAppeared(screen: Screen): void {
  const { id: componentId, name: componentName, passProps } = screen;
  appeared.emit({ componentId, componentName, passProps });
  sendToScreen(screen, (listener) => listener.componentDidAppear?.());
}

export function sendDisappeared(screen: Screen): void {
  disappeared.emit({ componentId: screen.id, componentName: screen.name });
  sendToScreen(screen, (listener) => listener.componentDidDisappear?.());
}

/** Resolves when the screen has moved its content elsewhere, for example to a small window. */
export async function sendMakingWay(screen: Screen): Promise<void> {
  // Listeners without `makeWay` add undefined, which `Promise.all` doesn't wait for, so a screen
  // with none resolves right away.
  const ways: unknown[] = [];
  sendToScreen(screen, (listener) => ways.push(listener.makeWay?.()));
  await Promise.all(ways);
}

export function sendButtonPressed(screen: Screen, buttonId: string): void {
  // Only this event names the screen; the screen's own listeners get just the button's id.
  buttonPressed.emit({ buttonId, componentId: screen.id });
  sendToScreen(screen, (listener) => listener.navigationButtonPressed?.({ buttonId }));
}
