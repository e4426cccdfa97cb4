import type { Options } from 'platform/navigation';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { createChatThreadTopbar, PORTRAIT_LAYOUT } from 'zelto-app-base/navigation/options';
import { ChatView } from './ChatView';

export interface ChatThreadPageProps {
  conversationId: string;
  topicId?: string | null;
  /** The message whose replies it shows. */
  repliedThreadId?: string | null;
  /** Of the topic, as it was when the screen was opened. */
  tintColor?: string;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
}

/** One topic of a conversation, or the replies to one of its messages. */
export class ChatThreadPage extends BaseScreen<ChatThreadPageProps> {
  static options = ({ tintColor }: ChatThreadPageProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: createChatThreadTopbar(tintColor),
  });

  override render() {
    const { componentId, conversationId, topicId, repliedThreadId, source } = this.props;
    return (
      <ChatView
        conversationId={conversationId}
        topicId={topicId}
        repliedThreadId={repliedThreadId}
        source={source}
        active={this.isAppeared()}
        routeKey={componentId}
      />
    );
  }
}
