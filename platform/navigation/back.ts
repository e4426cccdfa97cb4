import { device } from 'platform/device';
import { subscription, type Subscription } from 'platform/subscription';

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

/** iPhones have no back button, so the app's handlers aren't called there. */
export function answerBack(): boolean {
  return dialogs.answer() || (device.system !== 'ios' && handlers.answer());
}
