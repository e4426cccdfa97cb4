/*
 * Holds the notification list, its paging token and the unseen count, and changes them through one
 * reducer. Actions made by the creators here reach `notificationStateReducer`, which passes them
 * to a helper or returns the same state object if there is nothing to do. `reversedMap` is an
 * index derived from the notifications, used to find those about a given post or comment. It is
 * left out of the stored form, so after `fromJs` it is empty until `TRIM_PERSISTED_DATA` has been
 * handled.
 */
import { Map, Set } from 'immutable';
import { currentTime } from 'platform/clock';
import { change } from 'zelto-app-base/model/change';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { keepIds, restoreRecords } from 'zelto-app-base/model/identified';
import { NOTIFICATION_TYPE_CHAT_CAM, type Notification } from 'zelto-app-base/model/notifications';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';

export interface NotificationState {
  notifications: Map<string, Notification>;
  /**
   * Same ids as the keys of `notifications`; each change has to update both.
   */
  notificationIds: Set<string>;
  /** The notifications about each post or comment, by its id. */
  reversedMap: Map<string, Set<string>>;
  /**
   * Undefined tells `useAutomaticRefresh` that there is no list and makes it refresh. Null is a
   * real value and does not.
   */
  loadMoreToken?: PagingToken;
  /** Number of unseen notifications according to the service. */
  numberOfNotifications: number;
}

export const CHANGE_NUMBER_OF_NOTIFICATION = 'NOTIFICATION_ACTIONS/CHANGE_NUMBER_OF_NOTIFICATION';
export const ADD_NOTIFICATIONS = 'NOTIFICATION_ACTIONS/ADD_NOTIFICATIONS';
export const DELETE_NOTIFICATIONS = 'NOTIFICATION_ACTIONS/DELETE_NOTIFICATIONS';
export const SEEN_NOTIFICATIONS = 'NOTIFICATION_ACTIONS/SEEN_NOTIFICATIONS';

interface AddedPage {
  /**
   * If this is missing, the reducer ignores the whole action, including the token.
   */
  notifications?: Notification[];
  loadMoreToken?: PagingToken;
  /** Whether the page is the first one and replaces the list. */
  refresh?: boolean;
}

export type NotificationStateAction =
  | { type: typeof CHANGE_NUMBER_OF_NOTIFICATION; number?: number }
  | ({ type: typeof ADD_NOTIFICATIONS } & AddedPage)
  | { type: typeof DELETE_NOTIFICATIONS; ids?: string[] }
  | { type: typeof SEEN_NOTIFICATIONS; notificationIds?: string[] };

export function changeNumberOfNotifications(number?: number): NotificationStateAction {
  return { type: CHANGE_NUMBER_OF_NOTIFICATION, number };
}

export function addNotifications(page: AddedPage): NotificationStateAction {
  return { type: ADD_NOTIFICATIONS, ...page };
}

/** Removes notifications on this device only. */
export function deleteNotifications(ids?: string[]): NotificationStateAction {
  return { type: DELETE_NOTIFICATIONS, ids };
}

export function markNotificationsSeen(notificationIds?: string[]): NotificationStateAction {
  return { type: SEEN_NOTIFICATIONS, notificationIds };
}

const initialState: NotificationState = {
  notifications: Map(),
  notificationIds: Set(),
  reversedMap: Map(),
  numberOfNotifications: 0,
};

type ReversedMap = NotificationState['reversedMap'];

/**
 * Files each notification under its thread and its content. One with id `a`, thread `post` and
 * content `comment` gives `post: {a}` and `comment: {a}`; one with neither adds nothing. Existing
 * entries are kept.
 */
function addReferences(reversedMap: ReversedMap, notifications: Iterable<Notification>): ReversedMap {
  return reversedMap.withMutations((references) => {
    for (const { id, threadId, contentId } of notifications) {
      for (const target of [threadId, contentId]) {
        if (target) references.update(target, Set<string>(), (ids) => ids.add(id));
      }
    }
  });
}

