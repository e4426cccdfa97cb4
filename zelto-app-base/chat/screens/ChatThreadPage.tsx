import { useSelector } from 'react-redux';
import type { Options } from 'platform/navigation';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { createChatThreadTopbar, PORTRAIT_LAYOUT } from 'zelto-app-base/navigation/options';
import type { RootState } from 'zelto-app-base/store/types';
import { ChatView, type ChatViewProps } from './ChatView';

export interface ChatThreadPageProps {
  conversationId: string;
  topicId?: string;
  /** The message whose replies it shows. */
  repliedThreadId?: string;
  /** Of the topic, as it was when the screen was opened. */
  tintColor?: string;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
}

function ThreadView(props: ChatViewProps) {
  const conversationType = useSelector(
    (state: RootState) => selectConversations(state)?.get(props.conversationId)?.conversationType,
  );
  return <ChatView {...props} conversationType={conversationType} />;
}

/** One topic of a conversation, or the replies to one of its messages. */
export class ChatThreadPage extends BaseScreen<ChatThreadPageProps> {
  static options = ({ conversationId, topicId, tintColor, source }: ChatThreadPageProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...createChatThreadTopbar(tintColor),
      title: {
        component: {
          name: 'ChatScreenTitle',
          alignment: 'fill',
          passProps: { conversationId, topicId, tintColor, source },
        },
      },
    },
  });

  override render() {
    const { componentId, conversationId, topicId, repliedThreadId, source } = this.props;
    return (
      <ThreadView
        {...{ conversationId, topicId, repliedThreadId, source }}
        active={this.isAppeared()}
        routeKey={componentId}
      />
    );
  }
}
