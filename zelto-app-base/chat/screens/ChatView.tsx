import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch } from 'react-redux';
import { MessageList, type MessageListProps } from 'common-components/chat/list/MessageList';
import type { MessageListHandle } from 'common-components/chat/list/useMessageScroll';
import { ChatInputBar, type ChatInputBarHandle } from 'common-components/composer/ChatInputBar';
import { BLACK_50, BLACK_80, TEXT_WHITE_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { BOTTOM_BAR_SHADOW, OVER_PICTURE } from 'common-components/theme/styles';
import { useSpareMoment } from 'platform/idle';
import { CoveredEnd } from 'platform/lists';
import { dismissChatNotification } from 'zelto-app-base/banner/operations';
import { getThreadId } from 'zelto-app-base/chat/messages/model/place';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CONVERSATION_TYPE_GROUPS, CONVERSATION_TYPE_PM, type ConversationType } from 'zelto-app-base/model/domain';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import type { Dispatch } from 'zelto-app-base/store/types';
import { ChatNews } from './ChatNews';
import { FloatingIndicator, type FloatingIndicatorHandle } from './FloatingIndicator';
import { LivecamIndicator } from './LivecamIndicator';

export interface ChatViewHandle {
  refreshNewMessages(): void;
}

export interface ChatViewProps {
  conversationId: string;
  conversationType?: ConversationType;
  /** Show only this topic. */
  topicId?: string;
  /** Show only the replies to this message. */
  repliedThreadId?: string;
  /** Whether the chat is visible. */
  active: boolean;
  /** Id of the screen that contains it. */
  routeKey: string;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
  /** Whether the chat is drawn on top of a picture. */
  transparentMode?: boolean;
  /** Whether to hide the members' livecams. */
  livecamIndicatorHidden?: boolean;
  /** Whether to open the keyboard when the chat first shows. */
  autoFocus?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<ChatViewHandle>;
}

/** Height of the empty input bar, until it has been measured. */
const BAR_HEIGHT = 53;

/** Height that the floating button covers at the end of the list. */
const INDICATOR_SPACE = 44 + MARGIN_V;

/** Scrolled further than this from the newest message, the user is reading older ones. */
const NEAR = 100;

// Time to wait before the list scrolls, until the new content is there, in ms.
const SENDING_TIME = 200;
const KEYBOARD_TIME = 300;
const REPLYING_TIME = 600;

const renderLivecams = ({ conversationId }: MessageListProps) => <LivecamIndicator conversationId={conversationId} />;

/** The messages of a conversation and the input bar. */
export function ChatView(props: ChatViewProps) {
  const { conversationId, conversationType, topicId, repliedThreadId, source } = props;
  const { active, routeKey, transparentMode = false, style, ref } = props;
  const livecamIndicatorHidden = Boolean(props.livecamIndicatorHidden || topicId || repliedThreadId);
  const list = useRef<MessageListHandle>(null);
  const indicator = useRef<FloatingIndicatorHandle>(null);
  const input = useRef<ChatInputBarHandle>(null);
  // draw the messages first, the rest afterwards
  const hasList = useSpareMoment();
  const [barHeight, setBarHeight] = useState(BAR_HEIGHT);
  const isAtNewest = useRef(true);
  const place = { conversationId, topicId, repliedThreadId };

  function followReader(offset: number) {
    const reachBottom = offset < NEAR;
    if (reachBottom === isAtNewest.current) return;
    isAtNewest.current = reachBottom;
    indicator.current?.setReachBottom(reachBottom);
  }

  useImperativeHandle(ref, () => ({ refreshNewMessages: () => list.current?.refreshNewMessages() }));
  const dispatch = useDispatch<Dispatch>();
  useEffect(() => {
    if (active) dispatch(dismissChatNotification(conversationId, topicId));
    else input.current?.blur();
  }, [active, conversationId, topicId, dispatch]);

  const isAwaited = useRef(props.autoFocus ?? false);
  useEffect(() => {
    if (!active || !hasList || !isAwaited.current) return;
    isAwaited.current = false;
    input.current?.focus();
  }, [active, hasList]);

  return (
    <View style={[styles.view, transparentMode && styles.clear, style]}>
      {active ? <ChatNews key={getThreadId(place)} threadId={getThreadId(place)!} /> : null}
      <CoveredEnd value={INDICATOR_SPACE}>
        <MessageList
          {...place}
          {...{ active, routeKey }}
          ref={list}
          refreshMessageOnMount
          bottomGapMinHeight={0}
          topicPickerHidden={conversationType !== CONVERSATION_TYPE_PM && conversationType !== CONVERSATION_TYPE_GROUPS}
          style={[{ marginBottom: barHeight }, transparentMode && styles.clearList]}
          onReplyMessage={() => input.current?.focus()}
          onAdjustOffset={() => setTimeout(() => list.current?.scrollToTop(), REPLYING_TIME)}
          onTouchStart={DeviceInfo.isAndroid ? () => input.current?.blur() : undefined}
          onScroll={({ offset }) => followReader(offset)}
          ListHeaderComponent={livecamIndicatorHidden ? undefined : renderLivecams}
        >
          {hasList ? (
            <FloatingIndicator
              {...{ conversationId, conversationType, topicId, transparentMode }}
              ref={indicator}
              onPress={() => list.current?.scrollToTop()}
            />
          ) : null}
        </MessageList>
      </CoveredEnd>
      {hasList ? (
        <ChatInputBar
          {...place}
          {...{ routeKey, source }}
          {...(transparentMode ? CLEAR_BAR : { style: BOTTOM_BAR_SHADOW })}
          ref={input}
          onInputSend={() => setTimeout(() => list.current?.scrollToTop(), SENDING_TIME)}
          onEditing={() => setTimeout(() => list.current?.adjustToTop(), KEYBOARD_TIME)}
          onToolbarHeightChange={setBarHeight}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1, alignSelf: 'stretch' },
  clear: { ...OVER_PICTURE, backgroundColor: BLACK_50 },
  clearList: { opacity: 0.7 },
  clearBar: { backgroundColor: BLACK_80 },
  clearField: { borderWidth: 1, borderColor: 'white', backgroundColor: BLACK_50 },
  clearText: { color: 'white' },
});

const CLEAR_BAR = {
  theme: { tintColor: 'white' },
  sendButtonOutline: true,
  style: styles.clearBar,
  safeViewBackgroundColor: BLACK_80,
  textInputContainerStyle: styles.clearField,
  textInputStyle: styles.clearText,
  placeholderTextColor: TEXT_WHITE_SECONDARY,
};
