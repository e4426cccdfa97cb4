/*
 * Loads people from the service into the contact state of the store, and changes how the user is
 * related to them. Every operation runs through inSession or inAccount, which hand it the token
 * and helpers for answers that may arrive late or fail. Lists are loaded page by page, with their
 * tokens in the store, while single profiles are collected in a batch that is shared by the whole
 * module. Most changes are shown first and corrected after a failure; blocking waits for the
 * service instead.
 */
import { omit } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { whenIdle } from 'platform/idle';
import { informIfFailed } from 'zelto-app-base/alerts/alerts';
import { chat } from 'zelto-app-base/chat/feature';
import { deleteComments } from 'zelto-app-base/comments/state';
import { withdrawFromLists } from 'zelto-app-base/feed/withdrawing';
import { liveStreams } from 'zelto-app-base/live/feature';
import { TIME_MIN, TIME_SEC, USER_AUDIT_LOW } from 'zelto-app-base/model/domain';
import { isIdentified } from 'zelto-app-base/model/identified';
import { isValidContact } from 'zelto-app-base/model/names';
import { createPageAdder } from 'zelto-app-base/model/paging';
import type { CommentInfo, PagingToken, PostInfo } from 'zelto-app-base/model/records';
import type { Answer } from 'zelto-app-base/service-client/askAgain';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import * as people from 'zelto-app-base/service-client/people';
import { type AccessToken, ApiError } from 'zelto-app-base/service-client/request';
import { inAccount, inSession } from 'zelto-app-base/session/inSession';
import { selectPerson } from 'zelto-app-base/session/selectors';
import { updateProfile } from 'zelto-app-base/session/state';
import type { Operation } from 'zelto-app-base/store/types';
import {
  type Contact,
  type ContactAction,
  type ContactState,
  type Profile,
  removeFriendSuggestions as dropFriendSuggestions,
  type SyncContactEntry,
  updateAroundFriends,
  updateContacts,
  updateExploredFriends,
  updateFriendSuggestions,
  updateMatchedFriends,
} from './state';

/** Parameters of a service call, without the access token. */
type Request<Call extends (...values: never[]) => unknown> = Parameters<Call>[1];

interface Ids {
  ids: string[];
}

/**
 * Turns a failure into undefined where the operation goes on without the answer.
 */
const nothing = () => undefined;

/** Returns the profile with the changes, or why they failed. */
export function updateAccountInfo(changes: Request<typeof people.updateAccountInfo>): Operation<people.AccountInfo | ApiError> {
  return inSession(async ({ token, dispatch, getState, receive }) => {
    // Remembered now and compared again when the change gets its turn in the queue.
    const person = selectPerson(getState());
    let answer: people.AccountInfo | ApiError | undefined;
    const send = async () => {
      // another user may have signed in while the change was waiting
      if (selectPerson(getState()) !== person) return;
      // A failure becomes a value, so that it can be returned to the caller like an answer.
      answer = await people.updateAccountInfo(token, changes).catch((failure: ApiError) => failure);
    };
    // If the user has changed, `send` leaves `answer` unset, and the operation returns undefined:
    // neither a profile nor a failure.
    answer = await receive(inTurn('account', send).then(() => answer));
    if (!answer || answer instanceof ApiError) return answer;
    // Checked before the store is touched, so a reply without an id can't overwrite the profile.
    if (!isIdentified(answer)) return new ApiError({ message: 'The reply names no account' });
    dispatch(updateProfile(answer));
    return answer;
  });
}

/** Tells the service whether the user is active. */
export function keepActive(presence: Request<typeof people.keepActive>): Operation<unknown> {
  return inAccount(({ token }) => people.keepActive(token, presence));
}

/** Uploads the phone book, so that the service can find friends in it, and loads them. */
export function syncContacts(entries: SyncContactEntry[]): Operation {
  return inSession(async ({ token, dispatch }) => {
    // Awaited, because the service can match only entries it already has. A failed upload is
    // ignored, as the friends known so far are still worth loading.
    await people.syncContacts(token, entries).catch(nothing);
    await dispatch(getFriends());
  });
}

