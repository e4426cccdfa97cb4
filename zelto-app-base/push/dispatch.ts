/*
 * Routes each incoming push to the handler for its action. handlePushData first reports through
 * noteChange which records or answers the push has made outdated, as listed by changedBy, and then
 * looks for a handler in two maps. Handlers in newsHandlers run whatever the age of the push,
 * while those in statusHandlers run only if isFresh accepts its time. The maps hold functions that
 * return a thunk, so a handler takes effect only when that thunk is dispatched. An action found in
 * neither map still has its changes reported, but nothing else happens.
 */
import { currentTime } from 'platform/clock';
import { handleHotFeed } from 'zelto-app-base/banner/pushHandlers';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import {
  NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION,
  NOTIFICATION_ACTION_CHAT,
  NOTIFICATION_ACTION_CHAT_MSG_REACTION,
  NOTIFICATION_ACTION_CHAT_MSG_STATUS,
  NOTIFICATION_ACTION_CHAT_TYPING,
  NOTIFICATION_ACTION_CONVERSATION_STATUS,
  NOTIFICATION_ACTION_CONVERSATION_SYNC,
  NOTIFICATION_ACTION_HOT_FEED,
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_ACTION_ONLINE_STATUS,
  NOTIFICATION_ACTION_PERMISSION_CHANGED,
  NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND,
  NOTIFICATION_ACTION_ROOM_MEMBER_QUIT,
  NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT,
  NOTIFICATION_ACTION_STREAM_PUBLISH,
  NOTIFICATION_ACTION_STREAM_REQUEST,
  NOTIFICATION_ACTION_STREAM_RESPOND_APPROVE,
  NOTIFICATION_ACTION_STREAM_SUBCRIBE,
  NOTIFICATION_ACTION_STREAM_UNPUBLISH,
  NOTIFICATION_ACTION_STREAM_UNSUBCRIBE,
  NOTIFICATION_ACTION_STREAM_UPDATE_META_DATA,
  NOTIFICATION_ACTION_SYNC_REQUEST,
  type NotificationData,
} from 'zelto-app-base/model/notifications';
import { handleActivity } from 'zelto-app-base/notifications/pushHandlers';
import { handleOnlineStatusPush } from 'zelto-app-base/people/pushHandlers';
import { handleRoomMemberChange } from 'zelto-app-base/rooms/pushHandlers';
import { noteChange } from 'zelto-app-base/service-client/askAgain';
import { paths } from 'zelto-app-base/service-client/paths';
import { handlePermissionChange } from 'zelto-app-base/session/pushHandlers';
import { feature } from 'zelto-app-base/shell/features';
import type { ThunkAction } from 'zelto-app-base/store/types';

/**
 * Calling a handler only builds the thunk; nothing changes until handlePushData dispatches it.
 */
type PushHandler = (data: NotificationData) => ThunkAction;

/**
 * The chat and live handlers are named by string and their modules imported through a function,
 * unlike the handlers imported at the top. A renamed export there must be renamed in the maps
 * below too.
 */
const chat = feature(() => import('zelto-app-base/chat/pushHandlers'));
const live = feature(() => import('zelto-app-base/live/pushHandlers'));

/** Handlers that run even for old pushes, by action. */
const newsHandlers = new Map<string | undefined, PushHandler>([
  [NOTIFICATION_ACTION_NOTIFY, handleActivity],
  [NOTIFICATION_ACTION_CHAT, chat('handleChatMessagePush')],
  [NOTIFICATION_ACTION_CHAT_MSG_STATUS, chat('handleMessageStatusPush')],
  [NOTIFICATION_ACTION_CHAT_MSG_REACTION, chat('handleMessageReactionPush')],
  [NOTIFICATION_ACTION_CONVERSATION_STATUS, chat('handleConversationStatusPush')],
]);

