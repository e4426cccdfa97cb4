import { partition } from 'es-toolkit';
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

/** What stands in the form of a comment that is being written. */
export interface CommentDraft {
  /** The comment that is answered; none for an answer to the post or comment that the form belongs to. */
  threadId?: string | null;
  message?: string | null;
  media?: Attachment | null;
  /** What this phone calls it, and when it was first sent: of one that came back, which the service may have taken. */
  cid?: string | null;
  sentTime?: number | null;
}

/** The form of a comment that is being written, with those that were sent from it and haven't arrived. */
export interface CommentForm extends CommentDraft {
  sent?: readonly CommentDraft[];
}

const readForm = (formId: string, getState: GetState) => getForm(formId, getState) as CommentForm;

/** The drafts that are on their way. */
const sending = new Set<CommentDraft>();

/**
 * Posts the draft of a form, which is empty from now on. The form remembers the draft until it stands on the service:
 * `takeBackComments` puts back what did not get there.
 */
export function postCommentOfForm(formId: string, id: string, draft: CommentDraft): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const writer = selectPerson(getState());
    const cid = draft.cid ?? randomText();
    const sent = { ...draft, cid, sentTime: draft.sentTime ?? Date.now() };
    const others = () => readForm(formId, getState).sent?.filter((each) => each !== sent) ?? [];
    sending.add(sent);
    const empty = { threadId: null, message: null, media: null, cid: null, sentTime: null };
    dispatch(changeValues(formId, { ...empty, sent: [...others(), sent] }));
    const post = async () => {
      const { postComment } = await loadPosting();
      return dispatch(postComment(draft.threadId || id, { ...draft, cid }));
    };
    const comment = await post().catch((failure: unknown) => {
      if (isUnreachable(failure)) informOfMissingScript();
      return undefined;
    });
    sending.delete(sent);
    // it is none of the business of whoever has signed in meanwhile
    if (isLogin(getState()) && selectPerson(getState()) !== writer) return;
    dispatch(changeValues(formId, { sent: comment ? others() : [...others(), sent] }));
  };
}

/** Puts comments back that were sent and didn't arrive, before what has been written since. Gives whether there were any. */
export function takeBackComments(formId: string, message?: string | null): ThunkAction<boolean> {
  return (dispatch, getState) => {
    const { threadId, media, cid, sentTime, sent = [] } = readForm(formId, getState);
    const [lost, onTheirWay] = partition(sent, (draft) => !sending.has(draft));
    if (!lost.length) return false;
    const texts = [...lost.map((draft) => draft.message), message].filter((text) => !isBlank(text));
    dispatch(
      changeValues(formId, {
        threadId: threadId ?? lost.at(-1)?.threadId,
        message: texts.join('\n') || null,
        media: media ?? lost.findLast((draft) => draft.media)?.media,
        cid: cid ?? lost[0]!.cid,
        sentTime: sentTime ?? lost[0]!.sentTime,
        sent: onTheirWay,
      }),
    );
    return true;
  };
}
