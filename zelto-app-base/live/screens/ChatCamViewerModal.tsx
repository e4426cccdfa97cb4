/*
 * Shows the viewers of one stream in a dialog with their number in the title. The number comes
 * from the stream's record in the store, while ChatcamViewerList loads the people separately, so
 * the two can differ for a while. The function component exists because a class can't use the
 * selector hook.
 */
import { useSelector } from 'react-redux';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { ChatcamViewerList } from './ChatcamViewerList';
import { SHEET } from './sheetStyle';

interface ChatCamViewerModalProps {
  streamerId: string;
}

interface SheetProps extends ChatCamViewerModalProps {
  onDismiss(): void;
}

function Sheet({ streamerId, onDismiss }: SheetProps) {
  // A stream that is no longer in the store counts as 0. The title takes the plural label from 2
  // on, so 0 and 1 use the singular one.
  const count = useSelector((state: RootState) => selectChatCamStreamMap(state).get(streamerId)?.noSubscribers ?? 0);
  return (
    <DialogContainer
      appearance="default"
      contentContainerStyle={SHEET}
      title={`${count} ${count > 1 ? commonLabels.viewers : commonLabels.viewer}`}
      onDismiss={onDismiss}
    >
      <ChatcamViewerList streamerId={streamerId} />
    </DialogContainer>
  );
}

export class ChatCamViewerModal extends BaseScreen<ChatCamViewerModalProps> {
  private readonly close = () => dismissModal(this.props.componentId);

  override render() {
    return <Sheet streamerId={this.props.streamerId} onDismiss={this.close} />;
  }
}
