import { phoneTest } from './phoneTest';
import { Listeners, type Subscription, subscription } from './subscription';

declare global {
  interface PhoneTest {
    shake?(): void;
  }
}

const listeners = new Listeners<[]>();

/** Stronger than any movement while walking, in m/s². */
const STRONG = 15;
const GRAVITY = 9.8;
/** This many strong movements within `TIME` ms count as a shake. Sensors report each movement several times. */
const MOVES = 3;
const TIME = 1000;
const LEAST_GAP = 100;

let moves: number[] = [];

function onMotion({ acceleration, accelerationIncludingGravity }: DeviceMotionEvent): void {
  const isPure = acceleration?.x != null;
  const { x, y, z } = (isPure ? acceleration : accelerationIncludingGravity) ?? {};
  const strength = Math.abs(Math.hypot(x ?? 0, y ?? 0, z ?? 0) - (isPure ? 0 : GRAVITY));
  const now = Date.now();
  if (strength < STRONG || now - (moves.at(-1) ?? 0) < LEAST_GAP) return;
  moves = [...moves.filter((time) => now - time < TIME), now];
  if (moves.length < MOVES) return;
  moves = [];
  listeners.emit();
}

if (phoneTest) phoneTest.shake = () => listeners.emit();

/** `listener` is called whenever the phone is shaken, or never if the phone doesn't report its movements. */
export function onShake(listener: () => void): Subscription {
  if (!listeners.size) globalThis.addEventListener('devicemotion', onMotion);
  const added = listeners.add(listener);
  return subscription(() => {
    added.remove();
    if (!listeners.size) globalThis.removeEventListener('devicemotion', onMotion);
  });
}
