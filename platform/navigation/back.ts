import { device } from 'platform/device';
import { subscription, type Subscription } from 'platform/subscription';

type BackHandler = () => boolean;

/** One that fails must not lock the user in. */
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
    /** The newest is asked first, until one has consumed the press. */
    answer: () => handlers.toReversed().some((handler) => handlers.includes(handler) && isConsumedBy(handler)),
  };
}

const handlers = listOfHandlers();
const dialogs = listOfHandlers();

/** The handler says whether it consumed the press. One that is there already keeps its place. */
export const onBack = handlers.add;

/** For dialogs, which come before everything else. */
export const onDialogBack = dialogs.add;

/** iPhones have no back button: what the app does at one is not asked for there. */
export function answerBack(): boolean {
  return dialogs.answer() || (device.system !== 'ios' && handlers.answer());
}
