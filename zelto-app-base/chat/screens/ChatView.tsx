import { useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { MessageList } from 'common-components/chat/list/MessageList';
import type { MessageListHandle } from 'common-components/chat/list/useMessageScroll';
import type { ConversationType } from 'zelto-app-base/model/domain';
import type { ChatMessageSource } from 'zelto-app-base/model/records';

export interface ChatViewHandle {
  refreshNewMessages(): void;
}

export interface ChatViewProps {
  conversationId: string;
  conversationType?: ConversationType;
  /** The topic to show alone. */
  topicId?: string;
  /** The message whose replies to show alone. */
  repliedThreadId?: string;
  /** Whether it is in view. */
  active: boolean;
  /** Of the screen that it stands on. */
  routeKey: string;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
  /** Whether messages are loaded also when some are held. */
  refreshMessageOnMount?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<ChatViewHandle>;
}

/** The messages of a conversation, and the way to write one. */
export function ChatView(props: ChatViewProps) {
  const { conversationId, topicId, repliedThreadId, active, routeKey, refreshMessageOnMount, style, ref } = props;
  const list = useRef<MessageListHandle>(null);
  useImperativeHandle(ref, () => ({ refreshNewMessages: () => list.current?.refreshNewMessages() }));
  return (
    <View style={[styles.view, style]}>
      <MessageList
        ref={list}
        {...{ conversationId, topicId, repliedThreadId, active, routeKey, refreshMessageOnMount }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1, alignSelf: 'stretch' },
});