export function getFriends(): Operation {
  return inSession(async ({ token, dispatch, load }) => {
    await load(people.getFriends(token, { size: 100 }), (page) => {
      const friends = page?.profiles?.map((friend) => ({ ...friend, isFriend: true }));
      // `true` makes this list replace the former friends. An empty list does so too, but without
      // a list, as after a failure, they stay.
      if (friends) dispatch(updateContacts(friends, true));
    });
  });
}

/**
 * A batch is sent once no new id has come for QUIET_TIME, and at the latest LONGEST_WAIT after its
 * first id.
 */
const QUIET_TIME = 2 * TIME_SEC;
const LONGEST_WAIT = 10 * TIME_SEC;

/**
 * The profiles to load with the next request. Each row of a list requests its own user, so the requests are combined.
 */
const awaitedIds = new Set<string>();
/**
 * Undefined while no batch is waiting; getUserProfiles relies on that to recognise the first id of
 * a batch.
 */
let fetchTimer: ReturnType<typeof setTimeout> | undefined;
let fetchDeadline = 0;

/**
 * Loads these profiles at once, without the batch. Changes also pass it to `change`, to learn what
 * the service holds when their own request has failed. Gives true when the profiles have been
 * loaded.
 */
const fetchProfiles = (ids: string[]): Operation<boolean> =>
  inSession(async ({ token, dispatch, load }) => {
    await load(people.getUserProfile(token, { ids }), (profiles = []) => {
      dispatch(updateContacts(profiles.map(({ id, payload }) => ({ id, ...payload }))));
    });
    return true;
  });

/**
 * A contact without a valid name is never fresh, and one without an update time counts as
 * infinitely old in practice. After four minutes a profile with a low audit level is outdated,
 * since it lasts three, while another has six minutes left.
 */
function isFresh(contact: Contact | undefined, now: number): boolean {
  if (!isValidContact(contact)) return false;
  const lifetime = contact.auditLevel === USER_AUDIT_LOW ? 3 * TIME_MIN : 10 * TIME_MIN;
  return now - (contact.updateTime ?? 0) < lifetime;
}

/**
 * Loads profiles that are missing or outdated, combined with other requests of the next seconds. `refresh` loads all of
 * them.
 */
export function getUserProfiles({ ids, refresh = false }: Ids & { refresh?: boolean }): Operation {
  return inSession(async ({ getState, dispatch }) => {
    const { contacts } = getState().contactState;
    const now = currentTime();
    // The set drops repeated ids, so comparing its size shows whether anything new was added.
    const { size } = awaitedIds;
    for (const id of ids) {
      if (id && (refresh || !isFresh(contacts.get(id), now))) awaitedIds.add(id);
    }
    // Asking again for a waiting id therefore doesn't postpone the batch.
    if (awaitedIds.size === size) return;

    // Set only by the first id of a batch. Later ids restart the timer but can't move the
    // deadline: one that comes nine seconds after the first waits one second, not two.
    if (fetchTimer === undefined) fetchDeadline = now + LONGEST_WAIT;
    clearTimeout(fetchTimer);
    fetchTimer = setTimeout(
      () => {
        // Copied and cleared before the request starts, so that ids asked for during the load form
        // a batch of their own.
        const batch = [...awaitedIds];
        awaitedIds.clear();
        fetchTimer = undefined;
        void dispatch(fetchProfiles(batch));
      },
      Math.min(QUIET_TIME, fetchDeadline - now),
    );
  });
}

/**
 * The names of the state's fields that end in `NextToken`. `-?` strips the optional mark, which
 * would otherwise add undefined to the union.
 */
type ListToken = {
  [Field in keyof ContactState]-?: Field extends `${string}NextToken` ? Field : never;
}[keyof ContactState];

