import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ChatcamViewRequestCard } from 'common-components/chat/live/ChatcamViewRequestCard';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { APP_BACKGROUND, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import { selectChatcamRequests } from 'zelto-app-base/live/selectors';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { commonLabels } from 'zelto-app-base/strings/common';
import { leaveForUserPage } from './leaveForUserPage';
import { SHEET } from './sheetStyle';

function Requests({ onOpenUserPage }: { onOpenUserPage(id: string): void }) {
  const requests = useSelector(selectChatcamRequests);
  if (!requests?.size) {
    return (
      <View style={[styles.list, FLATTEN_STYLES.centerAllContainer]}>
        <Text style={styles.nobody}>{commonLabels.emptyList}</Text>
      </View>
    );
  }
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.content}>
      {requests.valueSeq().map(({ id, senderId, createdTimeMs }) => (
        <ChatcamViewRequestCard
          key={id}
          messageId={id}
          owner={senderId}
          createdTimeMs={createdTimeMs}
          style={styles.card}
          onPress={onOpenUserPage}
        />
      ))}
    </ScrollView>
  );
}

/** Those who ask to watch the own chatcam, to be answered one by one. */
export class ChatCamRequestModal extends BaseScreen {
  private readonly close = () => void dismissModal(this.props.componentId);
  private readonly openUserPage = (id: string) => leaveForUserPage(this.props.componentId, id);

  override render() {
    return (
      <DialogContainer appearance="default" contentContainerStyle={SHEET} title={commonLabels.requests} onDismiss={this.close}>
        <Requests onOpenUserPage={this.openUserPage} />
      </DialogContainer>
    );
  }
}

const styles = StyleSheet.create({
  list: { flex: 1, backgroundColor: APP_BACKGROUND },
  content: { gap: MARGIN_V, paddingHorizontal: MARGIN_H, paddingVertical: MARGIN_V },
  nobody: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
  card: { padding: 2 * MARGIN_H, borderRadius: BORDER_RADIUS_MEDIUM, backgroundColor: 'white' },
});
