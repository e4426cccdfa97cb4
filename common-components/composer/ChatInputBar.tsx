/*
 * Connects the rich input toolbar to a chat: it works out where a message goes, sends text, quick
 * reactions and attachments there, and keeps the draft, the reply target and the typing reports in
 * step with the field. The inner component holds the state of one place; the exported one remounts
 * it whenever the place changes or its draft is outdated. The text itself lives in the toolbar,
 * which is read through a ref when a button is pressed. The reply target and discussed topic live
 * in the form state, so other screens can set them.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState, type ReactNode, type Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { KEYBOARD_BUTTON_SIZE, MARGIN_H } from 'common-components/theme/dimensions';
import { CAPTION_TEXT, ROW_CONTAINER } from 'common-components/theme/styles';
import { usePressGuard } from 'common-components/touch/usePressGuard';
import { getThreadId } from 'zelto-app-base/chat/messages/model/place';
import { selectDiscussedTopicId, selectTargetId } from 'zelto-app-base/chat/sending/selectors';
import type { ChatMessagePlace } from 'zelto-app-base/chat/sending/unsent';
import { FORM_CHAT_INPUT, getChatFormId } from 'zelto-app-base/forms/selectors';
import { __CLEAR_REPLY_TARGET_INPUT_ON_SEND__ } from 'zelto-app-base/model/appConstants';
import {
  TIME_SEC,
  USER_PERMISSION_SEND_AUDIO_CONVERSATION,
  USER_PERMISSION_SEND_PHOTO_CONVERSATION,
  USER_PERMISSION_SEND_VIDEO_CONVERSATION,
} from 'zelto-app-base/model/domain';
import { CHAT_QUICK_LIKE_ACTION, CHAT_QUICK_LOVE_ACTION, type ChatQuickAction } from 'zelto-app-base/model/messages';
import type { Attachment, ChatMessageSource, ChatTheme } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { Gif } from 'zelto-app-base/service-client/gifs';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { AnsweredMessage, DiscussedTopic } from './ChatAttachments';
import { ChatSendButton } from './ChatSendButton';
import { RichInputToolbar, type RichInputToolbarHandle, type RichInputToolbarProps } from './RichInputToolbar';
import { useChatDraft } from './useChatDraft';
import { useBlockedChatter, useChatLooks, useChatPermissions } from './useChatTarget';
import { useTypingReports } from './useTypingReports';
import { toVoiceNote } from './voiceNote';

export { FORM_CHAT_INPUT };

export interface ChatInputBarHandle {
  focus(): void;
  /** Closes any open keyboard. */
  blur(): void;
}

/**
 * Props handed on to the toolbar. The bar replaces some of them, such as the focus and editing
 * callbacks, but still calls the caller's version after its own work.
 */
type ToolbarProps = Pick<
  RichInputToolbarProps,
  | 'accessoryRef'
  | 'animatedHeight'
  | 'editable'
  | 'hintStrings'
  | 'isAllowMediaButtonPress'
  | 'maxHeight'
  | 'onBlur'
  | 'onCancelRecordVoice'
  | 'onEditing'
  | 'onEndEditing'
  | 'onFocus'
  | 'onStartRecordVoice'
  | 'onToolbarHeightChange'
  | 'placeholderTextColor'
  | 'renderAboveBar'
  | 'routeKey'
  | 'safeViewBackgroundColor'
  | 'style'
  | 'textInputContainerStyle'
  | 'textInputStyle'
>;

/** A text, a GIF, or one photo, video or voice note. */
interface ChatInputPayload extends ChatMessagePlace {
  /**
   * Each send fills one of these three fields; the rest of the payload is the place.
   */
  text?: string;
  gif?: Gif;
  medias?: readonly Attachment[];
}

export interface ChatInputBarProps extends ToolbarProps {
  conversationId: string;
  /** Topic of all messages sent from here. */
  topicId?: string | null;
  /** The message whose thread receives the messages. */
  repliedThreadId?: string | null;
  /** Where the chat was opened from. */
  source?: ChatMessageSource | null;
  /** Replaces the theme of the conversation or topic. */
  theme?: ChatTheme;
  /** Whether the empty field offers to send a like. */
  quickReactionEnable?: boolean;
  /** Whether the send button has no background. */
  sendButtonOutline?: boolean;
  /** Whether photos, videos and voice notes require permissions in the conversation. */
  permissionCheckEnable?: boolean;
  /**
   * Whether sending a written text also forgets the message that is replied to. Quick reactions
   * and attachments leave it as it is.
   */
  clearTargetMessageOnSend?: boolean;
  /** Initial text if there is no draft. */
  message?: string;
  /** Shown above the field unless there is a reply or a topic. */
  renderSuggestions?(props: ChatInputBarProps): ReactNode;
  /** Called just before sending anything except a sticker. */
  onInputSend?(payload: ChatInputPayload): void;
  ref?: Ref<ChatInputBarHandle>;
}

