import { omit, pick } from 'es-toolkit';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { currentTime } from 'platform/clock';
import { logEvent } from 'platform/events';
import { trigger } from 'platform/haptics';
import { runInPage, tellOtherPages } from 'platform/otherPages';
import { randomText } from 'platform/randomText';
import { informInSession } from 'zelto-app-base/alerts/alerts';
import { changeLastAccessCameraRollTime } from 'zelto-app-base/cameraRoll/state';
import { checkIgnores } from 'zelto-app-base/clipboard/state';
import { getUserPostList } from 'zelto-app-base/feed/operations';
import { addPosts, HOME_PAGE_ID } from 'zelto-app-base/feed/state';
import { scrollHomeToIndex, START_INDEX } from 'zelto-app-base/home/deckHandle';
import { selectMediaMap } from 'zelto-app-base/media/selectors';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import {
  EVENT_LOG_POST_FEED_FAIL,
  EVENT_LOG_POST_FEED_OK,
  EVENT_LOG_POST_FEED_UPLOAD_FAIL,
} from 'zelto-app-base/model/analytics';
import { HAPTIC_DEFAULT_OPTIONS } from 'zelto-app-base/model/appConstants';
import { identifyMedias, isLinkedVideo, isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { describeDevice } from 'zelto-app-base/model/device';
import { MEDIA_TYPE_WEB } from 'zelto-app-base/model/domain';
import { DRAFT_ID_PREFIX, isDraft } from 'zelto-app-base/model/posts';
import type { Attachment, PostInfo } from 'zelto-app-base/model/records';
import { cutLink, isBlank, isHttpLink } from 'zelto-app-base/model/text';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { withdrawPost } from 'zelto-app-base/posts/removing';
import { selectUnpublished } from 'zelto-app-base/posts/selectors';
import { changeUnpublished, forgetUnpublished, keepUnpublished, setLastPostTime } from 'zelto-app-base/posts/state';
import { publishingOf, type PublishingNews } from 'zelto-app-base/posts/unpublished';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import { CDN_ERROR_NO_FILE_PATH, CDN_ERROR_UPLOADING } from 'zelto-app-base/service-client/media';
import * as service from 'zelto-app-base/service-client/posts';
import { type ApiError, ApiErrorCode } from 'zelto-app-base/service-client/request';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { selectAuthenState, selectPerson, selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import { offerPostPolicy } from 'zelto-app-base/settings/policies';
import type { Operation, RootState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { commonErrors } from 'zelto-app-base/strings/common';
import { clear, type FeedDraft } from './state';

/** Applies the action here and in the app's other open pages. */
function share(action: StoreAction): ThunkAction<void> {
  return (dispatch, getState) => {
    dispatch(action);
    tellOtherPages({ person: selectPerson(getState()), action } satisfies PublishingNews);
  };
}

function orderMedias({ medias }: FeedDraft, state: RootState): Attachment[] {
  return Array.from(medias?.values() ?? [], (medium, order) => {
    const info = isLinkedVideo(medium) ? selectMediaMap(state)?.get(medium.mediaCode ?? '') : undefined;
    if (!info?.coverUrl) return { ...medium, order };
    return { ...medium, order, coverUrl: info.coverUrl, ratio: info.ratio || medium.ratio };
  });
}

/** The text without the links that are shown below it. */
function describe({ body = '', webLink = '' }: FeedDraft, medias: readonly Attachment[]): string {
  const links = [webLink, ...medias.filter(isLinkedVideo).map(({ url = '' }) => url)];
  return links.reduce((text, link) => cutLink(text, link) ?? '', body).trim();
}

/** Unique across devices, since the service detects repeated requests by it. */
const newDraftId = () => `${DRAFT_ID_PREFIX}${currentTime()}-${randomText()}`;

/** Creates the post that the feed shows until the service has it. A retry starts from it. */
function createPost(draft: FeedDraft, state: RootState): PostInfo {
  const medias = orderMedias(draft, state);
  const link: Attachment[] = draft.webLink ? [{ type: MEDIA_TYPE_WEB, url: draft.webLink }] : [];
  const topic = state.feedEditorState.feedTopics.get(draft.topicId ?? '');
  return {
    id: draft.feedId ?? newDraftId(),
    owner: { id: selectUserId(state) ?? '', name: selectAuthenState(state)?.nameInfo?.content },
    title: draft.title?.trim(),
    description: describe(draft, medias),
    attachments: [...medias, ...link],
    topic,
    createdTimeMs: currentTime(),
    progress: 0,
    publishError: false,
  };
}

function toSentAttachment(medium: Attachment): Attachment {
  if (medium.type === MEDIA_TYPE_WEB) return pick(medium, ['type', 'url']);
  if (!isLinkedVideo(medium)) return pick(medium, ['type', 'mediaCode', 'provider', 'ratio', 'url', 'order']);
  const cover = isHttpLink(medium.coverUrl) ? (['coverUrl'] as const) : [];
  return pick(medium, ['type', 'provider', 'ratio', 'url', 'order', ...cover]);
}

const UPLOAD_ERRORS = new Map([
  [CDN_ERROR_NO_FILE_PATH, 'cdnErrorNoFilePath'],
  [CDN_ERROR_UPLOADING, 'cdnErrorUploading'],
] as const);

function reportUploadFailure(error: unknown): Operation {
  return async (dispatch) => {
    const { code, status } = Object(error) as { code?: typeof CDN_ERROR_UPLOADING } & Partial<ApiError>;
    // the media service never ends the session, so find out whether it is over
    if (status === ApiErrorCode.ERROR_UNAUTH) await dispatch(getAccountInfo());
    const message = commonErrors[(code && UPLOAD_ERRORS.get(code)) ?? 'uploadMediaFail'];
    informInSession(message);
    logEvent(EVENT_LOG_POST_FEED_UPLOAD_FAIL, { message });
  };
}

/** Uploads the attachments. Returns undefined on failure. */
function upload(
  { attachments = [] }: PostInfo,
  onError: (error: unknown) => void,
  onProgress: (progress: number) => void,
): Operation<Attachment[]> {
  return async (dispatch) => {
    const links = attachments.filter(({ type }) => type === MEDIA_TYPE_WEB);
    const medias = attachments.filter(({ type }) => type !== MEDIA_TYPE_WEB);
    if (!medias.length) return links;
    const uploaded = await dispatch(uploadMultiple(medias, { onProgress, onError }));
    return uploaded && [...uploaded, ...links];
  };
}

/** Replaces the local post by the one from the service. */
function settle(id: string, published: PostInfo): ThunkAction<void> {
  return (dispatch, getState) => {
    const posts = [...getState().postInfoState.postInfos.values()];
    const sortValue = 1 + Math.max(0, ...posts.map((post) => post.sortValue ?? 0));
    const feeds = [{ ...published, justPostTime: currentTime(), sortValue }];
    for (const pageId of [HOME_PAGE_ID, selectUserId(getState())!]) dispatch(share(addPosts({ pageId, feeds })));
    dispatch(share(forgetUnpublished(id)));
  };
}

/** Whether the service no longer has a published post, so that a change of it can only become a new post. */
function isDeleted(id: string): ThunkAction<Promise<boolean>> {
  return async (dispatch, getState) => {
    if (isDraft(id)) return false;
    await dispatch(getPostInfos([id]));
    return Boolean(getState().postInfoState.postInfos.get(id)?.error);
  };
}

/** Sends a post that is already shown. If that fails, it stays in the feed, marked as failed. */
function send(post: PostInfo): Operation {
  return async (dispatch, getState) => {
    const { id, title, description, topic } = post;
    const person = selectPerson(getState());
    // if another user has signed in meanwhile, the post waits for its author
    const isOtherPerson = () => selectPerson(getState()) !== person;
    // the user may change the post again or discard it meanwhile
    const isCurrent = () => getState().postInfoState.unpublished.get(id)?.createdTimeMs === post.createdTimeMs;
    const update = (changes: Partial<PostInfo>) => isCurrent() && dispatch(share(changeUnpublished(id, changes)));
    const fail = () => update({ progress: undefined, publishError: true });
    const reportFailure = (error: unknown) => !isOtherPerson() && isCurrent() && dispatch(reportUploadFailure(error));
    const attachments = await dispatch(upload(post, reportFailure, (progress) => update({ progress })));
    if (!isCurrent()) return;
    if (!attachments || isOtherPerson()) {
      fail();
      return;
    }
    // a retry reuses the uploaded attachments, and finds the published post by them
    update({ attachments });
    dispatch(checkIgnores(attachments));
    const device = describeDevice();
    const content = { topicId: topic?.id, title, description, attachments: attachments.map(toSentAttachment), device };
    const token = selectToken(getState());
    const call = () => service.postFeed(token, { ...content, ...(isDraft(id) ? { cid: id } : { id }) });
    const reply = token ? await inTurn(`edit ${id}`, call).catch(() => undefined) : undefined;
    const feed = isValidFeedInfo(reply?.feed) ? reply!.feed : undefined;
    const isGone = !feed && (await dispatch(isDeleted(id)));
    if (!isCurrent()) return;
    if (isOtherPerson()) {
      if (feed) dispatch(forgetUnpublished(id));
      else fail();
      return;
    }
    if (isGone) {
      dispatch(share(forgetUnpublished(id)));
      dispatch(withdrawPost(id));
      await dispatch(publish({ ...post, attachments, id: newDraftId() }));
      return;
    }
    if (!feed) {
      fail();
      informInSession(commonErrors.postFeedFail);
      logEvent(EVENT_LOG_POST_FEED_FAIL);
      return;
    }
    dispatch(settle(id, { ...omit(post, ['progress', 'publishError']), attachments, ...feed, device }));
    trigger('notificationSuccess', HAPTIC_DEFAULT_OPTIONS);
    SoundPlayer.postOk();
    dispatch(setLastPostTime(currentTime()));
    dispatch(changeLastAccessCameraRollTime());
    logEvent(EVENT_LOG_POST_FEED_OK);
    void dispatch(offerPostPolicy());
  };
}

function publish(post: PostInfo): Operation {
  return async (dispatch) => {
    dispatch(keepUnpublished(post));
    await runInPage(publishingOf(post.id), () => dispatch(send(post)));
  };
}

/** Publishes the draft and empties the editor at once. */
export function postFeed(): Operation {
  return async (dispatch, getState) => {
    const state = getState();
    if (!selectUserId(state)) return;
    const post = createPost(state.feedEditorState, state);
    dispatch(clear());
    if (isBlank(post.title) && isBlank(post.description) && !post.attachments?.length) return;
    const sending = dispatch(publish(post));
    scrollHomeToIndex(START_INDEX, true);
    await sending;
  };
}

/** Identifies the content of a post, to find it among the user's others. */
function contentOf({ title, description, attachments }: PostInfo): string {
  return JSON.stringify([title || '', description || '', identifyMedias(attachments)]);
}

/** Finds a post that the service accepted although its answer was lost. */
function findPublished(post: PostInfo, posts: readonly PostInfo[] = []): PostInfo | undefined {
  const isLater = ({ ageInMs }: PostInfo) => currentTime() - (ageInMs ?? Infinity) >= (post.createdTimeMs ?? Infinity);
  return posts.find((other) => isLater(other) && contentOf(other) === contentOf(post));
}

/** Publishes a failed post again, unchanged. Independent of the current draft. */
export function retryPublish(id = ''): Operation {
  return async (dispatch, getState) => {
    const failed = selectUnpublished(getState()).get(id);
    if (!failed) return;
    const post: PostInfo = { ...failed, progress: 0, publishError: false };
    dispatch(keepUnpublished(post));
    const newest = isDraft(id) ? await dispatch(getUserPostList({ userId: selectUserId(getState())! })) : {};
    // another user may have signed in meanwhile
    if (!selectUnpublished(getState()).has(id)) return;
    const published = findPublished(post, newest?.feeds);
    if (published) {
      dispatch(settle(id, published));
    } else if (newest) {
      await dispatch(publish(post));
    } else {
      // it might be published already
      dispatch(changeUnpublished(id, { progress: undefined, publishError: true }));
      informInSession(commonErrors.postFeedFail);
    }
  };
}

/** Discards a failed post. If it was only a change, reloads the original. */
export function discardFailedFeed(id: string): Operation {
  return async (dispatch) => {
    dispatch(forgetUnpublished(id));
    if (await dispatch(isDeleted(id))) dispatch(withdrawPost(id));
  };
}
