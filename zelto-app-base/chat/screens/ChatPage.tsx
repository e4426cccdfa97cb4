import type { Options } from 'platform/navigation';
import type { ConversationType } from 'zelto-app-base/model/domain';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { ChatView } from './ChatView';

export interface ChatPageProps {
  conversationId: string;
  /** As whoever opened it knows it. */
  conversationType?: ConversationType;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
}

/** A private conversation, a group or a room. */
export class ChatPage extends BaseScreen<ChatPageProps> {
  static options: Options = { layout: PORTRAIT_LAYOUT, topBar: VISIBLE_TOP_BAR };

  override render() {
    const { componentId, conversationId, conversationType, source } = this.props;
    return (
      <ChatView
        conversationId={conversationId}
        conversationType={conversationType}
        source={source}
        active={this.isAppeared()}
        routeKey={componentId}
      />
    );
  }
}
