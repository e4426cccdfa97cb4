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
import type { Operation, RootState } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';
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

/** What a failed comment contained at each attempt. The service may have accepted one of them although its answer was lost. */
interface Attempts extends Pick<CommentDraft, 'cid' | 'sentTime'> {
  contents: readonly Content[];
}

function findArrived(comments: readonly CommentInfo[] = [], userId: string | null, { contents, sentTime }: Attempts) {
  const keys = contents.map(contentOf);
  const isLater = ({ ageInMs }: CommentInfo) => currentTime() - (ageInMs ?? Infinity) >= (sentTime ?? Infinity);
  return comments.find((comment) => comment.owner?.id === userId && isLater(comment) && keys.includes(contentOf(comment)));
}

/** Sends a comment. If an earlier attempt has arrived, changes that one. Returns undefined if the service refused it. */
function sendOnce(target: string, content: Content, attempts: Attempts): Operation<CommentInfo> {
  return async (dispatch, getState) => {
    const writer = selectPerson(getState());
    // another user may sign in meanwhile
    const isWriter = () => selectPerson(getState()) === writer;
    const send = async (name: { cid?: string; id?: string }) =>
      isWriter() ? dispatch(sendComment(target, { ...content, ...name })) : undefined;
    const isRepeated = attempts.contents.length > 0;
    const newest = isRepeated ? await dispatch(getCommentList({ threadId: target })) : {};
    if (!newest) {
      // it might be posted already
      if (isWriter()) informInSession(sentences.notDone);
      return undefined;
    }
    const comment = findArrived(newest.comments, selectUserId(getState()), attempts) ?? (await send({ cid: attempts.cid }));
    const isChanged = comment && isRepeated && contentOf(comment) !== contentOf(content);
    return isChanged ? send({ id: comment.id }) : comment;
  };
}

function upload(medium: Attachment): Operation<Attachment[]> {
  return async (dispatch) => (await dispatch(uploadMultiple([medium])))?.map(toAttachment);
}

/** Posts a comment below a post or another comment. Returns undefined if that failed. */
export function postComment(threadId: string, draft: CommentDraft): Operation<CommentInfo> {
  return async (dispatch, getState) => {
    const { message, media, cid, sentTime, tried = [] } = draft;
    if (!threadId || (!message && !media)) return undefined;
    const writer = selectPerson(getState());
    const uploaded = media ? await dispatch(upload(completeMedium(media, getState()))) : undefined;
    if (media && !uploaded) {
      if (selectPerson(getState()) === writer) informInSession(commonErrors.uploadMediaFail);
      return undefined;
    }
    const { target, postId, tag } = findTarget(getState(), threadId);
    const compose = (written?: string | null): Content => {
      const { message: text, attachments } = composeText({ message: written, media });
      return { message: isBlank(text) ? text : tag + text, attachments: uploaded ?? attachments };
    };
    const content = { ...compose(message), device: describeDevice() };
    const comment = await dispatch(sendOnce(target, content, { cid, sentTime, contents: tried.map(compose) }));
    // if the service refused the comment, they may have been deleted
    if (postId) void dispatch(getPostInfos([postId]));
    if (target !== postId) void dispatch(getCommentInfos([target]));
    if (!comment) return undefined;
    // an earlier attempt may have been a reply to somebody else
    dispatch(addComments(comment.father || comment.feed || target, [comment]));
    trigger('notificationSuccess', HAPTIC_DEFAULT_OPTIONS);
    SoundPlayer.postOk();
    void dispatch(offerCommentPolicy());
    return comment;
  };
}
