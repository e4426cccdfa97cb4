/*
 * Shows a spinner until the store holds the conversation, then hands over to ConversationTitle
 * with the remaining props passed through. The store selection runs again as state changes, so the
 * swap needs nothing from the parent.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { ConversationTitle, type ConversationTitleProps } from './ConversationTitle';

export type ChatScreenTitleProps = Partial<Omit<ConversationTitleProps, 'style'>>;

/** Title of a chat screen. Shows a spinner until the conversation is known. */
export function ChatScreenTitle({ conversationId, ...props }: ChatScreenTitleProps) {
  const isKnown = useSelector((state: RootState) => selectConversations(state)?.has(conversationId ?? ''));
  // An id is required as well as a match, which also narrows its type to the string that
  // ConversationTitle demands.
  if (conversationId && isKnown) return <ConversationTitle {...props} conversationId={conversationId} />;
  return (
    <View style={styles.wait}>
      <ActivityIndicator color={TEXT_BLACK_SECONDARY} />
    </View>
  );
}

const styles = StyleSheet.create({ wait: { flexDirection: 'row' } });
