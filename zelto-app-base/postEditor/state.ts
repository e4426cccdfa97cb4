/*
 * Holds the draft of a post together with the topics that can be chosen for it, as one immutable
 * state. Action creators describe the changes, and the reducer applies them, mostly through
 * change, with helpers for the two ordered maps. Clearing or resetting treats the two parts
 * differently: one empties the draft and keeps the topics, the other does nearly the reverse. toJs
 * and fromJs turn the state into plain data and back, rebuilding the maps from arrays and objects.
 */
import { omit } from 'es-toolkit';
import { OrderedMap } from 'immutable';
import { MAX_ATTACHEMNT_IN_POST } from 'zelto-app-base/model/appConstants';
import { change } from 'zelto-app-base/model/change';
import { RESET_GLOBAL } from 'zelto-app-base/model/globalActions';
import type { Attachment, FeedTopic, PagingToken } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { StoreAction } from 'zelto-app-base/store/types';

/** The post that the user is writing. */
export interface FeedDraft {
  /** The post being edited, or a failed one that is tried again. */
  feedId?: string;
  title?: string;
  body?: string;
  /** Keyed by address, in the order they were added. */
  medias?: OrderedMap<string, Attachment>;
  webLink?: string;
  /**
   * Both null and undefined mean that there is no topic to keep when the topics are replaced.
   */
  topicId?: string | null;
}

/**
 * Blank text and an empty map of media don't count, and neither does a chosen topic or a feedId
 * alone.
 */
export function hasContent({ title, body, medias, webLink }: FeedDraft): boolean {
  return [title, body, webLink].some((text) => !isBlank(text)) || Boolean(medias?.size);
}

export interface FeedEditorState extends FeedDraft {
  /** The user's own topics, in the order of the service. */
  feedTopics: OrderedMap<string, FeedTopic>;
  /**
   * Survives CLEAR like the topics it belongs to, but is left out of the stored draft.
   */
  feedTopicNextToken?: PagingToken;
}

export const CHANGE_FEED_ID = 'FEED_EDITOR_ACTIONS/CHANGE_FEED_ID';
export const CHANGE_TITLE = 'FEED_EDITOR_ACTIONS/CHANGE_TITLE';
export const ADD_MEDIAS = 'FEED_EDITOR_ACTIONS/ADD_MEDIAS';
export const REMOVE_MEDIAS = 'FEED_EDITOR_ACTIONS/REMOVE_MEDIAS';
export const CHANGE_BODY = 'FEED_EDITOR_ACTIONS/CHANGE_BODY';
export const CHANGE_LINK = 'FEED_EDITOR_ACTIONS/CHANGE_LINK';
export const CHANGE_TOPIC = 'FEED_EDITOR_ACTIONS/CHANGE_TOPIC';
export const ADD_FEED_TOPICS = 'FEED_EDITOR_ACTIONS/ADD_FEED_TOPICS';
export const CLEAR = 'FEED_EDITOR_ACTIONS/CLEAR';

interface AddedTopics {
  /**
   * Missing when loading failed, which leaves the stored topics alone even with refresh. An empty
   * list is a real answer and does replace them.
   */
  topics?: FeedTopic[];
  /**
   * If missing, the stored token stays; null overwrites it.
   */
  nextToken?: PagingToken;
  /** Whether the topics replace the stored ones. */
  refresh?: boolean;
}

export type FeedEditorAction =
  | { type: typeof CHANGE_FEED_ID; id?: string }
  | { type: typeof CHANGE_TITLE; title?: string }
  | { type: typeof ADD_MEDIAS; medias?: readonly Attachment[]; refreshed: boolean }
  | { type: typeof REMOVE_MEDIAS; medias?: readonly Attachment[] }
  | { type: typeof CHANGE_BODY; body?: string }
  | { type: typeof CHANGE_LINK; link?: string }
  | { type: typeof CHANGE_TOPIC; topicId?: string | null }
  | ({ type: typeof ADD_FEED_TOPICS } & AddedTopics)
  | { type: typeof CLEAR };

export const changeFeedId = (id?: string): FeedEditorAction => ({ type: CHANGE_FEED_ID, id });
export const changeTitle = (title?: string): FeedEditorAction => ({ type: CHANGE_TITLE, title });
export const changeBody = (body?: string): FeedEditorAction => ({ type: CHANGE_BODY, body });
export const changeWebLink = (link?: string): FeedEditorAction => ({ type: CHANGE_LINK, link });
export const changeTopic = (topicId?: string | null): FeedEditorAction => ({ type: CHANGE_TOPIC, topicId });
export const removeMedias = (medias?: readonly Attachment[]): FeedEditorAction => ({ type: REMOVE_MEDIAS, medias });
export const addFeedTopics = (added: AddedTopics): FeedEditorAction => ({ type: ADD_FEED_TOPICS, ...added });
export const clear = (): FeedEditorAction => ({ type: CLEAR });

/** With `refreshed` the media replace those in the draft. */
export function putMedias(medias?: readonly Attachment[], refreshed = false): FeedEditorAction {
  return { type: ADD_MEDIAS, medias, refreshed };
}

/**
 * Its empty topic map is also the starting point when topics are replaced. Sharing it is possible
 * because immutable maps don't change in place.
 */
const initialState: FeedEditorState = { feedTopics: OrderedMap() };

