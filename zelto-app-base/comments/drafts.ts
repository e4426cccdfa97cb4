import { omit } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { randomText } from 'platform/randomText';
import { isUnreachable, loadWhenIdle } from 'platform/scripts';
import { informOfMissingScript } from 'zelto-app-base/alerts/missingScript';
import { FORM_UNSENT_COMMENTS, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue, changeValues, clearForm, type FormAction } from 'zelto-app-base/forms/state';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { selectPerson } from 'zelto-app-base/session/selectors';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { GetState, ThunkAction } from 'zelto-app-base/store/types';
import { selectUnsentComments } from './selectors';

const loadPosting = () => import('./posting');
loadWhenIdle(loadPosting);

/** The contents of a comment field. */
export interface CommentDraft {
  /** The comment that is replied to. Empty for a direct reply to the post or comment of the field. */
  threadId?: string | null;
  message?: string | null;
  media?: Attachment | null;
  /**
   * If the comment failed before: its client id, the time of the first attempt, and the texts of all attempts. The service
   * may have received one of them anyway.
   */
  cid?: string;
  sentTime?: number;
  tried?: readonly (string | null | undefined)[];
}

/** A comment that the service hasn't confirmed. */
export interface UnsentComment extends CommentDraft {
  cid: string;
  /** The form of the field that it was written in. */
  formId: string;
  /** Whether it waits to return to its field. */
  hasFailed?: boolean;
}

const readForm = (formId: string, getState: GetState) => getForm(formId, getState) as CommentDraft;

/** Each has a field of its own, since other pages may be sending comments too. */
const keepUnsent = (comment: UnsentComment): FormAction => changeValue(FORM_UNSENT_COMMENTS, comment.cid, comment);
const forgetUnsent = (cid: string): FormAction => changeValue(FORM_UNSENT_COMMENTS, cid, undefined);

/** Keeps a comment that isn't sent until its field is empty. */
export const keepFailedComment = (formId: string, draft: CommentDraft): FormAction =>
  keepUnsent({ cid: randomText(), sentTime: currentTime(), ...draft, formId, hasFailed: true });

/** Posts the comment in a field and empties the field. `id` is the post or comment that the field belongs to. */
export function postWrittenComment(formId: string, id: string): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const draft = readForm(formId, getState);
    const { threadId, message, media, cid = randomText(), sentTime = currentTime(), tried = [] } = draft;
    const writer = selectPerson(getState());
    const unsent = { formId, threadId, message, media, cid, sentTime, tried: [...tried, message] };
    dispatch(keepUnsent(unsent));
    dispatch(clearForm(formId));
    // the page may be closed at any time
    flushReduxStore();
    const post = async () => {
      const { postComment } = await loadPosting();
      return selectPerson(getState()) === writer ? dispatch(postComment(threadId || id, { ...draft, cid })) : undefined;
    };
    const comment = await post().catch((failure: unknown) => {
      if (isUnreachable(failure)) informOfMissingScript();
      return undefined;
    });
    // if another user has signed in meanwhile, the comment waits for its author
    if (!getForm(FORM_UNSENT_COMMENTS, getState)[cid]) return;
    dispatch(comment ? forgetUnsent(cid) : keepUnsent({ ...unsent, hasFailed: true }));
    flushReduxStore();
  };
}

/** Puts the first failed comment back into its field if that is empty. The others wait until it has been sent again. */
export function takeBackComment(formId: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const { threadId, message, media } = readForm(formId, getState);
    const failed = selectUnsentComments(getState(), formId).find(({ hasFailed }) => hasFailed);
    if (!failed || threadId || media || !isBlank(message)) return;
    dispatch(forgetUnsent(failed.cid));
    dispatch(changeValues(formId, omit(failed, ['formId', 'hasFailed'])));
  };
}

/** Changes the text or attachment in a field. An emptied field forgets its failed comment: what follows is a new one. */
export function changeComment(formId: string, changes: Pick<CommentDraft, 'message' | 'media'>): ThunkAction<void> {
  return (dispatch, getState) => {
    const { cid, message, media } = { ...readForm(formId, getState), ...changes };
    dispatch(cid && isBlank(message) && !media ? clearForm(formId) : changeValues(formId, changes));
    flushReduxStore();
  };
}

/** Begins a reply to a comment. A failed comment in the field waits meanwhile, so that it doesn't become the reply. */
export function beginReply(formId: string, threadId: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const draft = readForm(formId, getState);
    if (draft.cid) {
      dispatch(keepFailedComment(formId, draft));
      dispatch(clearForm(formId));
    }
    dispatch(changeValue(formId, 'threadId', threadId));
  };
}
