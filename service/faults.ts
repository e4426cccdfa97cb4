import { setTimeout as wait } from 'node:timers/promises';

/** An error in the next calls, for testing how the client handles it. */
export interface Fault {
  /** All paths by default. */
  path?: string;
  /** All users by default. */
  userId?: string;
  /** How many calls are affected. Default: 1. */
  times?: number;
  status?: number;
  /** Replaces the body of the reply. Strings are sent unchanged, everything else as JSON. */
  body?: unknown;
  /** Delays the call. Without other settings, it is then handled normally. */
  delayMs?: number;
  /** Delays the call until this promise resolves. */
  until?: Promise<void>;
  /** Delays only the reply, which contains the state at the time of the call. */
  lateMs?: number;
  /** The same, until this promise resolves. */
  lateUntil?: Promise<void>;
  /** Closes the connection. */
  drop?: boolean;
  /** Handles the call, but closes the connection before the reply. */
  dropReply?: boolean;
}

export class Faults {
  private faults: (Fault & { left: number })[] = [];

  add(fault: Fault): void {
    this.faults.push({ ...fault, left: fault.times ?? 1 });
  }

  clear(): void {
    this.faults = [];
  }

  /** Returns the fault for this call, after its delay. */
  async meet(path: string, userId: string | undefined): Promise<Fault | undefined> {
    const fault = this.faults.find(
      (each) => each.left > 0 && (!each.path || each.path === path) && (!each.userId || each.userId === userId),
    );
    if (!fault) return undefined;
    fault.left -= 1;
    if (fault.delayMs) await wait(fault.delayMs);
    await fault.until;
    return fault;
  }
}
