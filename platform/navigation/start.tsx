import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { listenToBack } from 'platform/history';
import { phoneTest } from 'platform/phoneTest';
import { launched } from './events';
import { pressBack } from './operations';
import { runInOrder } from './turns';
import { Window } from './Window';

declare global {
  interface PhoneTest {
    /** Launches the app again, as when the phone has closed its window but kept its scripts. */
    launch?(): void;
    /**
     * Presses the phone's back button and waits for the effect. Resolves to false if the app leaves the press to the
     * system.
     */
    back?(): Promise<boolean>;
  }
}

/** Renders the app into `root` and sends the launch event. Call this once, after all scripts have run. */
export function start(root: HTMLElement): void {
  // synchronously, so that the first screens exist before they are told that they have appeared
  flushSync(() => createRoot(root).render(<Window />));
  listenToBack(pressBack);
  if (phoneTest) {
    phoneTest.launch = () => launched.emit();
    phoneTest.back = async () => {
      const isConsumed = await pressBack();
      await runInOrder(() => undefined);
      return isConsumed;
    };
  }
  launched.emit();
}
