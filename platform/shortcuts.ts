import { takeLaunchValue } from './launchValue';
import { phoneTest } from './phoneTest';
import { Listeners, type Subscription } from './subscription';

export interface ShortcutItem {
  type: string;
  title: string;
  subtitle: string;
  icon: string;
  userInfo: { url: string };
}

/** The data of an item that the user has chosen. */
export type ChosenShortcut = Pick<ShortcutItem, 'type'>;

declare global {
  interface PhoneTest {
    shortcuts?: {
      items: readonly ShortcutItem[];
      choose(item?: ChosenShortcut): void;
    };
  }
}

const listeners = new Listeners<[ChosenShortcut | undefined]>();

if (phoneTest) phoneTest.shortcuts = { items: [], choose: (item) => listeners.emit(item) };

/** Browsers can't change their shortcuts while the page is open, so only tests use these. */
export function setItems(items: readonly ShortcutItem[]): void {
  if (phoneTest?.shortcuts) phoneTest.shortcuts.items = items;
}

export function onShortcut(listener: (item: ChosenShortcut | undefined) => void): Subscription {
  return listeners.add(listener);
}

/** The shortcut that launched the app, from "?shortcut=zelto.post" in the page's URL. Returned only once. */
export async function launchItem(): Promise<ChosenShortcut | undefined> {
  const type = takeLaunchValue('shortcut');
  return type === undefined ? undefined : { type };
}
