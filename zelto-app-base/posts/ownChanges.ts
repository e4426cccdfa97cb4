import { omit } from 'es-toolkit';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// What the user does with a post or comment.

export const reactions = new OwnChanges();
export const edits = new OwnChanges();
export const removals = new OwnChanges();

/** The fields that a record asked for earlier may have wrong. */
function findOutdated(id: string, begin: number): (keyof PostInfo | keyof CommentInfo)[] {
  return [
    ...(reactions.isUnknownAt(begin, id) ? (['interact', 'reactions'] as const) : []),
    ...(edits.isUnknownAt(begin, id) ? (['title', 'description', 'topic', 'message', 'attachments'] as const) : []),
  ];
}

/** To be called before a load: gives what brings the loaded records in line with what the user has done since. */
export function beginLoad(): <Content extends PostInfo | CommentInfo>(records: Content[]) => Content[] {
  const begin = nextMoment();
  return <Content extends PostInfo | CommentInfo>(records: Content[]) =>
    records
      .filter(({ id }) => !removals.isUnknownAt(begin, id))
      .map((record) => {
        const outdated = findOutdated(record.id, begin);
        return outdated.length ? (omit(record as PostInfo & CommentInfo, outdated) as Content) : record;
      });
}
