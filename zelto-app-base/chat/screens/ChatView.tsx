import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import type { ConversationType } from 'zelto-app-base/model/domain';
import type { ChatMessageSource } from 'zelto-app-base/model/records';

export interface ChatViewProps {
  conversationId: string;
  conversationType?: ConversationType;
  /** The topic to show alone. */
  topicId?: string | null;
  /** The message whose replies to show alone. */
  repliedThreadId?: string | null;
  /** Whether it is in view. */
  active?: boolean;
  /** Of the screen that it stands on. */
  routeKey?: string;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
  style?: StyleProp<ViewStyle>;
}

/** The messages of a conversation, and the way to write one. */
export function ChatView({ style }: ChatViewProps) {
  return <View style={[styles.view, style]} />;
}

const styles = StyleSheet.create({
  view: { flex: 1, alignSelf: 'stretch' },
});
