import { ChatTopicEditor, type ChatTopicEditorProps } from 'common-components/chat/topics/ChatTopicEditor';
import type { EditedTopic } from 'common-components/registries';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';

/** Only the first call of its `onTopicChange` counts. */
export class ChatTopicEditorModal extends BaseScreen<ChatTopicEditorProps> {
  private readonly finish = (topic: EditedTopic | null) => {
    // the service may answer when the user has left, and opened another one
    if (!this._isMounted) return;
    dismissModal(this.props.componentId);
    this.props.onTopicChange(topic);
  };

  /** However it was closed. */
  override onDestroy(): void {
    this.props.onTopicChange(null);
  }

  override render() {
    const { topicId, conversationId, autoFocus } = this.props;
    return <ChatTopicEditor {...{ topicId, conversationId, autoFocus }} onTopicChange={this.finish} />;
  }
}
