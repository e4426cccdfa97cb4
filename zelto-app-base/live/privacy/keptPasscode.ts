import 'zelto-app-base/live/slices';
import { secureStorage } from 'platform/secureStorage';
import { selectChatCamPrivacy } from 'zelto-app-base/live/selectors';
import { CHANGE_PRIVACY_PASSCODE } from 'zelto-app-base/live/state';
import { whenStoredDataIsRead } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';

const keyOf = (userId: string) => `chatcam-passcode ${userId}`;

/** The user whose data is in the store. */
let ownerId: string | undefined;
let kept: string | null = null;
let restoring: Promise<void> | undefined;

/** Resolves when all settings of the last run are in the store. Returns undefined if they already are. */
export const whenPrivacyIsRestored = () => restoring;

async function loadPasscode(userId: string | undefined): Promise<void> {
  await whenStoredDataIsRead();
  const passcode = userId && (await secureStorage.get(keyOf(userId)).catch(() => undefined));
  if (!passcode || userId !== ownerId) return;
  kept = passcode;
  store.dispatch({ type: CHANGE_PRIVACY_PASSCODE, passcode });
}

function restore(userId: string | undefined): void {
  ownerId = userId;
  kept = null;
  const loading = loadPasscode(userId).finally(() => {
    if (restoring === loading) restoring = undefined;
  });
  restoring = loading;
}

/** Stores every change of the passcode, and restores that of another user who signs in. */
function followStore(): void {
  const state = store.getState();
  if (state.appState.ownerId !== ownerId) return restore(state.appState.ownerId);
  const passcode = selectChatCamPrivacy(state)?.passcode ?? null;
  if (!ownerId || restoring || passcode === kept) return;
  kept = passcode;
  if (passcode) void secureStorage.set(keyOf(ownerId), passcode);
  else void secureStorage.remove(keyOf(ownerId)).catch(() => undefined);
}

restore(store.getState().appState.ownerId);
store.subscribe(followStore);