/** Handlers that run only for fresh pushes, by action, because these describe a state that changes quickly. */
const statusHandlers = new Map<string | undefined, PushHandler>([
  [NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION, chat('handlePermissionRequestPush')],
  [NOTIFICATION_ACTION_CHAT_TYPING, chat('handleTypingPush')],
  [NOTIFICATION_ACTION_CONVERSATION_SYNC, chat('handleConversationSyncPush')],
  [NOTIFICATION_ACTION_HOT_FEED, handleHotFeed],
  [NOTIFICATION_ACTION_ONLINE_STATUS, handleOnlineStatusPush],
  [NOTIFICATION_ACTION_PERMISSION_CHANGED, handlePermissionChange],
  [NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND, handleRoomMemberChange],
  [NOTIFICATION_ACTION_ROOM_MEMBER_QUIT, handleRoomMemberChange],
  [NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT, live('handlePinRequest')],
  [NOTIFICATION_ACTION_STREAM_PUBLISH, live('handleStreamPublish')],
  [NOTIFICATION_ACTION_STREAM_REQUEST, live('handleViewRequest')],
  [NOTIFICATION_ACTION_STREAM_RESPOND_APPROVE, live('handleViewApproval')],
  [NOTIFICATION_ACTION_STREAM_SUBCRIBE, live('handleSubscriberChange')],
  [NOTIFICATION_ACTION_STREAM_UNPUBLISH, live('handleStreamUnpublish')],
  [NOTIFICATION_ACTION_STREAM_UNSUBCRIBE, live('handleSubscriberChange')],
  [NOTIFICATION_ACTION_STREAM_UPDATE_META_DATA, live('handleStreamMetaData')],
  [NOTIFICATION_ACTION_SYNC_REQUEST, chat('handleSyncRequestPush')],
]);

/**
 * In ms, like the difference it is compared with.
 */
const FRESH_TIME = 3 * TIME_MIN;

/** A push without a time counts as fresh. */
function isFresh({ sentTime }: NotificationData): boolean {
  // A missing time becomes 0, which the check below treats as no time at all.
  const sentTimeMs = toMsFromIso8601(sentTime) ?? 0;
  // Written as a negation so that an unreadable time also counts as fresh: any comparison with NaN
  // is false. A push aged exactly FRESH_TIME is late, one aged a millisecond less is fresh. A time
  // in the future gives a negative age and is fresh as well, so a phone whose clock is behind
  // loses nothing.
  return !(sentTimeMs > 0 && currentTime() - sentTimeMs >= FRESH_TIME);
}

/** What a push tells about: records by their ids, or answers without ids by their path. */
function changedBy({ action, type, id, conversationId, roomId, roomType, threadId, contentId }: NotificationData) {
  switch (action) {
    case NOTIFICATION_ACTION_CHAT:
      // Tested before the room type, so a system message reports its conversation even in a room,
      // where other messages report nothing.
      if (type === MESSAGE_TYPE_SYSTEM) return [conversationId];
      // in busy rooms, messages arrive faster than answers
      return isRooms(roomType) ? [] : [id, paths.getConversationList, paths.getConversationInfos];
    case NOTIFICATION_ACTION_CHAT_MSG_STATUS:
    case NOTIFICATION_ACTION_CONVERSATION_SYNC:
      return [id, paths.getConversationList, paths.getConversationInfos];
    case NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND:
    case NOTIFICATION_ACTION_ROOM_MEMBER_QUIT:
      return [paths.getRoomMembers, paths.loadRooms];
    case NOTIFICATION_ACTION_NOTIFY:
      // A reply can outdate the post and the comment it belongs to, so a push with threadId 'p'
      // and contentId 'c' reports both besides its own id.
      return [id, threadId, contentId, paths.getNumberNotifications];
    default:
      // Also reached by actions without a handler. Ids that the push lacks stay in the list as
      // undefined.
      return [id, conversationId, roomId];
  }
}

/** Runs the handler for a push. Unknown actions are ignored. */
export function handlePushData(data: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    // Comes before the handler, so requests made by the handler start after the change has been
    // noted. Late pushes are noted too, although their status handler is skipped.
    noteChange(changedBy(data));
    // An action in newsHandlers never gets to the age check. Adding it to both maps would leave
    // its status handler unused.
    const handler = newsHandlers.get(data.action) ?? (isFresh(data) ? statusHandlers.get(data.action) : undefined);
    if (handler) dispatch(handler(data));
  };
}
