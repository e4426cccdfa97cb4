import { device } from 'platform/device';
import { attempt, subscription, type Subscription } from 'platform/subscription';
import { frontScreen } from './model';
import { getModel } from './store';

type BackHandler = () => boolean;

/** An error in a handler must not prevent the user from going back. */
function isConsumedBy(handler: BackHandler): boolean {
  try {
    return handler();
  } catch (error) {
    reportError(error);
    return false;
  }
}

function listOfHandlers() {
  const handlers: BackHandler[] = [];
  return {
    add(handler: BackHandler): Subscription {
      if (!handlers.includes(handler)) handlers.push(handler);
      return subscription(() => {
        const index = handlers.indexOf(handler);
        if (index >= 0) handlers.splice(index, 1);
      });
    },
    /** Calls the handlers, newest first, until one has handled the press. */
    answer: () => handlers.toReversed().some((handler) => handlers.includes(handler) && isConsumedBy(handler)),
  };
}

const handlers = listOfHandlers();
const dialogs = listOfHandlers();

/** The handler returns whether it has handled the press. Adding it twice doesn't change its position. */
export const onBack = handlers.add;

/** For dialogs, which are handled before everything else. */
export const onDialogBack = dialogs.add;

interface Popup {
  screenKey?: number;
  back: Subscription;
  close(): void;
}

const popups = new Set<Popup>();

function removePopup(popup: Popup): void {
  popups.delete(popup);
  popup.back.remove();
}

/** For popups and keyboards of the front screen: closes them on a back press, and when another screen covers theirs. */
export function addPopup(close: () => void): Subscription {
  const back = onBack(() => {
    close();
    return true;
  });
  const popup = { screenKey: frontScreen(getModel())?.key, back, close };
  popups.add(popup);
  return subscription(() => removePopup(popup));
}

export function closeCoveredPopups(): void {
  const front = frontScreen(getModel())?.key;
  for (const popup of Array.from(popups)) {
    if (popup.screenKey === front) continue;
    // at once, since React may remove it only after the next back press
    removePopup(popup);
    attempt(popup.close);
  }
}

/** iPhones have no back button, so the app's handlers aren't called there. */
export function answerBack(): boolean {
  return dialogs.answer() || (device.system !== 'ios' && handlers.answer());
}
