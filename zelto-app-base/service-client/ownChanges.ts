/** A counter instead of a time, because two events can happen in the same millisecond. */
let moment = 0;

/** Returns a mark for the current moment, to compare requests with changes. */
export const nextMoment = () => (moment += 1);

/**
 * Tracks the user's changes of one kind, by the id of the changed record. Changes show at once, but a response to an
 * earlier request may still contain the old state.
 */
export class OwnChanges {
  private readonly pending = new Map<string, number>();
  protected readonly answered = new Map<string, number>();

  /** Tracks a change until its request has ended. Returns the answer. */
  async follow<Reply>(id: string, answer: Promise<Reply>): Promise<Reply> {
    this.pending.set(id, (this.pending.get(id) ?? 0) + 1);
    try {
      return await answer;
    } finally {
      this.pending.set(id, this.pending.get(id)! - 1);
      this.answered.set(id, nextMoment());
    }
  }

  /** Tracks the same change of several records. */
  async followAll<Reply>(ids: readonly string[], answer: Promise<Reply>): Promise<Reply> {
    const [reply] = await Promise.all([answer, ...ids.map((id) => this.follow(id, answer))]);
    return reply;
  }

  /** Whether a response to a request sent at `begin` may not include the latest change. */
  isUnknownAt(begin: number, id: string): boolean {
    return Boolean(this.pending.get(id)) || (this.answered.get(id) ?? 0) > begin;
  }
}

/** Changes that pushes report too. */
export class ToldChanges extends OwnChanges {
  /** Notes that a push reported the current state. Responses to earlier requests may be outdated. */
  note(id: string): void {
    this.answered.set(id, nextMoment());
  }

  /** Like `follow`, but if the answer is lost, a push that has reported the change counts as the answer. */
  confirm<Reply>(id: string, answer: Promise<Reply>): Promise<Reply | undefined> {
    const begin = nextMoment();
    const confirmed = answer.catch((failure: unknown) => {
      if ((this.answered.get(id) ?? 0) < begin) throw failure;
      return undefined;
    });
    return this.follow(id, confirmed);
  }
}
