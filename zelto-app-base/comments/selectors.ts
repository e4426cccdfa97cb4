import { sortBy } from 'es-toolkit';
import { FORM_UNSENT_COMMENTS, getCommentFormId, getForm } from 'zelto-app-base/forms/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import type { CommentDraft, UnsentComment } from './drafts';

type State = RootState | null | undefined;

export const selectThreads = (state: State) => state?.threadState.threads ?? null;
export const selectCommentInfos = (state: State) => state?.commentInfoState.commentInfos ?? null;

/** The comments that were written in a field and aren't sent yet, oldest first. */
export function selectUnsentComments(state: State, formId: string): UnsentComment[] {
  const comments = Object.values(getForm(FORM_UNSENT_COMMENTS, null, state)) as (UnsentComment | undefined)[];
  const ofField = comments.flatMap((comment) => (comment?.formId === formId ? [comment] : []));
  return sortBy(ofField, ['sentTime']);
}

/** Whether there is anything in the field of a post or comment that the user would lose with it. */
export function hasWrittenComment(state: State, id: string): boolean {
  const formId = getCommentFormId(id) ?? '';
  const { message, media } = getForm(formId, null, state) as CommentDraft;
  return Boolean(message || media || selectUnsentComments(state, formId).length);
}