function addPage(state: NotificationState, added: Notification[], { loadMoreToken, refresh }: AddedPage): NotificationState {
  // A refresh starts with an empty list and id set, but the references and, if the page has none,
  // the token still come from the old state.
  const { notifications, notificationIds } = refresh ? initialState : state;
  return {
    ...state,
    notifications: notifications.withMutations((merged) => {
      // Fields of the new record win, and those it lacks are kept from the old one. After a
      // refresh there is no old one to merge with.
      for (const record of added) merged.set(record.id, { ...merged.get(record.id), ...record });
    }),
    notificationIds: notificationIds.union(added.map(({ id }) => id)),
    reversedMap: addReferences(state.reversedMap, added),
    loadMoreToken: loadMoreToken === undefined ? state.loadMoreToken : loadMoreToken,
  };
}

/**
 * Goes through every reference set, since a notification may be filed under more than its present
 * targets. Emptied sets stay, and so does the unseen count.
 */
function remove(state: NotificationState, ids: string[]): NotificationState {
  return change(state, {
    notifications: state.notifications.deleteAll(ids),
    notificationIds: state.notificationIds.subtract(ids),
    reversedMap: state.reversedMap.map((references) => references.subtract(ids)),
  });
}

function markSeen(state: NotificationState, ids: string[]): NotificationState {
  // `=== false` leaves out unknown ids as well as seen ones, and the set counts a repeated id
  // once. The count must fall only by what really changes.
  const unseen = Set(ids).filter((id) => state.notifications.get(id)?.seen === false);
  if (unseen.isEmpty()) return state;
  return {
    ...state,
    notifications: state.notifications.map((record) => (unseen.has(record.id) ? { ...record, seen: true } : record)),
    numberOfNotifications: Math.max(0, state.numberOfNotifications - unseen.size),
  };
}

/** Keeps the notifications of the last day. Streams are removed, because they have ended by the next start. */
function trim(state: NotificationState): NotificationState {
  const now = currentTime();
  // A notification without a creation time counts as made at time 0 and is dropped as too old.
  const notifications = state.notifications.filter(
    ({ type, createdTimeMs = 0 }) => type !== NOTIFICATION_TYPE_CHAT_CAM && now - createdTimeMs < TIME_DAY,
  );
  return {
    ...state,
    notifications,
    notificationIds: notifications.keySeq().toSet(),
    reversedMap: addReferences(initialState.reversedMap, notifications.values()),
    // the next page starts after the removed rows, so it would leave a gap
    loadMoreToken: notifications.size < state.notifications.size ? undefined : state.loadMoreToken,
  };
}

export function notificationStateReducer(state = initialState, action: StoreAction): NotificationState {
  switch (action.type) {
    case CHANGE_NUMBER_OF_NOTIFICATION:
      // An action without a number resets the count to 0.
      return change(state, { numberOfNotifications: action.number ?? 0 });
    case ADD_NOTIFICATIONS:
      return action.notifications ? addPage(state, action.notifications, action) : state;
    case DELETE_NOTIFICATIONS:
      return action.ids?.length ? remove(state, action.ids) : state;
    case SEEN_NOTIFICATIONS:
      return markSeen(state, action.notificationIds ?? []);
    case TRIM_PERSISTED_DATA:
      return trim(state);
    default:
      return state;
  }
}

/**
 * Plain objects and arrays that JSON can hold. Every field is optional, so `fromJs` also accepts
 * an empty object.
 */
interface StoredNotifications {
  notifications?: Record<string, Notification>;
  notificationIds?: string[];
  loadMoreToken?: PagingToken;
  numberOfNotifications?: number;
}

export function toJs(state: NotificationState): StoredNotifications {
  const { notifications, notificationIds, loadMoreToken, numberOfNotifications } = state;
  return {
    notifications: notifications.toObject(),
    notificationIds: notificationIds.toArray(),
    loadMoreToken,
    numberOfNotifications,
  };
}

/** `reversedMap` isn't stored; the clean-up at the start of the app creates it again. */
export function fromJs({ notifications, notificationIds, ...stored }: StoredNotifications): NotificationState {
  // Stored values override the initial ones, and the two collections are then rebuilt from their
  // plain forms.
  return {
    ...initialState,
    ...stored,
    notifications: restoreRecords(notifications),
    notificationIds: Set(keepIds(notificationIds)),
  };
}
