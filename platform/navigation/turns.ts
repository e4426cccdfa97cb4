import { cutMove } from './moves';

let last: Promise<unknown> = Promise.resolve();
let waiting = 0;

/** One operation after another, in the order they were asked for. None waits for the one before it to stop moving. */
export function inTurn<Result>(run: () => Result | Promise<Result>): Promise<Result> {
  waiting += 1;
  cutMove();
  const result = last.then(() => {
    waiting -= 1;
    return run();
  });
  last = result.catch(() => undefined);
  return result;
}

export const isHurried = (): boolean => waiting > 0;

/** After everything that waited for a promise just settled. */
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
