import { informIfFailed } from 'zelto-app-base/alerts/alerts';
import { getCommentEditFormId, getCommentFormId, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue, clearForm } from 'zelto-app-base/forms/state';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { MEDIA_PROVIDER_FACEBOOK, MEDIA_PROVIDER_YOUTUBE, MEDIA_TYPE_VIDEO, MEDIA_TYPE_WEB } from 'zelto-app-base/model/domain';
import type { Attachment, CommentInfo } from 'zelto-app-base/model/records';
import { cutLink, isBlank } from 'zelto-app-base/model/text';
import { takeLink } from 'zelto-app-base/model/textLink';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import * as service from 'zelto-app-base/service-client/posts';
import { type AccessToken, ApiError } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';
import { keepFailedComment } from './drafts';
import { getCommentInfos } from './operations';
import { updateCommentInfos } from './state';

const nothing = () => undefined;

type CommentContent = Omit<Parameters<typeof service.postComment>[1], 'threadId'>;

async function send(token: AccessToken, request: Parameters<typeof service.postComment>[1]): Promise<CommentInfo> {
  const { comment } = await service.postComment(token, request);
  if (!comment || !isValidCommentInfo(comment)) throw new ApiError({ message: 'The reply names no comment' });
  return comment;
}

/** Posts a comment, or changes the one with the given id. Returns the stored comment. Tells the user about failures. */
export function sendComment(threadId: string, comment: CommentContent): Operation<CommentInfo> {
  return inSession(async ({ token, receive }) => {
    if (isBlank(comment.message) && !comment.attachments?.length) return undefined;
    const stored = send(token, { ...comment, threadId });
    void informIfFailed({ receive }, stored).catch(nothing);
    return stored;
  });
}

const LINKED_VIDEOS: readonly (string | undefined)[] = [MEDIA_PROVIDER_YOUTUBE, MEDIA_PROVIDER_FACEBOOK];

/** Whether the attachment is a link from the comment's text. */
export const isLink = ({ url, type, provider }: Attachment) =>
  Boolean(url) && (type === MEDIA_TYPE_WEB || (type === MEDIA_TYPE_VIDEO && LINKED_VIDEOS.includes(provider)));

/** Turns the first link in the text into an attachment. Video links are preferred. */
function attachLink(message: string, attachments: Attachment[]): Pick<CommentInfo, 'message' | 'attachments'> {
  const others = attachments.filter((attachment) => !isLink(attachment));
  const taken = takeLink(message);
  if (!taken) return { message: cutLink(message), attachments: others };
  return { message: taken.text, attachments: [...others, taken.link] };
}

/**
 * Reads a comment after a change that failed. The service may have accepted the change anyway. If the comment was deleted
 * meanwhile, the text waits as a new one.
 */
function checkChange(
  { id, feed, father }: CommentInfo,
  text: string | null | undefined,
  sent: string | null | undefined,
): Operation<boolean> {
  const formId = getCommentEditFormId(id);
  return async (dispatch, getState) => {
    const [comment] = (await dispatch(getCommentInfos([id]))) ?? [];
    if (!comment) return undefined;
    const isGone = !isValidCommentInfo(comment);
    if (getForm(formId, getState).message !== text) return !isGone;
    const placeId = getCommentFormId(feed);
    if (isGone && placeId) dispatch(keepFailedComment(placeId, { threadId: father, message: text }));
    if (isGone || comment.message === sent) dispatch(clearForm(formId));
    return !isGone;
  };
}

/**
 * Changes a comment at once. Fields that are left out stay unchanged. If the service refuses, the change is undone, and
 * the editor keeps the new text.
 */
export function updateComment(id: string, changes: Pick<CommentInfo, 'message' | 'attachments'>): Operation {
  return async (dispatch, getState) => {
    const comment = getState().commentInfoState.commentInfos.get(id);
    const threadId = comment?.father || comment?.feed;
    if (!threadId) return;
    const message = changes.message ?? comment.message;
    const attachments = changes.attachments ?? comment.attachments;
    const content = attachments ? attachLink(message ?? '', attachments) : { message, attachments };
    const formId = getCommentEditFormId(id);
    dispatch(changeValue(formId, 'message', message));
    const show = () => dispatch(updateCommentInfos([{ id, ...content }]));
    const edit = inSession(async ({ token, change }) => {
      const post = () => inTurn(`edit ${id}`, () => send(token, { ...content, id, threadId }));
      await change(show, post, checkChange(comment, message, content.message));
      dispatch(clearForm(formId, { message }));
    });
    await dispatch(edit);
  };
}
