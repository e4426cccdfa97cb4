import { StyleSheet, Text } from 'react-native';
import { useSelector } from 'react-redux';
import { LivecamPinRequestCard } from 'common-components/chat/live/LivecamPinRequestCard';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { APP_BACKGROUND, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import { selectLivecamPartyRequests } from 'zelto-app-base/live/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';
import { leaveForUserPage } from './leaveForUserPage';

function Requests({ onOpenUserPage }: { onOpenUserPage(id: string): void }) {
  const requests = useSelector(selectLivecamPartyRequests);
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.content}>
      {requests?.valueSeq().map(({ id, senderId, createdTimeMs, roomId, attachmentId }) => (
        <LivecamPinRequestCard
          key={id}
          messageId={id}
          owner={senderId}
          createdTimeMs={createdTimeMs}
          conversationId={roomId}
          attachmentId={attachmentId}
          style={styles.card}
          onPress={onOpenUserPage}
        />
      ))}
      {requests?.size ? null : <Text style={styles.nobody}>{commonLabels.emptyList}</Text>}
    </ScrollView>
  );
}

/** Those who ask to show their cameras in the room of the user's livecam. */
export class LivecamPartyRequestModal extends BaseScreen {
  private readonly close = () => void dismissModal(this.props.componentId);
  private readonly openUserPage = (id: string) => leaveForUserPage(this.props.componentId, id);

  override render() {
    return (
      <DialogContainer appearance="default" title={commonLabels.livecamGroupRequestList} onDismiss={this.close}>
        <Requests onOpenUserPage={this.openUserPage} />
      </DialogContainer>
    );
  }
}

const styles = StyleSheet.create({
  list: { flex: 1, backgroundColor: APP_BACKGROUND },
  content: { gap: MARGIN_V, paddingHorizontal: MARGIN_H, paddingVertical: MARGIN_V },
  card: { padding: 2 * MARGIN_H, borderRadius: BORDER_RADIUS_MEDIUM, backgroundColor: 'white' },
  nobody: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
