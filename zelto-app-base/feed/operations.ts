import { currentTime } from 'platform/clock';
import { isValidAttachments } from 'zelto-app-base/model/attachments';
import {
  CATEGORY_HOME,
  FEED_TARGET_TYPE_USER,
  type FeedSort,
  type FeedTargetType,
  SUB_CATEGORY_HOTEST,
  SUB_CATEGORY_LATEST,
  SUB_CATEGORY_NEWS_FEED,
} from 'zelto-app-base/model/categories';
import { configs } from 'zelto-app-base/model/configs';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { createPageAdder, loadUntilNews } from 'zelto-app-base/model/paging';
import { toStoredTopics } from 'zelto-app-base/model/posts';
import type { PagingToken, PostInfo } from 'zelto-app-base/model/records';
import { JUST_POSTED } from 'zelto-app-base/model/sorting';
import { updateContacts } from 'zelto-app-base/people/state';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import * as service from 'zelto-app-base/service-client/posts';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, RootState } from 'zelto-app-base/store/types';
import { addPosts, addUserTopics, getPageId, HOME_PAGE_ID, HOTEST_PAGE_ID, setLoading } from './state';

/** A missing or empty token becomes null. `keep` may get a newer page after the returned one. */
export function getPostList(query: service.PostQuery, keep?: (page: service.PostPage) => void): Operation<service.PostPage> {
  const complete = (page: service.PostPage) => ({
    ...page,
    nextToken: page.nextToken || null,
    prevToken: page.prevToken || null,
  });
  return inSession(async ({ token, load }) => {
    const page = await load(service.getPostList(token, query), (answer) => answer && keep?.(complete(answer)));
    return page && complete(page);
  });
}

type UserPostQuery = Pick<service.PostQuery, 'nextToken' | 'prevToken' | 'size'> & { userId: string };

export function getUserPostList({ userId, ...paging }: UserPostQuery): Operation<service.PostPage> {
  const home = { categories: [CATEGORY_HOME], sort: SUB_CATEGORY_NEWS_FEED };
  return getPostList({ ...paging, ...home, target: userId, targetType: FEED_TARGET_TYPE_USER });
}

interface ListedPosts {
  /** The name of a list, or the id of the user or topic that it shows. */
  pageId?: string;
  targetType?: FeedTargetType;
  sort?: FeedSort;
}

interface PageQuery extends ListedPosts {
  nextToken?: PagingToken;
  prevToken?: PagingToken;
  size?: number;
  /** Whether the page replaces the list. */
  refreshed?: boolean;
}

function toQuery({ pageId = HOME_PAGE_ID, targetType, sort, ...paging }: PageQuery): service.PostQuery {
  const { nextToken, prevToken, size } = paging;
  const query = { categories: [CATEGORY_HOME], nextToken, prevToken, size };
  if (pageId === HOME_PAGE_ID) return { ...query, sort: SUB_CATEGORY_NEWS_FEED };
  if (pageId === HOTEST_PAGE_ID) return { ...query, sort: SUB_CATEGORY_HOTEST };
  return { ...query, sort, target: pageId, targetType: targetType || FEED_TARGET_TYPE_USER };
}

/** While an app store reviews the app, only posts of white-listed people are shown. */
function isShown({ owner, attachments }: PostInfo): boolean {
  const { feedWhiteList } = configs;
  const isChosen = !feedWhiteList || lookUp(feedWhiteList, owner?.id) !== undefined;
  return isChosen && isValidAttachments(attachments);
}

/** The user's own posts in a list that were published a moment ago. */
function findNewPosts({ pageState, postInfoState }: RootState, listId: string): string[] {
  const now = currentTime();
  const listed = [...(pageState.pages.get(listId)?.feeds ?? [])];
  return listed.filter((id) => now - (postInfoState.postInfos.get(id)?.justPostTime ?? 0) < JUST_POSTED);
}

/** Loads one page of a list; without a token, the first one. */
export function loadPosts(query: PageQuery = {}): Operation<service.PostPage> {
  const { sort = SUB_CATEGORY_LATEST, nextToken, prevToken, refreshed } = query;
  const pageId = getPageId({ pageId: query.pageId, sort });
  return inSession(async ({ dispatch, getState, update }) => {
    const add = createPageAdder(() => getState().pageState.pages.get(pageId)?.nextToken, nextToken);
    const keep = (page: service.PostPage) => {
      const feeds = page.feeds?.filter(isShown);
      if (feeds) dispatch(updateContacts(feeds.map(({ owner }) => owner)));
      const keptIds = refreshed ? findNewPosts(getState(), pageId) : undefined;
      const next = (page.feeds?.length && page.nextToken) || null;
      const posts = addPosts({ pageId, sort, refreshed, keptIds, feeds, nextToken: next, prevToken: page.prevToken });
      // if the list has gone on, its posts may still have changed
      if (!add(() => dispatch(posts))) dispatch(updateFeedInfos(feeds));
    };
    dispatch(setLoading(pageId, true));
    const page = await dispatch(getPostList(toQuery({ ...query, sort }), keep));
    // after a failure the list ends until it is refreshed
    const end = addPosts({ pageId, sort, nextToken: nextToken && null, prevToken: prevToken ? null : undefined });
    if (!page) add(() => update(end));
    // a page for another user was dropped without updating the list
    if (getState().pageState.pages.get(pageId)?.loading) dispatch(setLoading(pageId, false));
    return page;
  });
}

/** Does nothing at the end of the list or before its first page is loaded. */
export function loadNextPosts(list: ListedPosts = {}): Operation {
  return async (dispatch, getState) => {
    const pageId = getPageId({ pageId: list.pageId, sort: list.sort });
    const findList = () => getState().pageState.pages.get(pageId);
    // new posts may have moved old ones down, so that a whole page is already known
    const hasNews = await loadUntilNews(async () => {
      const { feeds, nextToken } = findList() ?? {};
      const page = nextToken && (await dispatch(loadPosts({ ...list, nextToken })));
      return !page || findList()?.feeds !== feeds;
    });
    if (!hasNews) dispatch(addPosts({ pageId, nextToken: null }));
  };
}

interface TopicQuery {
  userId: string;
  size?: number;
  /** Whether the topics replace the stored ones. */
  refresh?: boolean;
}

/** Loads the topics of a user's posts. */
export function getTopicList({ userId, size = 30, refresh = false }: TopicQuery): Operation<service.FeedTopicPage> {
  return inSession(({ token, dispatch, load }) =>
    load(service.getFeedTopicList(token, { userId, size }), (page) => {
      if (page) dispatch(addUserTopics({ userId, topics: toStoredTopics(page.topics), refresh }));
    }),
  );
}