/** Least time between two presses, in ms. */
const SEND_INTERVAL = TIME_SEC;
/**
 * Applies when the field is blank, and counts from the last accepted press of either kind: a like
 * is refused until four seconds after a text.
 */
const QUICK_REACTION_INTERVAL = 4 * TIME_SEC;

/**
 * An action without an entry here sends nothing when the field is blank.
 */
const QUICK_TEXTS: Partial<Record<ChatQuickAction, string>> = {
  [CHAT_QUICK_LIKE_ACTION]: '(Y)',
  [CHAT_QUICK_LOVE_ACTION]: '<3',
};

const VOICE_PERMISSIONS = [USER_PERMISSION_SEND_AUDIO_CONVERSATION];
/**
 * Both are required, because one picker offers photos and videos together.
 */
const ATTACHMENT_PERMISSIONS = [USER_PERMISSION_SEND_VIDEO_CONVERSATION, USER_PERMISSION_SEND_PHOTO_CONVERSATION];

/**
 * Covers the disabled field. Unblocking changes the contact, after which the bar becomes editable
 * again by itself.
 */
function BlockedChatter({ id }: { id: string }) {
  const unblockUsers = useOperation('unblockUsers');
  return (
    <View style={[ROW_CONTAINER, styles.blocked]}>
      <Text style={[CAPTION_TEXT, styles.blockedText]}>{commonSentences.youBlockingThisPerson}</Text>
      <BorderedButton text={commonLabels.unblock} style={styles.unblock} onPress={() => void unblockUsers([id])} />
    </View>
  );
}

/**
 * Serves a single place for as long as it is mounted, so the draft and the initial text can be
 * read once. It calls onOutdated when it has to be mounted anew to show a newer draft.
 */
