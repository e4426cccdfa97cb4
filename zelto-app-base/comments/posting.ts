import { pick } from 'es-toolkit';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { currentTime } from 'platform/clock';
import { trigger } from 'platform/haptics';
import { informInSession } from 'zelto-app-base/alerts/alerts';
import { selectMediaMap } from 'zelto-app-base/media/selectors';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import { HAPTIC_DEFAULT_OPTIONS } from 'zelto-app-base/model/appConstants';
import { identifyMedias } from 'zelto-app-base/model/attachments';
import { describeDevice } from 'zelto-app-base/model/device';
import { MEDIA_PROVIDER_LOCAL, MEDIA_PROVIDER_YOUTUBE, MEDIA_PROVIDER_ZELTO, MEDIA_TYPE_WEB } from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { Attachment, CommentInfo, DeviceRecord } from 'zelto-app-base/model/records';
import { cutLink, findPageLink, isBlank, isHttpLink, parseText } from 'zelto-app-base/model/text';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { selectPerson, selectUserId } from 'zelto-app-base/session/selectors';
import { offerCommentPolicy } from 'zelto-app-base/settings/policies';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { commonErrors } from 'zelto-app-base/strings/common';
import type { CommentDraft } from './drafts';
import { getCommentInfos } from './operations';
import { sendComment } from './sending';
import { addComments } from './state';
import { getCommentList } from './threads/operations';

interface Content {
  message?: string | null;
  attachments?: Attachment[];
  device?: DeviceRecord;
}

/**
 * The first link to a web page is shown below the comment instead of in its text, unless the comment has an attachment.
 */
function composeText({ message, media }: CommentDraft): Content {
  if (!message) return { message };
  if (media) return { message: media.url ? cutLink(message, media.url) : message };
  const url = findPageLink(parseText(message));
  return url ? { message: cutLink(message, url), attachments: [{ type: MEDIA_TYPE_WEB, url }] } : { message };
}

/** Adds the known cover picture to a linked video. */
function completeMedium(medium: Attachment, state: RootState): Attachment {
  const known = medium.provider === MEDIA_PROVIDER_YOUTUBE && selectMediaMap(state)?.get(medium.mediaCode ?? '');
  if (!known || !known.coverUrl) return medium;
  return { ...medium, coverUrl: known.coverUrl, ratio: known.ratio || medium.ratio };
}

/** The fields of an uploaded attachment that the service stores. */
function toAttachment(medium: Attachment): Attachment {
  if (medium.provider === MEDIA_PROVIDER_LOCAL || medium.provider === MEDIA_PROVIDER_ZELTO) {
    return pick(medium, ['type', 'mediaCode', 'ratio', 'url', 'order', 'playableDuration']);
  }
  return pick(medium, isHttpLink(medium.coverUrl) ? ['type', 'ratio', 'url', 'coverUrl'] : ['type', 'ratio', 'url']);
}

/**
 * Finds the thread for a new comment. Replies are only one level deep, so a reply to a reply mentions the person
 * instead.
 */
function findTarget(state: RootState, threadId: string) {
  if (state.postInfoState.postInfos.has(threadId)) return { target: threadId, postId: threadId, tag: '' };
  const comment = state.commentInfoState.commentInfos.get(threadId);
  if (!comment) return { target: threadId, tag: '' };
  const { owner } = comment;
  const isForSomebody = owner?.id && owner.id !== selectUserId(state);
  return {
    target: comment.father || threadId,
    postId: comment.feed,
    tag: isForSomebody ? `${encodePeopleTag(owner)} ` : '',
  };
}

/** Identifies the content of a comment, to find it among the user's others. */
const contentOf = ({ message, attachments }: Content) => JSON.stringify([message || '', identifyMedias(attachments)]);

/** Finds a comment that the service accepted although its answer was lost. */
function findArrived(threadId: string, content: Content, sentTime: number): ThunkAction<Promise<CommentInfo | undefined>> {
  return async (dispatch, getState) => {
    const newest = (await dispatch(getCommentList({ threadId })))?.comments;
    const userId = selectUserId(getState());
    const isLater = ({ ageInMs }: CommentInfo) => currentTime() - (ageInMs ?? Infinity) >= sentTime;
    return newest?.find((other) => other.owner?.id === userId && isLater(other) && contentOf(other) === contentOf(content));
  };
}

/** Returns the new comment, or undefined if the service refused it. */
function postToThread(
  threadId: string,
  { message, ...others }: Content,
  { cid, sentTime }: CommentDraft,
): ThunkAction<Promise<CommentInfo | undefined>> {
  return async (dispatch, getState) => {
    const { target, postId, tag } = findTarget(getState(), threadId);
    const content = { ...others, message: isBlank(message) ? message : tag + message };
    const writer = selectPerson(getState());
    const send = async (name: { cid?: string; id?: string }) => {
      // another user may have signed in meanwhile
      if (selectPerson(getState()) !== writer) return undefined;
      return dispatch(sendComment(target, { ...content, ...name }));
    };
    let comment = sentTime ? await dispatch(findArrived(target, content, sentTime)) : undefined;
    comment ??= await send({ cid });
    // the service had accepted an earlier version, so update it
    if (comment && sentTime && contentOf(comment) !== contentOf(content)) comment = await send({ id: comment.id });
    // if the service refused the comment, they may have been deleted
    if (postId) void dispatch(getPostInfos([postId]));
    if (target !== postId) void dispatch(getCommentInfos([target]));
    if (!comment) return undefined;
    // an earlier version may have been a reply to somebody else
    dispatch(addComments(comment.father || comment.feed || target, [comment]));
    return comment;
  };
}

function upload(medium: Attachment): ThunkAction<Promise<Attachment[] | undefined>> {
  return async (dispatch) => (await dispatch(uploadMultiple([medium])))?.map(toAttachment);
}

/** Posts a comment below a post or another comment. Returns undefined if that failed. */
export function postComment(threadId: string, draft: CommentDraft): ThunkAction<Promise<CommentInfo | undefined>> {
  return async (dispatch, getState) => {
    const { media } = draft;
    const writer = selectPerson(getState());
    if (!threadId || (!draft.message && !media)) return undefined;
    const content = { ...composeText(draft), device: describeDevice() };
    if (media) {
      content.attachments = await dispatch(upload(completeMedium(media, getState())));
      if (!content.attachments) {
        if (selectPerson(getState()) === writer) informInSession(commonErrors.uploadMediaFail);
        return undefined;
      }
    }
    const comment = await dispatch(postToThread(threadId, content, draft));
    if (!comment) return undefined;
    trigger('notificationSuccess', HAPTIC_DEFAULT_OPTIONS);
    SoundPlayer.postOk();
    void dispatch(offerCommentPolicy());
    return comment;
  };
}
