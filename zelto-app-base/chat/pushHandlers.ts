/*
 * Turns the text fields of a push into changes of the chat state, requests for what the push only
 * hints at, and a sound, vibration or banner. Handlers take the push data and return thunks, so
 * they can dispatch one another. A chat push is either a system event, which changes the
 * conversation and may add a line to the chat, or a message. For a message the order matters: the
 * user's own pending message gets its final id first, then the stored copy is looked up, then the
 * message is stored, and the unread count and the announcement come last.
 */
import { delay } from 'es-toolkit';
import { getMessageLists, hasMessageList } from 'common-components/chat/list/messageLists';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { logEvent } from 'platform/events';
import { vibrate } from 'platform/haptics';
import { showTopNotification } from 'zelto-app-base/banner/operations';
import { liveStreams } from 'zelto-app-base/live/feature';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { EVENT_LOG_OPEN_BY_CHAT } from 'zelto-app-base/model/analytics';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ConversationType, ReactionType } from 'zelto-app-base/model/domain';
import { STATUS_ACTIVE, TIME_SEC } from 'zelto-app-base/model/domain';
import * as words from 'zelto-app-base/model/messages';
import { isValidConversation } from 'zelto-app-base/model/names';
import { NOTIFICATION_ACTION_CHAT, type NotificationData, readJson } from 'zelto-app-base/model/notifications';
import type { Attachment, ChatMessageWire } from 'zelto-app-base/model/records';
import { CHAT_DETAIL_PAGE, CHAT_PAGE, CHAT_THREAD_PAGE, MESSAGE_INFO_PAGE } from 'zelto-app-base/model/screenNames';
import { getCurrentScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { presentFirst } from 'zelto-app-base/navigation/presentation';
import { throttleOperation } from 'zelto-app-base/push/throttleOperation';
import { hasReadSince } from 'zelto-app-base/service-client/askAgain';
import { keepReadable } from 'zelto-app-base/service-client/records';
import { selectUserId } from 'zelto-app-base/session/selectors';
import { canNotify } from 'zelto-app-base/shell/rootScreens';
import type { ThunkAction } from 'zelto-app-base/store/types';
import * as actions from './actions';
import { isRooms } from './conversations/model/predicates';
import { getConversationInfos } from './conversations/infos';
import { getConversationList, getMessageInfo, onNotifyConversationDeleted } from './conversations/operations';
import { getConversationManagers, getConversationPermissions } from './conversations/permissions';
import { getConversationAttachments } from './conversations/pins';
import { addPermissionRequestMessage } from './conversations/requests/operations';
import { selectConversations } from './conversations/selectors';
import { getChatTopicInfos } from './conversations/topics';
import { showActivity, showTyping } from './memberSigns';
import { isShared } from './messages/model/status';
import { catchUpOnMessages, isLoadingMessages } from './messages/paging';
import { selectMessages, selectMessageThreads } from './messages/selectors';
import { openChat } from './openers';
import { onNotifyReactMessage } from './sending/changes';
import { settleArrived } from './sending/delivery';

type Handler = (data: NotificationData) => ThunkAction<void>;

/**
 * Push values arrive as text. "12" gives 12 and "0" gives 0, while a missing, empty or non-numeric
 * value gives undefined, so that callers can tell "not sent" from a real zero.
 */
function readCount(text: string | undefined): number | undefined {
  const count = Number.parseInt(text ?? '', 10);
  return Number.isNaN(count) ? undefined : count;
}

/**
 * Gives an array or undefined: JSON that holds something other than a list is dropped here, so
 * later code doesn't have to check the shape.
 */
function readAttachments({ attachments }: NotificationData): Attachment[] | undefined {
  const read = keepReadable(readJson<Attachment[]>(attachments));
  return Array.isArray(read) ? read : undefined;
}

/** The data of a conversation event. */
interface EventDetails extends Record<string, unknown> {
  /**
   * Stands in for removedMember when an event of leaving or removal doesn't name one.
   */
  owner?: string;
  removedMember?: string;
  topicId?: string;
}

/**
 * Handles both ways of losing a member. If it is the user, the whole conversation goes; anyone
 * else is taken out of the member list, but only while still listed there, so that a push which
 * repeats a known removal changes nothing.
 */
function removeMember(conversationId: string, memberId: string | undefined): ThunkAction<void> {
  return (dispatch, getState) => {
    if (!memberId) return;
    // the response may have removed the member already and updated the count
    const isMember = selectConversations(getState())?.get(conversationId)?.members.has(memberId);
    // Checked before isMember, because the user's own removal has to work even if the conversation
    // or its members aren't in the store.
    if (memberId === selectUserId(getState())) dispatch(onNotifyConversationDeleted(conversationId));
    else if (isMember) dispatch(actions.removeMembers({ id: conversationId, memberIds: [memberId] }));
  };
}

/** Updates what the event has changed. */
function followEvent(event: string | undefined, conversationId: string, details: EventDetails): ThunkAction<void> {
  return (dispatch) => {
    const { owner, removedMember, topicId } = details;
    // The topic actions take a list, so an event without a topicId hands them an empty one.
    const topicIds = topicId ? [topicId] : [];
    switch (event) {
      case words.MESSAGE_SYSTEM_DELETED_CONVERSATION:
        dispatch(onNotifyConversationDeleted(conversationId));
        break;
      case words.MESSAGE_SYSTEM_CREATED_TOPIC:
      case words.MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE:
      case words.MESSAGE_SYSTEM_CHANGE_TOPIC_COLOR:
        void dispatch(getChatTopicInfos({ conversationId, topicIds }));
        break;
      case words.MESSAGE_SYSTEM_DELETED_TOPIC:
        dispatch(actions.deleteTopics({ conversationId, topicIds }));
        break;
      case words.MESSAGE_SYSTEM_REMOVE_MEMBER:
      case words.MESSAGE_SYSTEM_MEMBER_QUIT:
        // A removal names the member in removedMember. Without that field, the owner of the event
        // is taken as the one who has left.
        dispatch(removeMember(conversationId, removedMember ?? owner));
        break;
      case words.MESSAGE_SYSTEM_ADD_MEMBER:
      case words.MESSAGE_SYSTEM_PROMOTE_ADMIN:
      case words.MESSAGE_SYSTEM_DEMOTE_ADMIN:
        void dispatch(getConversationInfos({ ids: [conversationId] }));
        break;
    }
  };
}

/**
 * Applies the event to the state first and then adds it to the chat as a system message. The text
 * field holds the name of the event, which followEvent switches on.
 */
const handleEvent: Handler = (data) => (dispatch) => {
  const { id = '', conversationId = '', roomType, text, code, createdTime } = data;
  const details = keepReadable(readJson<EventDetails>(data.data));
  // Unreadable details become an empty object here, so events that need only the conversation id,
  // such as its deletion, still take effect.
  dispatch(followEvent(text, conversationId, details ?? {}));
  // The state has been updated by now; only the visible system line is left out when there is no
  // code or no readable details.
  if (!code || !details) return;
  dispatch(
    actions.appendMessage({
      id,
      conversationId,
      conversationType: roomType as ConversationType,
      topicId: details.topicId,
      type: words.MESSAGE_TYPE_SYSTEM,
      text,
      data: details,
      code,
      createdTime,
    }),
  );
};

/** Pauses before the list is loaded again after a failure, in ms. */
const PAUSES = [3 * TIME_SEC, 10 * TIME_SEC];

/** Nothing else would load what a push has announced. */
const insistOnList: ThunkAction<Promise<void>> = async (dispatch) => {
  // Makes up to three requests: one at once, one about 3 s after the first has failed, and one
  // about 10 s after the second has failed. The first success ends the loop.
  for (const pause of PAUSES) {
    if (await dispatch(getConversationList())) return;
    await delay(pause);
  }
  // The last try. Its result is ignored, so after a third failure the list stays as it is until
  // something else asks for it.
  await dispatch(getConversationList());
};

/**
 * Wrapped once for the whole module, so that several pushes for unknown conversations go through
 * the same throttle instead of each getting its own.
 */
const loadList = throttleOperation(insistOnList);

/** Loads what the user may have missed. */
const catchUp = throttleOperation((dispatch, getState) => {
  // Uses the unthrottled version, since catchUp is throttled itself. The loads below start without
  // waiting for the list and its pauses.
  void dispatch(insistOnList);
  for (const list of getMessageLists()) void dispatch(catchUpOnMessages(list));
  // Streams are asked for only if the store knows at least one.
  if (!selectChatCamStreamMap(getState()).isEmpty()) void dispatch(liveStreams('catchUpOnStreams')());
});

/** Loads a conversation that this device doesn't know yet. */
const loadConversation: Handler =
  ({ conversationId = '', roomType }) =>
  (dispatch, getState) => {
    // Does nothing without an id, or when the store already holds a valid entry. An incomplete
    // entry counts as unknown and is loaded again.
    if (!conversationId || isValidConversation(selectConversations(getState())?.get(conversationId))) return;
    if (isRooms(roomType)) {
      // Stores the id and type at once, so that code which looks up the conversation type finds it
      // before the infos have arrived.
      dispatch(actions.updateConversations([{ id: conversationId, conversationType: roomType as ConversationType }]));
      void dispatch(getConversationInfos({ ids: [conversationId] }));
    } else {
      // Conversations that aren't rooms come with the whole list, so one load serves several
      // unknown ones.
      dispatch(loadList);
    }
  };

/**
 * Typed as unknown so that includes accepts a componentName of whatever type the screen props
 * give.
 */
const CHAT_SCREENS: readonly unknown[] = [CHAT_PAGE, CHAT_THREAD_PAGE, CHAT_DETAIL_PAGE, MESSAGE_INFO_PAGE];

/** Whether the user is looking at this conversation, and not at another topic of it. */
function isShowingChat(conversationId?: string, topicId?: string): boolean {
  // A screen without a topicId matches messages of any topic in its conversation. A screen opened
  // for topic A doesn't match a message for topic B, which therefore gets the full announcement.
  const screen = getCurrentScreenProps();
  const isSamePlace = screen.conversationId === conversationId && (!screen.topicId || screen.topicId === topicId);
  return CHAT_SCREENS.includes(screen.componentName) && isSamePlace;
}

/** Vibration pattern: pauses and pulses, in ms. */
const KNOCK = DeviceInfo.isIos ? [0, 300, 300] : [0, 500, 300, 500, 300, 500];
const PULSE = 500;
const BANNER_SECONDS = 5;

/**
 * Tells the user about a message in one of two strengths. If its chat is on the screen, a pulse
 * and a light sound are enough. Otherwise there is a louder sound and a banner, and a message that
 * mentions the user gets its own vibration pattern and sound.
 */
const announce: Handler = (data) => (dispatch) => {
  const { id, ownerId, ownerName, text, conversationId, topicId } = data;
  const isKnock = data.mentioned === 'true';
  if (isShowingChat(conversationId, topicId)) {
    vibrate(PULSE);
    SoundPlayer.playChatLight();
    return;
  }
  vibrate(isKnock ? KNOCK : PULSE);
  if (isKnock) SoundPlayer.playChatKnock();
  else SoundPlayer.playChatHard();
  const attachments = readAttachments(data);
  const fields = { id, ownerId, ownerName, text, conversationId, topicId, attachments };
  dispatch(showTopNotification(NOTIFICATION_ACTION_CHAT, fields, BANNER_SECONDS));
};

/** Gives the user's own message its new id, in case the answer to sending it was lost or is late. */
const settleOwn: Handler =
  ({ id, cid }) =>
  (dispatch) => {
    // Both ids are needed: cid finds the message as it was sent, id is what it is called from now
    // on. Pushes for other messages lack the pair and pass through.
    if (id && cid) dispatch(settleArrived([{ id, cid }]));
  };

/**
 * Builds a stored message from a push. The keys are set even when the push lacks a field, so
 * spreading the result over another message overwrites those fields with undefined; handleMessage
 * sets repliedThreadId again for that reason.
 */
function toMessage(data: NotificationData): ChatMessageWire {
  const { id = '', ownerId, ownerName, conversationId, topicId, repliedThreadId, targetMessageId } = data;
  return {
    id,
    type: words.MESSAGE_TYPE_USER,
    ownerId,
    ownerName,
    conversationId,
    topicId,
    repliedThreadId,
    targetMessageId,
    text: data.text,
    attachments: readAttachments(data),
    status: words.MESSAGE_STATUS_DELIVERED,
    createdTime: data.createdTime,
  };
}

/**
 * A missing or unreadable count is taken as 0, which clears the unread mark. Callers whose push
 * may lack the count have to check first, as handleMessage does.
 */
export const handleConversationSyncPush: Handler =
  ({ conversationId = '', unseenCount }) =>
  (dispatch) => {
    dispatch(actions.changeUnseenCount({ conversationId, unseenCount: readCount(unseenCount) ?? 0 }));
  };

/**
 * While the conversation is open, follows its reply threads, so that new replies appear at the end. The next load sorts
 * them there too.
 */
const followReplies =
  ({ repliedThreadId, createdTime }: ChatMessageWire): ThunkAction<void> =>
  (dispatch, getState) => {
    // A thread that is already followed keeps its first start time; a later reply must not move it
    // forward.
    if (!repliedThreadId || selectMessageThreads(getState()).get(repliedThreadId)?.following) return;
    const startFollowTime = toMsFromIso8601(createdTime) ?? undefined;
    dispatch(actions.changeChatThreadFollowing({ threadId: repliedThreadId, startFollowTime }));
  };

/**
 * Stores a pushed message where it belongs, then updates the unread count and announces it. The
 * dispatches run in sequence, and each lookup in the store sees the result of those before it.
 */
const handleMessage: Handler = (data) => (dispatch, getState) => {
  const { id = '', ownerId, conversationId, topicId } = data;
  // The stored type wins over the one in the push, which is used only for a conversation that the
  // store doesn't know.
  const isRoom = isRooms(selectConversations(getState())?.get(conversationId ?? '')?.conversationType ?? data.roomType);
  dispatch(loadConversation(data));
  // Must come before the lookup below. Otherwise the user's own message might still be stored
  // under its old id and not be found.
  dispatch(settleOwn(data));
  const stored = selectMessages(getState()).get(id);
  // a message that was turned into a reply stays one and leaves its old lists
  const repliedThreadId = data.repliedThreadId ?? stored?.repliedThreadId;
  // Set only when the thread has changed: a stored message without a thread that now arrives with
  // thread "t1" is moved, while a push without a thread for a message stored in "t1" leaves it
  // there.
  const moved = stored && stored.repliedThreadId !== repliedThreadId ? stored : undefined;
  // Takes the message out of the lists it was in; the append below then files it under its new
  // thread.
  if (moved) dispatch(actions.deleteMessages([id]));
  // The order of the spreads matters. Fields that a push never carries survive from the moved
  // copy, the push overwrites the rest, and repliedThreadId comes after it because the push may
  // have left it undefined.
  const message = { ...moved, ...toMessage(data), repliedThreadId, revokedBy: null };
  // A list that is still loading counts too, so that a message arriving in the middle of the load
  // isn't lost to it.
  const isListed = (threadId: string | null | undefined) => hasMessageList(threadId) || isLoadingMessages(getState(), threadId);
  if ([repliedThreadId, topicId, conversationId].some(isListed)) {
    dispatch(followReplies(message));
    dispatch(actions.appendMessage(message));
  } else if (!isRooms(data.roomType)) {
    // No list shows the message, so it isn't appended to one. For rooms even this is skipped, and
    // nothing of the message is stored.
    dispatch(actions.updateMessages([message]));
  }

  // Without this check, a push that has no count would reset the unread number to 0.
  if (readCount(data.unseenCount) !== undefined) dispatch(handleConversationSyncPush(data));
  const isOwn = ownerId === selectUserId(getState());
  // Rooms, muted conversations and the user's own messages from another device stay silent.
  if (canNotify() && data.muted !== 'true' && !isRoom && !isOwn) dispatch(announce(data));
};

export const handleChatMessagePush: Handler = (data) =>
  data.type === words.MESSAGE_TYPE_SYSTEM ? handleEvent(data) : handleMessage(data);

/** Runs when the user taps a message notification. Stores the message first, so that it shows at once. */
export const openTappedMessage: Handler = (data) => (dispatch) => {
  // Runs before the chat opens, so the message is in the store when the screen first draws.
  const { conversationId, topicId, roomType } = data;
  dispatch(actions.appendMessage(toMessage(data)));
  const request = { conversationId, conversationType: roomType as ConversationType | undefined, topicId };
  void presentFirst(() => dispatch(openChat(request)));
  logEvent(EVENT_LOG_OPEN_BY_CHAT);
};

/** Someone who has seen a message has seen all earlier ones, but the service reports only the newest. */
const countEarlierSeen =
  (id: string): ThunkAction<void> =>
  (dispatch, getState) => {
    // Copies the seen count of the given message to the user's earlier ones in the same
    // conversation, but never lowers one. If the newest now has 2, an earlier one with 0 or 1
    // becomes 2, and one with 3 stays.
    const messages = selectMessages(getState());
    const { ownerId, conversationId, createdTimeMs = 0, memberSeenCount = 0 } = messages.get(id) ?? {};
    // Also ends here for an unknown message, which has no owner.
    if (!ownerId || ownerId !== selectUserId(getState())) return;
    const earlier = messages.filter(
      (each) =>
        each.conversationId === conversationId &&
        each.ownerId === ownerId &&
        isShared(each.status) &&
        (each.createdTimeMs ?? 0) < createdTimeMs &&
        (each.memberSeenCount ?? 0) < memberSeenCount,
    );
    dispatch(actions.updateMessages([...earlier.keys()].map((earlierId) => ({ id: earlierId, memberSeenCount }))));
  };

/** Someone has seen or deleted a message. */
export const handleMessageStatusPush: Handler = (data) => (dispatch, getState) => {
  const { id = '', ownerId, conversationId } = data;
  const status = data.status as words.MessageStatus | undefined;
  // Room pushes matter only when a message is revoked; seen reports and other statuses are dropped
  // before they touch the store.
  if (isRooms(data.roomType) && status !== words.MESSAGE_STATUS_REVOKE) return;
  if (status === words.MESSAGE_STATUS_DELIVERED) return;
  // As in handleMessage, the own message needs its final id before it is looked up.
  dispatch(settleOwn(data));
  // Takes ageInMs out, so that it isn't stored with the message. If the JSON can't be read, the id
  // alone remains and the status can still be applied.
  const { ageInMs: _, ...fields } = keepReadable(readJson<ChatMessageWire & { ageInMs?: number }>(data.message)) ?? { id };
  // Values sent directly in the push win over those inside the message JSON. The counts fall back
  // to the JSON when the push has none.
  const message: ChatMessageWire = {
    ...fields,
    memberSeenCount: readCount(data.memberSeenCount) ?? fields.memberSeenCount,
    totalPendingMemberSeen: readCount(data.totalPendingMemberSeen) ?? fields.totalPendingMemberSeen,
    id,
    conversationId,
    status,
  };
  const stored = selectMessages(getState()).get(id);
  if (status === words.MESSAGE_STATUS_SENT) {
    // A message known under this id is updated; otherwise this push is the first to bring it and
    // it joins the lists.
    dispatch(stored ? actions.updateMessages([message]) : actions.appendMessage(message));
    return;
  }
  // "seen" by another member doesn't mean that the user has seen it
  const userId = selectUserId(getState());
  // True only if neither the sender of the status nor the author of the message is the user. If
  // Minh sees Lan's message on Lan's device, it becomes "seen". If Minh sees a third member's
  // message there, the status is left undefined, and only the counts change.
  const isOthers = ownerId !== userId && (stored?.ownerId ?? fields.ownerId) !== userId;
  const isSeenByOther = status === words.MESSAGE_STATUS_SEEN && isOthers;
  dispatch(actions.updateMessages([{ ...message, cid: data.cid, status: isSeenByOther ? undefined : status }]));
  if (status !== words.MESSAGE_STATUS_SEEN) return;
  // Has to follow the update above, because it reads the new seen count of this message from the
  // store.
  dispatch(countEarlierSeen(id));
  // Whoever has just seen a message must be present, so they are shown as active.
  dispatch(showActivity({ ownerId, conversationId, status: STATUS_ACTIVE }));
};

export const handleTypingPush: Handler = (data) => showTyping(data);
export const handleConversationStatusPush: Handler = (data) => showActivity(data);

export const handleMessageReactionPush: Handler =
  ({ id, ownerId, status, sentTime }) =>
  (dispatch, getState) => {
    if (!id) return;
    dispatch(onNotifyReactMessage({ id, userId: ownerId, reaction: status as ReactionType | undefined }));
    const { conversationId } = selectMessages(getState()).get(id) ?? {};
    // in busy rooms, this would cost too many requests
    const isRoom = isRooms(selectConversations(getState())?.get(conversationId ?? '')?.conversationType);
    // A message that isn't stored has no known conversation and is treated as not being in a room.
    // A missing or unreadable time counts as 0.
    if (!isRoom && hasReadSince(toMsFromIso8601(sentTime) ?? 0)) void dispatch(getMessageInfo(id));
  };

/** The service asks the app to reload something. */
export const handleSyncRequestPush: Handler =
  ({ type, roomId: conversationId }) =>
  (dispatch) => {
    // this push also arrives after a time in which pushes were lost
    if (type === 'conversations') dispatch(catchUp);
    // The catch-up above needs no room, so it is handled before this check; the reloads below are
    // for one room.
    if (!conversationId) return;
    if (type === 'room-manager') void dispatch(getConversationManagers({ conversationId }));
    if (type === 'room-permission') void dispatch(getConversationPermissions({ conversationId }));
    if (type === 'room-attachment') void dispatch(getConversationAttachments({ conversationId }));
  };

/** A member asks the managers of a room for permissions. */
export const handlePermissionRequestPush: Handler = (data) => (dispatch) => {
  const { roomId, userId, requestId } = data;
  if (!roomId) return;
  const noPermissionRequests = readCount(data.noPermissionRequests);
  // Updates the number of open requests even when the push doesn't say who asked; the message in
  // the chat needs both the user and the request id.
  dispatch(actions.updateConversations([{ id: roomId, noPermissionRequests }]));
  if (userId && requestId) dispatch(addPermissionRequestMessage({ conversationId: roomId, userId, requestId }));
};
