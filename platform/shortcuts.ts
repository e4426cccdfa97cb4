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

/** What comes back of an item that the user chose. */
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

/** Browsers take no items from a running page, so nothing but a test sees them. */
export function setItems(items: readonly ShortcutItem[]): void {
  if (phoneTest?.shortcuts) phoneTest.shortcuts.items = items;
}

export function onShortcut(listener: (item: ChosenShortcut | undefined) => void): Subscription {
  return listeners.add(listener);
}

/** The item that launched the app, handed out once: "?shortcut=zelto.post" in the page's address. */
export async function launchItem(): Promise<ChosenShortcut | undefined> {
  const type = takeLaunchValue('shortcut');
  return type === undefined ? undefined : { type };
}
