import { useState } from 'react';
import { useSelector } from 'react-redux';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { sortReplys } from 'zelto-app-base/model/sorting';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** A comment, a reply, or the button for replies that are not loaded. */
export interface CommentRow {
  type: 'comment' | 'reply' | 'missing-replies';
  key: string;
  /** Id of the comment. For missing replies, the comment that they belong to. */
  id: string;
  /** Id of the top-level comment that contains the row. */
  parentId: string;
}

type Inputs = [
  threads: ReturnType<typeof selectThreads>,
  comments: ReturnType<typeof selectCommentInfos>,
  contacts: ReturnType<typeof selectContacts>,
];

/** Replies to a blocked person's comment are hidden too. */
function showsReplies(comment: CommentInfo | undefined, contacts: Inputs[2]): boolean {
  const owner = contacts?.get(comment?.owner?.id ?? '');
  return !owner?.blocking && !owner?.blocked && isValidCommentInfo(comment);
}

function listRows(ids: readonly string[], [threads, comments, contacts]: Inputs): CommentRow[] {
  return ids.flatMap((parentId) => {
    const rows: CommentRow[] = [{ type: 'comment', key: parentId, id: parentId, parentId }];
    const comment = comments?.get(parentId);
    const held = threads?.get(parentId)?.commentIds;
    const heldCount = held?.size ?? 0;
    const count = comment?.numberOfReplys ?? 0;
    if ((!heldCount && !count) || !showsReplies(comment, contacts)) return rows;
    if (count > heldCount) rows.push({ type: 'missing-replies', key: `${parentId}/missing`, id: parentId, parentId });
    for (const id of sortReplys(held, comments)) rows.push({ type: 'reply', key: id, id, parentId });
    return rows;
  });
}

/** Returns the same rows until they change, because comments change far more often than their order. */
function createRows() {
  let inputs: [ids: readonly string[], ...Inputs] | undefined;
  let rows: CommentRow[] = [];
  let known = new Map<string, CommentRow>();
  return (state: RootState, ids: readonly string[]): CommentRow[] => {
    const content: Inputs = [selectThreads(state), selectCommentInfos(state), selectContacts(state)];
    const next: typeof inputs = [ids, ...content];
    if (next.every((input, index) => input === inputs?.[index])) return rows;
    inputs = next;
    const listed = listRows(ids, content).map((row) => known.get(row.key) ?? row);
    if (listed.length === rows.length && listed.every((row, index) => row === rows[index])) return rows;
    known = new Map(listed.map((row) => [row.key, row]));
    rows = listed;
    return rows;
  };
}

/** The comments with their replies, oldest first. Only the newest replies are shown until the user asks for more. */
export function useCommentRows(ids: readonly string[]): CommentRow[] {
  const [selectRows] = useState(createRows);
  return useSelector((state: RootState) => selectRows(state, ids));
}
