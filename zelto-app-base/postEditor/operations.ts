/*
 * Fills the draft of the post editor, piece by piece or from an existing post, and loads and
 * creates topics. Media and links enter the draft at once, while a title is looked up in the
 * background and used only if it still fits. Loading a post empties the draft first and then takes
 * the same paths as adding media or a link by hand. Topic requests run within a session and put
 * their results into the store.
 */
import { partition } from 'es-toolkit';
import { addUserTopics } from 'zelto-app-base/feed/state';
import { fetchLinkInfo } from 'zelto-app-base/links/operations';
import { getMediaInfo } from 'zelto-app-base/media/operations';
import { isLinkedVideo } from 'zelto-app-base/model/attachments';
import { MEDIA_TYPE_GIF, MEDIA_TYPE_IMAGE, MEDIA_TYPE_VIDEO, MEDIA_TYPE_WEB, type MediaType } from 'zelto-app-base/model/domain';
import { isIdentified } from 'zelto-app-base/model/identified';
import { FEED_DEFAULT_TOPIC_ID, toStoredTopics } from 'zelto-app-base/model/posts';
import type { Attachment, FeedTopic } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import * as service from 'zelto-app-base/service-client/posts';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { addFeedTopics, changeBody, changeFeedId, changeTitle, changeTopic, changeWebLink, clear, putMedias } from './state';

/** Uses the title of a linked page for the post, unless the user has written one or `isCurrent` returns false. */
function fillTitle(link: string, isCurrent: () => boolean | undefined): Operation {
  return async (dispatch, getState) => {
    const title = (await dispatch(fetchLinkInfo(link)))?.title;
    // The state is read after the await, so a title typed during the lookup counts. Read earlier,
    // it would look blank and be overwritten.
    if (isCurrent() && !isBlank(title) && isBlank(getState().feedEditorState.title)) dispatch(changeTitle(title));
  };
}

/** Adds media to the draft. With `refreshed` they replace the existing ones. */
export function addMedias(medias: readonly Attachment[], refreshed = false): ThunkAction<void> {
  return (dispatch, getState) => {
    dispatch(putMedias(medias, refreshed));
    for (const medium of medias) {
      const { type, url } = medium;
      if (type !== MEDIA_TYPE_VIDEO || !isLinkedVideo(medium) || !url) continue;
      void dispatch(getMediaInfo({ link: url, type }));
      // the video may have been removed or published meanwhile
      void dispatch(fillTitle(url, () => getState().feedEditorState.medias?.has(url)));
    }
  };
}

export function changeLink(link?: string): Operation {
  return async (dispatch, getState) => {
    dispatch(changeWebLink(link));
    // If link A is replaced by B during the lookup, A no longer equals `webLink` and its title is
    // dropped.
    if (!isBlank(link)) await dispatch(fillTitle(link, () => getState().feedEditorState.webLink === link));
  };
}

const EDITED_TYPES: readonly (MediaType | undefined)[] = [MEDIA_TYPE_VIDEO, MEDIA_TYPE_GIF, MEDIA_TYPE_IMAGE];

/** Loads one of the user's posts into the editor and replaces its content. */
export function loadPostIntoEditor(id?: string): ThunkAction<boolean> {
  return (dispatch, getState) => {
    const post = selectPostInfos(getState())?.get(id ?? '');
    // Leaves before `clear`, so an unknown id keeps the draft, and `editFeed` doesn't open the
    // editor.
    if (!post) return false;
    const { topic, title, description, attachments = [] } = post;
    const [links, others] = partition(attachments, ({ type }) => type === MEDIA_TYPE_WEB);
    dispatch(clear());
    if (topic && topic.id !== FEED_DEFAULT_TOPIC_ID) {
      // The topic must be in the list as well as selected, because publishing looks it up there by
      // its id. The default topic is left unselected.
      dispatch(addFeedTopics({ topics: [topic] }));
      dispatch(changeTopic(topic.id));
    }
    dispatch(changeFeedId(post.id));
    dispatch(changeTitle(title ?? undefined));
    dispatch(changeBody(description ?? undefined));
    // The draft holds one link, so of several web attachments the last one wins, and with none it
    // is undefined. A post without a title can get one from this link.
    void dispatch(changeLink(links.at(-1)?.url));
    dispatch(
      addMedias(
        others.filter(({ type }) => EDITED_TYPES.includes(type)),
        true,
      ),
    );
    return true;
  };
}

const TOPIC_PAGE_SIZE = 20;

/** Loads the next page of the user's own topics, or with `refresh` the first one. */
export function loadFeedTopicList(refresh = false): Operation {
  return inSession(async ({ token, getState, receive, update }) => {
    const userId = selectUserId(getState()) ?? '';
    const nextToken = refresh ? undefined : getState().feedEditorState.feedTopicNextToken;
    const request = service.getFeedTopicList(token, { size: TOPIC_PAGE_SIZE, nextToken });
    const page = await receive(request.catch(() => undefined));
    const topics = toStoredTopics(page?.topics);
    // A failed request or an empty page stores null as the next token, even if the empty page came
    // with a token.
    update(addFeedTopics({ topics, nextToken: (topics?.length && page?.nextToken) || null, refresh }));
    update(addUserTopics({ userId, topics, refresh }));
  });
}

export function createFeedTopic(topic: Partial<FeedTopic>): Operation<FeedTopic> {
  return inSession(async ({ token, update }) => {
    const { payload: created } = await service.createFeedTopic(token, topic);
    // An answer without an identified topic adds nothing to the list, and the caller gets
    // undefined.
    if (!isIdentified(created)) return undefined;
    update(addFeedTopics({ topics: [created] }));
    return created;
  });
}