function Bar({ onOutdated, ...props }: ChatInputBarProps & { onOutdated(): void }) {
  const { conversationId, topicId, repliedThreadId, source, permissionCheckEnable = false, ref, ...rest } = props;
  const { quickReactionEnable = false, sendButtonOutline = false, message, onInputSend, renderSuggestions } = rest;
  const { clearTargetMessageOnSend = __CLEAR_REPLY_TARGET_INPUT_ON_SEND__ } = rest;
  const toolbar = useRef<RichInputToolbarHandle>(null);
  const { theme, placeholder } = useChatLooks(conversationId, topicId, props.theme);
  // Key of the draft and of the form with the reply target. It equals the conversation's id unless
  // the bar belongs to a topic or a replied thread.
  const threadId = getThreadId(props)!;
  const targetMessageId = useSelector((state: RootState) => selectTargetId(state, threadId));
  // Read by conversation, unlike the reply target, so bars inside its topics see the same value.
  const discussingTopicId = useSelector((state: RootState) => selectDiscussedTopicId(state, conversationId));
  const blockedId = useBlockedChatter(conversationId);
  const canAttach = useChatPermissions(conversationId, ATTACHMENT_PERMISSIONS);
  const canSendVoice = useChatPermissions(conversationId, VOICE_PERMISSIONS);
  const draft = useChatDraft(threadId, onOutdated);
  const typing = useTypingReports(conversationId);
  // An empty draft gives way to the initial message too, hence no ?? here.
  const beginning = draft.beginning || message;
  const [hasText, setHasText] = useState(!isBlank(beginning));
  // One guard for texts and quick reactions, so a double press can't send a text and then a like
  // from the emptied field.
  const accept = usePressGuard(SEND_INTERVAL);
  const changeFormValue = useOperation('changeFormValue');
  const sendChatMessage = useOperation('sendChatMessage');
  const sendChatMedias = useOperation('sendChatMedias');
  const sendChatSticker = useOperation('sendChatSticker');
  const sendChatGif = useOperation('sendChatGif');
  const changeForm = (name: string, value: unknown) => changeFormValue(getChatFormId(threadId), name, value);
  const clearTarget = () => changeForm('targetMessageId', null);
  const clearTopic = () => changeFormValue(getChatFormId(conversationId), 'discussingTopicId', null);
  // Read again at every render, so a payload carries the target of the moment it is sent.
  const place = { conversationId, topicId, repliedThreadId, targetMessageId, source };

  const leave = useEffectEvent(() => {
    // an unfinished reply is kept with its text
    if (!draft.isKept()) clearTarget();
  });
  // The empty list makes the cleanup run on unmount only, while the effect event still sees the
  // current draft and form. With dependencies, the target could be cleared in the middle of a
  // reply.
  useEffect(() => () => leave(), []);

  useImperativeHandle(ref, () => ({
    focus: () => toolbar.current?.focus(),
    blur: () => toolbar.current?.blur(),
  }));

  function sendText(text: string) {
    const payload = { ...place, text };
    onInputSend?.(payload);
    void sendChatMessage(payload);
  }

  // Sends the written text, or the quick reaction if the field is blank. In the second case the
  // field keeps its spaces and the draft isn't touched.
  function press(action: ChatQuickAction) {
    const text = toolbar.current?.getText();
    if (!text || isBlank(text)) {
      const quickText = QUICK_TEXTS[action];
      if (accept(QUICK_REACTION_INTERVAL) && quickText) sendText(quickText);
      return;
    }
    // Has to come before anything is cleared: text written too soon after the last press stays in
    // the field.
    if (!accept()) return;
    draft.change('');
    toolbar.current?.clearText();
    // Stores the empty draft without waiting, so that other bars of this place are emptied and a
    // reopened page doesn't show the sent text.
    draft.keepNow();
    sendText(text);
    // The payload already holds the target, so clearing it now doesn't affect the message just
    // sent.
    if (clearTargetMessageOnSend) clearTarget();
  }

  /** Sends each item as its own message. */
  function sendMedias(medias: readonly Attachment[] = []) {
    // Three photos give three messages and three calls of onInputSend, all with the same reply
    // target.
    for (const media of medias) {
      const payload = { ...place, medias: [media] };
      onInputSend?.(payload);
      void sendChatMedias(payload);
    }
  }

  // Shows one thing at a time: the reply, then the topic, then suggestions. Closing the reply can
  // therefore reveal the topic beneath it.
  const renderAttachments = () => {
    if (targetMessageId) return <AnsweredMessage id={targetMessageId} tintColor={theme.tintColor} onClose={clearTarget} />;
    if (!discussingTopicId) return renderSuggestions?.(props);
    // Inside a topic or thread the space stays empty, because the discussed topic concerns the
    // main conversation.
    return threadId === conversationId ? <DiscussedTopic topicId={discussingTopicId} onClose={clearTopic} /> : null;
  };

  return (
    <RichInputToolbar
      {...rest}
      ref={toolbar}
      theme={theme}
      placeholder={placeholder}
      hintStrings={rest.hintStrings ?? [commonLabels.message]}
      editable={rest.editable !== false && !blockedId}
      attachmentEnable={!permissionCheckEnable || canAttach}
      voiceRecordEnable={!permissionCheckEnable || canSendVoice}
      id={conversationId}
      initValue={beginning}
      instantPhotoProps={{ multiple: true, onPickMedias: sendMedias }}
      stickerProps={{
        onPickSticker: (sticker) => void sendChatSticker({ ...place, sticker }),
        onPickGif(gif) {
          const payload = { ...place, gif };
          onInputSend?.(payload);
          void sendChatGif(payload);
        },
      }}
      onPickMedias={sendMedias}
      onRecordVoice={async (voice) => sendMedias([await toVoiceNote(voice)])}
      onChangeText={(text, length) => {
        // Only a real change of the draft counts as typing, so a bar that opens with stored text
        // reports nothing.
        if (draft.change(text)) typing.type();
        setHasText(length > 0);
      }}
      onFocus={() => {
        // Entering the field is reported as typing even before the first letter.
        typing.type();
        rest.onFocus?.();
      }}
      onBlur={() => {
        typing.stop();
        rest.onBlur?.();
      }}
      onEditing={() => {
        changeForm('isReplying', true);
        rest.onEditing?.();
      }}
      onEndEditing={() => {
        changeForm('isReplying', false);
        // Tests for empty rather than blank text, so a field with only spaces keeps its target.
        if (!toolbar.current?.getText()) clearTarget();
        rest.onEndEditing?.();
      }}
      Attachments={renderAttachments}
      CommitButton={() => (
        <ChatSendButton
          hasText={hasText}
          action={theme.action}
          tintColor={theme.tintColor}
          quickReactionEnable={quickReactionEnable}
          outline={sendButtonOutline}
          onPress={press}
        />
      )}
      renderDisableLayer={() => (blockedId ? <BlockedChatter id={blockedId} /> : null)}
    />
  );
}

/** Input bar for chat messages. Drafts are kept for each place, even if the bar, the page or the app is closed. */
export function ChatInputBar(props: ChatInputBarProps) {
  const { conversationId, topicId, repliedThreadId } = props;
  // Counts the remounts caused by outdated drafts.
  const [edition, setEdition] = useState(0);
  // Missing parts become empty, so a plain chat gives 'lan-minh,,,0' and its topic t1 gives
  // 'lan-minh,t1,,0'. A different key discards the whole bar, including its guard and typing
  // state.
  const key = [conversationId, topicId, repliedThreadId, edition].join();
  // Adds to the edition of this render, so repeated calls from the same bar cause one remount.
  return <Bar key={key} {...props} onOutdated={() => setEdition(edition + 1)} />;
}

const styles = StyleSheet.create({
  blocked: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 2 * MARGIN_H },
  blockedText: { color: TEXT_BLACK_SECONDARY },
  unblock: { minHeight: KEYBOARD_BUTTON_SIZE, paddingVertical: 0 },
});
