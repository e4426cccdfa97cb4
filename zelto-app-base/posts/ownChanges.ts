import { omit } from 'es-toolkit';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';
import { beginPeopleLoad, relations } from 'zelto-app-base/people/ownChanges';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

// Recent changes by the user to posts and comments. Used to correct responses that were requested before the change.

export const reactions = new OwnChanges();
export const edits = new OwnChanges();
export const removals = new OwnChanges();

/** Fields that may be outdated in a record that was requested earlier. */
function findOutdated(id: string, begin: number): (keyof PostInfo | keyof CommentInfo)[] {
  return [
    ...(reactions.isUnknownAt(begin, id) ? (['interact', 'reactions'] as const) : []),
    ...(edits.isUnknownAt(begin, id) ? (['title', 'description', 'topic', 'message', 'attachments'] as const) : []),
  ];
}

/** Call this before loading records. The returned function corrects them by changes that the user made since then. */
export function beginLoad(): <Content extends PostInfo | CommentInfo>(records: Content[]) => Content[] {
  const begin = nextMoment();
  const bringUpToDate = beginPeopleLoad();
  return <Content extends PostInfo | CommentInfo>(records: Content[]) =>
    records
      .filter(({ id, owner }) => !removals.isUnknownAt(begin, id) && !relations.blocking.isUnknownAt(begin, owner?.id ?? ''))
      .map((record) => {
        const outdated = findOutdated(record.id, begin);
        const current = outdated.length ? (omit(record as PostInfo & CommentInfo, outdated) as Content) : record;
        const owner = record.owner && bringUpToDate(record.owner);
        return owner === record.owner ? current : { ...current, owner };
      });
}
