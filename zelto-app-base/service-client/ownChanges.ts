/** Counts what happens here, so that two things can be told apart even within a millisecond. */
let moment = 0;

/** For a load to remember when it began. */
export const nextMoment = () => (moment += 1);

/**
 * Changes of one kind, by the id of what the user has changed. They show at once; what was asked for before may arrive
 * later, and tell how things were until then.
 */
export class OwnChanges {
  private readonly pending = new Map<string, number>();
  protected readonly answered = new Map<string, number>();

  /** Gives the service's answer to a change. */
  async follow<Reply>(id: string, answer: Promise<Reply>): Promise<Reply> {
    this.pending.set(id, (this.pending.get(id) ?? 0) + 1);
    try {
      return await answer;
    } finally {
      this.pending.set(id, this.pending.get(id)! - 1);
      this.answered.set(id, nextMoment());
    }
  }

  /** Whether something asked for at this moment may not know of the latest change. */
  isUnknownAt(begin: number, id: string): boolean {
    return Boolean(this.pending.get(id)) || (this.answered.get(id) ?? 0) > begin;
  }
}
