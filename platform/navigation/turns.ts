import { createQueue } from '../queue';
import { cutMove } from './moves';

const inOrder = createQueue();
let waiting = 0;

/** Runs operations one after the other, in the order of the calls. None waits for the animation of the previous one. */
export function runInOrder<Result>(run: () => Result | Promise<Result>): Promise<Result> {
  waiting += 1;
  cutMove();
  return inOrder(() => {
    waiting -= 1;
    return run();
  });
}

/** Whether more operations are waiting. Then the current one isn't animated. */
export const hasWaiting = (): boolean => waiting > 0;

/** Resolves after all callbacks of promises that have just settled. */
export function nextTask(): Promise<void> {
  return new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(undefined);
  });
}