/** Loads the next page, or with `refreshed` the first one. `addPage` gets undefined on failure. */
function loadPage<Page>(
  listToken: ListToken,
  send: (token: AccessToken, request: Omit<people.PeopleRequest, 'id'>) => Answer<Page | undefined>,
  { size, refreshed }: { size: number; refreshed: boolean },
  addPage: (page: Page | undefined) => ContactAction,
): Operation {
  return inAccount(async ({ token, getState, update, load }) => {
    // Undefined asks for the first page, a string for the page after it, and null means that the
    // list has ended. A refresh passes over the null.
    const nextToken = refreshed ? undefined : getState().contactState[listToken];
    if (nextToken === null) return;
    // Gets the token this request was sent with and a way to read the current one, so a page can
    // be recognised as late when the list has moved on in the meantime.
    const add = createPageAdder(() => getState().contactState[listToken], nextToken);
    const keep = (page?: Page) => add(() => update(addPage(page)));
    // A failure takes the same path with no page, which lets `addPage` end the paging.
    await load(send(token, { size, nextToken }), keep).catch(() => keep());
  });
}

/** Ends the paging and keeps the loaded people. */
const noMore = { nextToken: null };

export function getFriendSuggestions(size = 10, refreshed = false): Operation {
  // A page without a token ends this list, because the missing token is turned into null.
  return loadPage('suggestionNextToken', people.getFriendSuggestions, { size, refreshed }, (page) =>
    updateFriendSuggestions(page ? { ...page, nextToken: page.nextToken || null, refreshed } : noMore),
  );
}

export function exploreFriends(size = 10, refreshed = false): Operation {
  // An empty page ends the list. A page with people but no token leaves the token undefined, so
  // the next call starts over from the first page.
  return loadPage('exploredFriendNextToken', people.exploreFriends, { size, refreshed }, (page) =>
    updateExploredFriends(page?.profiles?.length ? { ...page, refreshed } : noMore),
  );
}

export function exploreAroundFriends(size = 10, refreshed = false): Operation {
  return loadPage('aroundFriendNextToken', people.exploreAroundFriends, { size, refreshed }, (page) =>
    updateAroundFriends(page?.profiles?.length ? { ...page, refreshed } : noMore),
  );
}

export function getMatchedFriends(size = 30, refreshed = false): Operation {
  // Ends only on a failure or a null token from the service, since matches don't come as
  // `profiles` that could be checked here.
  return loadPage('matchFriendNextToken', people.getMatchedFriendList, { size, refreshed }, (page) =>
    updateMatchedFriends(page ? { ...page, refreshed } : noMore),
  );
}

export function removeFriendSuggestions(ids: string[]): Operation {
  return inSession(async ({ token, dispatch, changeAnyway }) => {
    const show = () => dispatch(dropFriendSuggestions(ids));
    // Unlike `change`, this leaves the people removed even if the service refuses.
    await changeAnyway(show, () => people.ignoreSuggestedFriend(token, { ids }), getFriendSuggestions(undefined, true));
  });
}

export function ignoreExploredFriend(id: string): Operation<unknown> {
  return inSession(({ token }) => people.skipExploredFriend(token, { id }));
}

export function requestMatchFriend(id: string): Operation<unknown> {
  return inSession(({ token }) => people.requestMatchFriend(token, { id }));
}

/**
 * With no fields, it only renews the update time, which getChatContactList makes use of.
 */
const mark = (ids: string[], fields: Profile) => updateContacts(ids.map((id) => ({ id, ...fields })));

/** Follows or unfollows a person. If the service refuses, shows the reason and undoes the change. */
export function setFollow(id: string, following = true): Operation {
  return inSession(async ({ token, dispatch, change }) => {
    const show = () => dispatch(mark([id], { following }));
    // The key contains the id, so changes to one person reach the service in the order they were
    // made, while those to different people don't wait for each other.
    const send = () => inTurn(`follow ${id}`, () => people.setFollowUser(token, id, following));
    const profile = await change(show, send, fetchProfiles([id]));
    // other relations to this person may be changing too
    if (profile) dispatch(updateContacts([omit(profile, ['blocking', 'isChatContact'])]));
  });
}

/**
 * Blocks people and removes their posts, comments and messages. Waits for the service, so that the user never believes
 * that someone is blocked who isn't.
 */
