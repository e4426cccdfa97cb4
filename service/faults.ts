import { setTimeout as wait } from 'node:timers/promises';

/** What goes wrong with the next calls, so that tests see how the client takes it. */
export interface Fault {
  /** Every path when it is left out. */
  path?: string;
  /** Everybody when it is left out. */
  userId?: string;
  /** How many calls it spoils: 1 unless said otherwise. */
  times?: number;
  /** Answers with this status in place of the reply. */
  status?: number;
  /** Sent in place of the reply's body: a text as it is, all else as JSON. */
  body?: unknown;
  /** Lets the call wait. Alone, it is answered properly afterwards. */
  delayMs?: number;
  /** Lets it wait for this. */
  until?: Promise<void>;
  /** Lets the proper reply wait, which then tells how things stood when the call came. */
  lateMs?: number;
  /** Breaks the connection off. */
  drop?: boolean;
  /** Does what the call asks for, and breaks off before the reply. */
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

  /** The fault that this call meets, after its delay. */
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
