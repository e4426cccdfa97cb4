import { ChatTopicPicker } from 'common-components/chat/topics/ChatTopicPicker';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface ChatTopicPickerModalProps {
  conversationId: string;
  /** Called after the picker has closed, with null if the user chose no topic. */
  onPickTopic(topicId: string | null): void;
}

export class ChatTopicPickerModal extends BaseScreen<ChatTopicPickerModalProps> {
  private pickedId: string | null = null;

  private readonly close = () => dismissModal(this.props.componentId);

  private readonly pick = (topicId: string) => {
    // the user may already have closed this picker and opened another one
    if (!this._isMounted) return;
    this.pickedId = topicId;
    this.close();
  };

  override onDestroy(): void {
    this.props.onPickTopic(this.pickedId);
  }

  override render() {
    return (
      <DialogContainer appearance="default" title={commonLabels.selectTopic} onDismiss={this.close}>
        <ChatTopicPicker conversationId={this.props.conversationId} onPickTopic={this.pick} />
      </DialogContainer>
    );
  }
}
