import type { MessagePreviewRequest } from 'common-components/chat/list/MessagePreviewTrigger';
import type { ChatTopicEditorProps } from 'common-components/chat/topics/ChatTopicEditor';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { logEvent } from 'platform/events';
import { whenIdle } from 'platform/idle';
import type { Options } from 'platform/navigation';
import { EVENT_LOG_OPEN_CHAT } from 'zelto-app-base/model/analytics';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ConversationType } from 'zelto-app-base/model/domain';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import {
  CHAT_DETAIL_PAGE,
  CHAT_PAGE,
  CHAT_THREAD_PAGE,
  CHAT_TOPIC_EDITOR_MODAL,
  CHAT_TOPIC_PICKER_MODAL,
  CONTACT_PICKER_MODAL,
  CONVERSATION_PAGE,
  MESSAGE_INFO_PAGE,
  MESSAGE_PREVIEW_MODAL,
  ROOM_LIST_PAGE,
  ROOM_WARNING_MODAL,
  SHARE_PICKER_MODAL,
  TEXT_INPUT_MODAL,
} from 'zelto-app-base/model/screenNames';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { SYSTEM_SHEET_MODAL_OPTIONS, TRANSPARENT_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { makeComponentId, pushScreen, showModalScreen } from 'zelto-app-base/navigation/presentation';
import { getTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { requestNotificationPermissionIfNeccessary } from 'zelto-app-base/permissions/operations';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { changeUnseenCount } from './actions';
import { getConversationInfos } from './conversations/infos';
import { inviteConversation } from './conversations/members';
import { isRooms } from './conversations/model/predicates';
import { getMessageInfo, setLastAccessTopicId } from './conversations/operations';
import { selectConversations, selectTopics } from './conversations/selectors';
import { refreshMessages } from './messages/paging';
import { selectMessages, selectMessageThreads } from './messages/selectors';
import type { ChatTopicPickerModalProps } from './pickers/ChatTopicPickerModal';
import type { ContactPickerModalProps } from './pickers/ContactPickerModal';
import type { SharePickerProps } from './pickers/SharePickerModal';
import type { TextInputModalProps } from './pickers/TextInputModal';

const ON_BACKGROUND: Options = { layout: { backgroundColor: APP_BACKGROUND } };

/** Where to open the chat. The screen receives it too. */
interface ChatPlace {
  conversationId?: string;
  /** Show only this topic. */
  topicId?: string;
  /** Show only the replies to this message. */
  repliedThreadId?: string;
  source?: ChatMessageSource;
}

interface ChatRequest extends ChatPlace {
  conversationType?: ConversationType;
  /** People to chat with, instead of a conversation id. */
  userIds?: readonly string[];
  /** The message to scroll to. */
  targetMessageId?: string;
  /** Name of the analytics event; null logs nothing. */
  eventLog?: string | null;
  /** The screen that opens the chat. The chat still opens on the tab for its type. */
  componentId?: string;
}

/** Selects the tab for this type of conversation and returns the name of its root screen. */
function showTabOf(conversationType?: string): ThunkAction<string> {
  return (dispatch) => {
    const root = isRooms(conversationType) ? ROOM_LIST_PAGE : CONVERSATION_PAGE;
    dispatch(changeTab(getTabIndex(root)));
    return root;
  };
}

/** Opens the conversation with the given people. Creates it if there is none. */
function openChatWith(userIds: readonly string[], request: ChatRequest, onOpened?: () => void): Operation {
  return async (dispatch) => {
    const conversation = await dispatch(inviteConversation(null, [...userIds]));
    if (!conversation) return;
    const { id: conversationId, conversationType } = conversation;
    const { source, eventLog } = request;
    dispatch(openChat({ conversationId, conversationType, source, eventLog }, onOpened));
  };
}

/** `onOpened` is called once the chat screen is open. */
export function openChat(request: ChatRequest, onOpened?: () => void): ThunkAction<void> {
  return (dispatch, getState) => {
    const { conversationId, topicId, repliedThreadId, userIds, source } = request;
    const { targetMessageId, eventLog = EVENT_LOG_OPEN_CHAT } = request;
    if (!conversationId) {
      if (userIds?.length) void dispatch(openChatWith(userIds, { ...request, eventLog }, onOpened));
      return;
    }
    if (topicId || repliedThreadId) {
      dispatch(openChatThread({ conversationId, topicId, repliedThreadId, source }));
      return;
    }
    const stored = selectConversations(getState())?.get(conversationId);
    const conversationType = request.conversationType || stored?.conversationType;
    dispatch(
      pushScreen({
        parentComponentId: dispatch(showTabOf(conversationType)),
        componentId: makeComponentId(CHAT_PAGE, conversationId),
        componentName: CHAT_PAGE,
        passProps: { conversationId, conversationType, targetMessageId, source },
        options: ON_BACKGROUND,
        callback: onOpened,
      }),
    );
    // the first messages load while the screen is drawn
    if (selectMessageThreads(getState()).get(conversationId)?.prevToken === undefined)
      void dispatch(refreshMessages({ conversationId }));
    dispatch(setLastAccessTopicId(conversationId));
    dispatch(changeUnseenCount({ conversationId, unseenCount: 0 }));
    if (eventLog) logEvent(eventLog);
    // sending requests now would delay the chat's first frames
    whenIdle(() => {
      void dispatch(getConversationInfos({ ids: [conversationId] }));
      void dispatch(requestNotificationPermissionIfNeccessary());
    });
  };
}

interface ThreadRequest extends ChatPlace {
  /** Whether to open the keyboard at once. */
  autoFocus?: boolean;
}

/** Opens one topic of a conversation, or the replies to one of its messages. */
export function openChatThread({ autoFocus, ...place }: ThreadRequest): ThunkAction<void> {
  return (dispatch, getState) => {
    const { conversationId, topicId, repliedThreadId, source } = place;
    const threadId = repliedThreadId || topicId || conversationId;
    if (!threadId) return;
    const state = getState();
    const { conversationType } = selectConversations(state)?.get(conversationId ?? '') ?? {};
    const tintColor = selectTopics(state)?.get(topicId ?? '')?.color;
    // if the message is itself a reply, open the thread that it belongs to
    const rootId = selectMessages(state).get(repliedThreadId ?? '')?.repliedThreadId || repliedThreadId;
    dispatch(
      pushScreen({
        parentComponentId: dispatch(showTabOf(conversationType)),
        componentId: [makeComponentId(CHAT_THREAD_PAGE, conversationId), repliedThreadId || topicId].filter(Boolean).join('_'),
        componentName: CHAT_THREAD_PAGE,
        passProps: { conversationId, repliedThreadId: rootId, topicId, tintColor, source, autoFocus },
        options: ON_BACKGROUND,
      }),
    );
    void dispatch(getConversationInfos({ ids: [threadId] }));
    dispatch(changeUnseenCount({ conversationId, unseenCount: 0 }));
    void dispatch(requestNotificationPermissionIfNeccessary());
  };
}

interface RoomMembersRequest {
  roomId: string;
  conversationType?: ConversationType;
  source?: ChatMessageSource;
  callback?(): void;
}

/** Opens a room on the Rooms tab without selecting that tab. */
export function openRoomMemberList({ roomId, conversationType, source, callback }: RoomMembersRequest): ThunkAction<void> {
  return (dispatch) => {
    dispatch(
      pushScreen({
        parentComponentId: ROOM_LIST_PAGE,
        componentId: `RoomChat_${roomId}`,
        componentName: CHAT_PAGE,
        passProps: { conversationId: roomId, conversationType, source },
        options: { animations: { push: { enabled: true } } },
        callback,
      }),
    );
    dispatch(changeUnseenCount({ conversationId: roomId, unseenCount: 0 }));
  };
}

interface ChatDetailRequest {
  /** The screen to open it from; by default the front one. */
  componentId?: string;
  conversationId: string;
  topicId?: string;
}

/** Opens the details and settings of a conversation. */
export function openChatDetail({ componentId, conversationId, topicId }: ChatDetailRequest): ThunkAction<boolean> {
  return pushScreen({
    parentComponentId: componentId,
    componentId: conversationId,
    componentName: CHAT_DETAIL_PAGE,
    passProps: { id: conversationId, topicId },
  });
}

/** Shows who has received and seen a message. */
export function openMessageInfo({ componentId, id }: { componentId?: string; id: string }): ThunkAction<void> {
  return (dispatch) => {
    void dispatch(getMessageInfo(id));
    dispatch(
      pushScreen({ parentComponentId: componentId, componentId: id, componentName: MESSAGE_INFO_PAGE, passProps: { id } }),
    );
  };
}

export function showRoomRules(): ThunkAction<boolean> {
  return showModalScreen(ROOM_WARNING_MODAL, ROOM_WARNING_MODAL, undefined, {
    layout: { backgroundColor: 'black', orientation: ['portrait'] },
  });
}

export function showMessagePreviewModal(passProps: MessagePreviewRequest): ThunkAction<boolean> {
  return showModalScreen(MESSAGE_PREVIEW_MODAL, MESSAGE_PREVIEW_MODAL, passProps, {
    ...SYSTEM_SHEET_MODAL_OPTIONS,
    modal: { swipeToDismiss: false },
  });
}

export const showTopicEditorModal = (passProps: ChatTopicEditorProps) =>
  showModalScreen(CHAT_TOPIC_EDITOR_MODAL, CHAT_TOPIC_EDITOR_MODAL, passProps, TRANSPARENT_MODAL_OPTIONS);

export const showTopicPickerModal = (passProps: ChatTopicPickerModalProps) =>
  showModalScreen(CHAT_TOPIC_PICKER_MODAL, CHAT_TOPIC_PICKER_MODAL, passProps, SYSTEM_SHEET_MODAL_OPTIONS);

const CARD_OPTIONS: Options = { modalPresentationStyle: 'default', layout: { backgroundColor: 'white' } };

export const showSharePickerModal = (passProps: SharePickerProps) =>
  showModalScreen(SHARE_PICKER_MODAL, SHARE_PICKER_MODAL, passProps, DeviceInfo.hasModalCards ? CARD_OPTIONS : undefined);

export const showContactPickerModal = (passProps: ContactPickerModalProps) =>
  showModalScreen(CONTACT_PICKER_MODAL, CONTACT_PICKER_MODAL, passProps);

export const showTextInputModal = (passProps: TextInputModalProps) =>
  showModalScreen(TEXT_INPUT_MODAL, TEXT_INPUT_MODAL, passProps, TRANSPARENT_MODAL_OPTIONS);
