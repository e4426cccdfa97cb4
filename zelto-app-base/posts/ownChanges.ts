import { omit } from 'es-toolkit';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';

// What the user does with a post or comment shows at once. What was asked for before may arrive later, and tell how
// things were until then.

/** Counts what happens here, so that two things can be told apart even within a millisecond. */
let moment = 0;

class Changes {
  private readonly pending = new Map<string, number>();
  private readonly answered = new Map<string, number>();

  /** Gives the service's answer to a change of this post or comment. */
  async follow<Reply>(id: string, answer: Promise<Reply>): Promise<Reply> {
    this.pending.set(id, (this.pending.get(id) ?? 0) + 1);
    try {
      return await answer;
    } finally {
      this.pending.set(id, this.pending.get(id)! - 1);
      this.answered.set(id, (moment += 1));
    }
  }

  /** Whether something asked for at this moment may not know of the latest change. */
  isUnknownAt(begin: number, id: string): boolean {
    return Boolean(this.pending.get(id)) || (this.answered.get(id) ?? 0) > begin;
  }
}

export const reactions = new Changes();
export const edits = new Changes();
export const removals = new Changes();

/** The fields that a record asked for earlier may have wrong. */
function findOutdated(id: string, begin: number): (keyof CommentInfo)[] {
  return [
    ...(reactions.isUnknownAt(begin, id) ? (['interact', 'reactions'] as const) : []),
    ...(edits.isUnknownAt(begin, id) ? (['message', 'attachments'] as const) : []),
  ];
}

/** To be called before a load: gives what brings the loaded records in line with what the user has done since. */
export function beginLoad(): <Content extends PostInfo | CommentInfo>(records: Content[]) => Content[] {
  const begin = (moment += 1);
  return <Content extends PostInfo | CommentInfo>(records: Content[]) =>
    records
      .filter(({ id }) => !removals.isUnknownAt(begin, id))
      .map((record) => {
        const outdated = findOutdated(record.id, begin);
        return outdated.length ? (omit(record as CommentInfo, outdated) as Content) : record;
      });
}