export function blockUsers(ids: string[]): Operation {
  return inAccount(async ({ token, dispatch, getState, receive }) => {
    // A successful answer becomes true, which sets it apart from a failure that the user has been
    // told about.
    const isDone = await informIfFailed(
      { receive },
      people.blockUsers(token, { ids }).then(() => true),
    );
    if (!isDone) return;
    dispatch(mark(ids, { blocking: true }));
    dispatch(dropFriendSuggestions(ids));
    // Read after the answer, so that content loaded during the wait is found too.
    const { postInfoState, commentInfoState } = getState();
    // Searches all stored posts or comments rather than one list, and passes over those without an
    // owner.
    const findTheirs = (contents: Iterable<PostInfo | CommentInfo>) =>
      [...contents].filter(({ owner }) => owner && ids.includes(owner.id)).map(({ id }) => id);
    const postIds = findTheirs(postInfoState.postInfos.values());
    const commentIds = findTheirs(commentInfoState.commentInfos.values());
    if (postIds.length) dispatch(withdrawFromLists(postIds));
    if (commentIds.length) dispatch(deleteComments(commentIds));
    // Not awaited: the block is complete without the new list of conversations.
    void dispatch(chat('getConversationList')());
  });
}

export function unblockUsers(ids: string[]): Operation {
  return inAccount(async ({ token, dispatch, change }) => {
    const show = () => dispatch(mark(ids, { blocking: false }));
    await change(show, () => people.unblockUsers(token, { ids }), fetchProfiles(ids));
    void dispatch(chat('getConversationList')());
    // Loads only profiles that are incomplete or outdated. This resolves once the ids are waiting
    // in the batch, not when the profiles have arrived.
    await dispatch(getUserProfiles({ ids }));
  });
}

export interface ListRequest {
  nextToken?: PagingToken;
  size?: number;
}

/** The people themselves are in the store. */
interface ListedPage {
  nextToken: PagingToken;
}

/**
 * Gives undefined if there is no list at all. An empty page with the token `more` gives null, and
 * so does a page with people and no token, so null is the one sign of the end.
 */
const toListed = (page: people.PeoplePage | undefined): ListedPage | undefined =>
  page?.profiles && { nextToken: (page.profiles.length && page.nextToken) || null };

/** With `refresh`, all known chat contacts count as updated now, so that their profiles aren't loaded one by one. */
export function getChatContactList({
  nextToken,
  size = 2000,
  refresh = false,
}: ListRequest & { refresh?: boolean }): Operation<ListedPage> {
  return inSession(async ({ token, dispatch, getState, update, load }) => {
    const answer = load(people.getChatContactList(token, { nextToken, size }), (found) => {
      dispatch(updateContacts((found?.profiles ?? []).map((profile) => ({ ...profile, isChatContact: true }))));
    });
    // A failure is caught here because the refresh below has to run in either case.
    const page = await answer.catch(nothing);
    if (refresh) {
      // Selected after the answer, so that someone removed from the chat contacts during the load
      // isn't included.
      const held = getState().contactState.contacts.filter(({ isChatContact }) => isChatContact);
      update(mark([...held.keys()], {}));
    }
    const getStreams = liveStreams('getChatCamList')({ scope: 'chatlist' });
    // live video scripts must not delay the first post
    if (page?.profiles?.length) whenIdle(() => void dispatch(getStreams));
    return toListed(page);
  });
}

export function getBlockedList({ nextToken, size = 30 }: ListRequest): Operation<ListedPage> {
  return inSession(async ({ token, dispatch, load }) => {
    const answer = load(people.getBlockedList(token, { nextToken, size }), (found) => {
      dispatch(updateContacts((found?.profiles ?? []).map((profile) => ({ ...profile, blocking: true }))));
    });
    // A failure isn't caught here, unlike in getChatContactList, as there is nothing left to do
    // without the page.
    return toListed(await answer);
  });
}

/** Removes people from the chat contacts, and restores those that the service keeps. */
export function removeChatContacts({ ids }: Ids): Operation {
  return inSession(async ({ token, dispatch, change }) => {
    // An empty selection would otherwise cost a request.
    if (!ids.length) return;
    const show = () => dispatch(mark(ids, { isChatContact: false }));
    // After a failure the profiles are loaded again, so people the service still lists return as
    // chat contacts.
    await change(show, () => people.removeChatContacts(token, { ids }), fetchProfiles(ids));
  });
}
