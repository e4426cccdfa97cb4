/*
 * Wraps the shared message list in a titled dialog, as a reduced view without topic pickers, reply
 * buttons and tips. The caller's props choose the messages, and dismissing the dialog closes the
 * modal through the screen's own componentId.
 */
import { StyleSheet } from 'react-native';
import { MessageList } from 'common-components/chat/list/MessageList';
import type { MessagePreviewRequest } from 'common-components/chat/list/MessagePreviewTrigger';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';

interface MessagePreviewProps extends MessagePreviewRequest {
  conversationId: string;
  bounces?: boolean;
}

/** Shows a thread in a modal above the current screen. */
export class MessagePreviewModal extends BaseScreen<MessagePreviewProps> {
  /**
   * An arrow function in a field keeps its "this" when the dialog calls it, and stays the same
   * function between renders.
   */
  private readonly close = () => dismissModal(this.props.componentId);

  override render() {
    // Just these props are handed on to the list. A field added to MessagePreviewRequest has no
    // effect here until it is named in this line and in the spread below.
    const { conversationId, topicId, repliedThreadId, sendSeenEnable, bounces } = this.props;
    return (
      <DialogContainer appearance="default" title={commonLabels.messages} onDismiss={this.close}>
        <MessageList
          {...{ conversationId, topicId, repliedThreadId, sendSeenEnable, bounces }}
          refreshMessageOnMount
          showsVerticalScrollIndicator
          topTipHidden
          strangerWarningHidden
          lastUpdateTimeHidden
          messageTopicHidden
          topicPickerHidden
          mergeThreadButtonHidden
          replyButtonHidden
          bottomGapMinHeight={MARGIN_V}
          style={styles.list}
        />
      </DialogContainer>
    );
  }
}

// messages by others are white, so the background must not be
const styles = StyleSheet.create({ list: { backgroundColor: APP_BACKGROUND } });