/**
 * The Record type forces a new field of FeedDraft to be listed here, or it doesn't compile. The
 * keys must be present with undefined, since a field left out of a change keeps its value.
 */
const EMPTY_DRAFT: Record<keyof FeedDraft, undefined> = {
  feedId: undefined,
  title: undefined,
  body: undefined,
  medias: undefined,
  webLink: undefined,
  topicId: undefined,
};

/** Media that are already in the draft keep their position and fields. */
function addMedias(held: OrderedMap<string, Attachment>, medias: readonly Attachment[]): OrderedMap<string, Attachment> {
  // Returns the same map if nothing was added, which lets the reducer keep the same state object.
  return held.withMutations((all) => {
    for (const medium of medias) {
      // The size is checked for each medium because it grows in the loop. With a limit of ten,
      // eight held and three new ones, the first two get in and the third is dropped.
      if (medium.url && !all.has(medium.url) && all.size < MAX_ATTACHEMNT_IN_POST) all.set(medium.url, medium);
    }
  });
}

function mergeTopics(held: FeedEditorState['feedTopics'], topics: FeedTopic[]): FeedEditorState['feedTopics'] {
  return held.withMutations((all) => {
    // New fields win over held ones, and fields the new topic lacks are kept. A known id keeps its
    // position, a new one goes to the end.
    for (const topic of topics) all.set(topic.id, { ...all.get(topic.id), ...topic });
  });
}

/** Keeps the topic of the current post, which may be too old for the loaded page. */
function replaceTopics({ feedTopics, topicId }: FeedEditorState, topics: FeedTopic[]): FeedEditorState['feedTopics'] {
  const chosen = feedTopics.get(topicId ?? '');
  // Starting from the empty map gives the order of the new list and drops fields that only the old
  // versions had.
  const fresh = mergeTopics(initialState.feedTopics, topics);
  // If the new list contains the chosen topic, its new version is used; otherwise the old one is
  // appended at the end.
  return chosen && !fresh.has(chosen.id) ? fresh.set(chosen.id, chosen) : fresh;
}

export function feedEditorStateReducer(state = initialState, action: StoreAction): FeedEditorState {
  switch (action.type) {
    case CHANGE_FEED_ID:
      return change(state, { feedId: action.id });
    case CHANGE_TITLE:
      return change(state, { title: action.title });
    case CHANGE_BODY:
      return change(state, { body: action.body });
    case CHANGE_LINK:
      return change(state, { webLink: action.link });
    case CHANGE_TOPIC:
      return change(state, { topicId: action.topicId });
    case ADD_MEDIAS: {
      // An empty list changes nothing, even with refreshed, so it can't be used to remove the
      // media.
      if (!action.medias?.length) return state;
      // When replacing, the old media take up no room: the limit then applies to the new list
      // alone.
      const held = (!action.refreshed && state.medias) || OrderedMap<string, Attachment>();
      return change(state, { medias: addMedias(held, action.medias) });
    }
    case REMOVE_MEDIAS:
      if (!state.medias || !action.medias?.length) return state;
      // Media without an address match nothing, since addMedias doesn't store them. Removing the
      // last one leaves an empty map, which hasContent treats as no media.
      return change(state, { medias: state.medias.deleteAll(action.medias.map(({ url = '' }) => url)) });
    case ADD_FEED_TOPICS: {
      // The default applies to undefined only, so null is stored. The token is taken over even
      // when topics are missing.
      const { topics, refresh, nextToken = state.feedTopicNextToken } = action;
      const added = topics && (refresh ? replaceTopics(state, topics) : mergeTopics(state.feedTopics, topics));
      return change(state, { feedTopics: added ?? state.feedTopics, feedTopicNextToken: nextToken });
    }
    case CLEAR:
      // Topics and paging token aren't part of the draft and stay for the next post.
      return change(state, EMPTY_DRAFT);
    // the draft stays
    case RESET_GLOBAL:
      // With an empty list only the topic of the current post remains, so that the draft doesn't
      // point to an unknown one. The token goes too, since it continued the list that was dropped.
      return { ...state, feedTopics: replaceTopics(state, []), feedTopicNextToken: undefined };
    default:
      return state;
  }
}

interface StoredDraft extends Omit<FeedDraft, 'medias'> {
  /**
   * An array preserves the order; the keys are derived again from the addresses.
   */
  medias?: Attachment[];
  feedTopics?: Record<string, FeedTopic>;
}

/**
 * The maps become an array and an object that JSON can hold. The paging token is left out, so
 * paging starts afresh after restoring.
 */
export function toJs({ medias, feedTopics, ...state }: FeedEditorState): StoredDraft {
  const draft = omit(state, ['feedTopicNextToken']);
  return { ...draft, medias: medias?.valueSeq().toArray(), feedTopics: feedTopics.toObject() };
}

export function fromJs({ feedTopics = {}, medias, ...draft }: StoredDraft): FeedEditorState {
  // The initial state comes first so that stored fields override it.
  const restored = { ...initialState, ...draft, feedTopics: OrderedMap(feedTopics) };
  // Stored media pass through addMedias, so the limit and the rule against duplicates hold for
  // them too. An empty or missing list leaves the field out.
  return medias?.length ? { ...restored, medias: addMedias(OrderedMap(), medias) } : restored;
}
