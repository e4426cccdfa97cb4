import { CONVERSATION_ACTIVE_TIMEOUT, CONVERSATION_TYPING_TIMEOUT } from 'zelto-app-base/model/appConstants';
import { STATUS_ACTIVE, STATUS_INACTIVE } from 'zelto-app-base/model/domain';
import { START_UPLOADING_ACTION, STOP_TYPING_ACTION } from 'zelto-app-base/model/messages';
import type { NotificationData } from 'zelto-app-base/model/notifications';
import type { StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { changeConversationStatus, changeTypingStatus } from './actions';
import { selectConversations } from './conversations/selectors';
import { watchUser } from './sending/delivery';

type Timers = Map<string, ReturnType<typeof setTimeout>>;

/**
 * Timers that end a member's typing or activity status if no new push arrives. One for each member and conversation.
 */
const typing: Timers = new Map();
const activity: Timers = new Map();

interface Sign {
  data: NotificationData;
  /** The new status. */
  change: StoreAction;
  /** Resets the status if no new push arrives in time. Undefined if the push itself ended it. */
  end?: StoreAction;
  timeout: number;
}

function showSign(timers: Timers, { data, change, end, timeout }: Sign): ThunkAction<void> {
  const { ownerId, conversationId = '' } = data;
  const key = `${ownerId}@${conversationId}`;
  return (dispatch, getState) => {
    // otherwise a conversation that the user has deleted would return without its messages
    const show = (sign: StoreAction) => selectConversations(getState())?.has(conversationId) && dispatch(sign);
    clearTimeout(timers.get(key));
    timers.delete(key);
    const isOtherUser = watchUser(getState);
    const finish = () => {
      timers.delete(key);
      if (end && !isOtherUser()) show(end);
    };
    if (end) timers.set(key, setTimeout(finish, timeout));
    show(change);
  };
}

/** Shows that a member has opened or left the conversation. */
export function showActivity(data: NotificationData): ThunkAction<void> {
  const { ownerId: userId, conversationId, status } = data;
  const change = (next?: string) => changeConversationStatus(conversationId, { userId, status: next });
  const end = status === STATUS_ACTIVE ? change(STATUS_INACTIVE) : undefined;
  return showSign(activity, { data, change: change(status), end, timeout: CONVERSATION_ACTIVE_TIMEOUT });
}

/** Shows that a member is typing or uploading, or has stopped. */
export function showTyping(data: NotificationData): ThunkAction<void> {
  const { ownerId: userId, conversationId, status } = data;
  const contentType = status === START_UPLOADING_ACTION ? 'media' : undefined;
  const change = changeTypingStatus(conversationId, { userId, typing: status, contentType });
  const stop = changeTypingStatus(conversationId, { userId, typing: STOP_TYPING_ACTION });
  const end = status === STOP_TYPING_ACTION ? undefined : stop;
  return showSign(typing, { data, change, end, timeout: CONVERSATION_TYPING_TIMEOUT });
}
