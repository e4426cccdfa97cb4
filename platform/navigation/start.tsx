import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { listenToBack } from 'platform/history';
import { phoneTest } from 'platform/phoneTest';
import { answerBack } from './back';
import { launched } from './events';
import { closeFront } from './operations';
import { inTurn } from './turns';
import { Window } from './Window';

declare global {
  interface PhoneTest {
    /** Launches the app again, as when the phone has closed its window but kept its scripts. */
    launch?(): void;
    /** Presses the phone's back button and waits for what it does. False when the app leaves it to the system. */
    back?(): Promise<boolean>;
  }
}

/** Draws everything into `root` and tells the app that it has launched. To be called once, after the scripts' first pass. */
export function start(root: HTMLElement): void {
  // at once, so that the first screens are there when they are told that they have appeared
  flushSync(() => createRoot(root).render(<Window />));
  // a press is answered by the screens that are in view once everything before it has been done
  const pressBack = () => inTurn(() => answerBack() || closeFront());
  listenToBack(pressBack);
  if (phoneTest) {
    phoneTest.launch = () => launched.emit();
    phoneTest.back = async () => {
      const isConsumed = await pressBack();
      await inTurn(() => undefined);
      return isConsumed;
    };
  }
  launched.emit();
}
