import { ChatTopicEditor, type ChatTopicEditorProps } from 'common-components/chat/topics/ChatTopicEditor';
import type { EditedTopic } from 'common-components/registries';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';

/** Calls `onTopicChange` more than once; only the first call counts. */
export class ChatTopicEditorModal extends BaseScreen<ChatTopicEditorProps> {
  private readonly finish = (topic: EditedTopic | null) => {
    // the user may already have closed this editor and opened another one
    if (!this._isMounted) return;
    dismissModal(this.props.componentId);
    this.props.onTopicChange(topic);
  };

  /** Also runs when the user closes the screen without saving. */
  override onDestroy(): void {
    this.props.onTopicChange(null);
  }

  override render() {
    const { topicId, conversationId, autoFocus } = this.props;
    return <ChatTopicEditor {...{ topicId, conversationId, autoFocus }} onTopicChange={this.finish} />;
  }
}
