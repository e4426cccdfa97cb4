import 'zelto-app-base/live/slices';
import { isEqual } from 'es-toolkit';
import { secureStorage } from 'platform/secureStorage';
import { selectChatCamPrivacy } from 'zelto-app-base/live/selectors';
import { CHANGE_PRIVACY_PASSCODE } from 'zelto-app-base/live/state';
import { selectPerson } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';

const KEY = 'chatcam-passcode';

/** Stored with its owner, so that no other user gets it. */
interface KeptPasscode {
  owner: string;
  passcode: string;
}

function read(): KeptPasscode | undefined {
  const owner = selectPerson(store.getState());
  const passcode = selectChatCamPrivacy(store.getState())?.passcode;
  return owner && passcode ? { owner, passcode } : undefined;
}

async function load(): Promise<KeptPasscode | undefined> {
  const text = await secureStorage.get(KEY);
  return text === undefined ? undefined : (JSON.parse(text) as KeptPasscode);
}

async function restore(): Promise<void> {
  let kept = await load().catch(() => undefined);
  const { owner, passcode } = kept ?? {};
  // older versions kept the passcode in the slice
  if (passcode && owner === selectPerson(store.getState()) && !read()) {
    store.dispatch({ type: CHANGE_PRIVACY_PASSCODE, passcode });
  }

  function keep(): void {
    const current = read();
    if (isEqual(current, kept)) return;
    kept = current;
    if (current) void secureStorage.set(KEY, JSON.stringify(current));
    else void secureStorage.remove(KEY).catch(() => undefined);
  }
  store.subscribe(keep);
  keep();
}

/** Restores the passcode for viewers from the last run of the app, and then stores every change. */
export const passcodeRestored = restore();
