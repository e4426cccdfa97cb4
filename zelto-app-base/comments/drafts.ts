import { currentTime } from 'platform/clock';
import { randomText } from 'platform/randomText';
import { isUnreachable, loadWhenIdle } from 'platform/scripts';
import { informOfMissingScript } from 'zelto-app-base/alerts/missingScript';
import { getForm } from 'zelto-app-base/forms/selectors';
import { changeValues } from 'zelto-app-base/forms/state';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { isLogin, selectPerson } from 'zelto-app-base/session/selectors';
import type { GetState, ThunkAction } from 'zelto-app-base/store/types';

const loadPosting = () => import('./posting');
loadWhenIdle(loadPosting);

/** The contents of a comment form. */
export interface CommentDraft {
  /** The comment that is replied to. Empty for a direct reply to the post or comment of the form. */
  threadId?: string | null;
  message?: string | null;
  media?: Attachment | null;
  /** Client id and time of the first attempt, if the comment failed before. The service may have received it anyway. */
  cid?: string | null;
  sentTime?: number | null;
  /** Whether sending has failed. The comment then waits to return to the form. */
  hasFailed?: boolean;
}

/** The form of a comment that is being written, with the comments sent from it that are not confirmed yet. */
export interface CommentForm extends CommentDraft {
  sent?: readonly CommentDraft[];
}

const readForm = (formId: string, getState: GetState) => getForm(formId, getState) as CommentForm;

/** The drafts that are being sent. */
const sending = new Set<CommentDraft>();

/**
 * Posts the draft of a form and empties the form. The form keeps the draft until the service has confirmed it;
 * `takeBackComments` restores failed ones.
 */
export function postCommentOfForm(formId: string, id: string, draft: CommentDraft): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const writer = selectPerson(getState());
    const isWriter = () => selectPerson(getState()) === writer;
    const cid = draft.cid ?? randomText();
    const sent = { ...draft, cid, sentTime: draft.sentTime ?? currentTime() };
    const others = () => readForm(formId, getState).sent?.filter((each) => each !== sent) ?? [];
    sending.add(sent);
    const empty = { threadId: null, message: null, media: null, cid: null, sentTime: null };
    dispatch(changeValues(formId, { ...empty, sent: [...others(), sent] }));
    const post = async () => {
      const { postComment } = await loadPosting();
      return isWriter() ? dispatch(postComment(draft.threadId || id, { ...draft, cid })) : undefined;
    };
    const comment = await post().catch((failure: unknown) => {
      if (isUnreachable(failure)) informOfMissingScript();
      return undefined;
    });
    sending.delete(sent);
    // don't show the result to another user who has signed in meanwhile
    if (isLogin(getState()) && !isWriter()) return;
    dispatch(changeValues(formId, { sent: comment ? others() : [...others(), sent] }));
  };
}

const markLost = (draft: CommentDraft): CommentDraft =>
  draft.hasFailed || sending.has(draft) ? draft : { ...draft, hasFailed: true };

/**
 * Puts the first failed comment back into the form, before newer text. Other failed comments wait until it has been sent
 * again, so that each remains a comment of its own. Returns whether a comment was put back.
 */
export function takeBackComments(formId: string, written?: string | null): ThunkAction<boolean> {
  return (dispatch, getState) => {
    const { threadId, message, media, cid, sent = [] } = readForm(formId, getState);
    const marked = sent.map(markLost);
    const holdsAnother = cid && (media || !isBlank(written ?? message));
    const lost = holdsAnother ? undefined : marked.find(({ hasFailed }) => hasFailed);
    if (!lost) {
      if (marked.some((draft, index) => draft !== sent[index])) dispatch(changeValues(formId, { sent: marked }));
      return false;
    }
    dispatch(
      changeValues(formId, {
        threadId: threadId ?? lost.threadId,
        message: [lost.message, written].filter((text) => !isBlank(text)).join('\n') || null,
        media: media ?? lost.media,
        cid: lost.cid,
        sentTime: lost.sentTime,
        sent: marked.filter((draft) => draft !== lost),
      }),
    );
    return true;
  };
}
