/*
 * Draws the row of buttons that a viewer gets over somebody else's livecam: sound, messages and
 * the party button. Two streams matter here: the streamer's decides whether sound and messages
 * make sense, and the user's own camera decides whether the party button offers to join or to
 * finish. The store holds both, so the buttons follow changes made elsewhere. Joining goes through
 * a press guard and `alertMergeStream`, finishing through `confirmEnd`.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { usePressGuard } from 'common-components/touch/usePressGuard';
import { alertMergeStream } from 'zelto-app-base/live/party';
import { mayPublishLivecam, selectCamera, selectStream } from 'zelto-app-base/live/selectors';
import { setSubcriptionStreamAudio } from 'zelto-app-base/live/watching/sound';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_STATUS_END,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonAlertStrings, commonLabels, playerLabels } from 'zelto-app-base/strings/common';
import { confirmEnd } from './ending';
import { ControlButton, ControlRow, RoomChatButton } from './LivecamControls';

interface LivecamViewerControlsProps {
  streamerId: string;
  /**
   * Without it the mode counts as chatcam, and nothing is drawn.
   */
  streamMode?: StreamMode;
  volumeButtonHidden?: boolean;
  onMessageButtonPress?(): void;
  style?: StyleProp<ViewStyle>;
}

/**
 * Least time between two requests to join. Presses at 0, 2999 and 3000 ms ask twice: the second is
 * dropped and doesn't restart the wait.
 */
const PARTY_INTERVAL = 3 * TIME_SEC;

/**
 * Only a camera in livecam mode counts. With a chatcam on, the user is still offered to join.
 */
function isInParty(state: RootState): boolean {
  const own = selectCamera(state);
  return Boolean(own?.alive) && own!.streamMode === CHAT_CAM_STREAM_MODE_LIVECAM;
}

/**
 * Whether the user may ask to show their camera beside the streamer's. Known contacts must be friends or acquaintances.
 */
function mayJoinParty(state: RootState, streamerId: string): boolean {
  if (!mayPublishLivecam(state)) return false;
  // Somebody who isn't among the contacts is accepted, and so is everybody while there are no
  // contacts in the store. Only a known contact with neither flag is refused.
  const contact = selectContacts(state)?.get(streamerId);
  return !contact || Boolean(contact.isFriend || contact.connect);
}

/** Asks to join the party, or leaves it. */
function PartyButton({ streamerId }: { streamerId: string }) {
  const dispatch = useDispatch<Dispatch>();
  const accept = usePressGuard(PARTY_INTERVAL);
  const isOnAir = useSelector(isInParty);
  const isAllowed = useSelector((state: RootState) => mayJoinParty(state, streamerId));
  // Comes before the permission check, so a user who is on air can still finish after losing the
  // right to join.
  if (isOnAir) {
    return (
      <BorderedButton
        text={commonLabels.finish}
        textColor="white"
        borderColor="white"
        style={styles.party}
        onPress={() => confirmEnd()}
      />
    );
  }
  if (!isAllowed) return null;
  return (
    <BorderedButton
      accessibilityLabel={commonAlertStrings.mergeLivecam.title}
      borderColor="white"
      style={styles.party}
      onPress={() => accept() && dispatch(alertMergeStream({ streamerId }))}
    >
      <View style={FLATTEN_STYLES.rowCenterAllContainer}>
        <MaterialIcons name="add" size={20} color="white" />
        <AppIcon name="chatcam" size={20} color="white" />
      </View>
    </BorderedButton>
  );
}

export function LivecamViewerControls(props: LivecamViewerControlsProps) {
  const { streamerId, streamMode = CHAT_CAM_STREAM_MODE_CHATCAM } = props;
  const { volumeButtonHidden = false, onMessageButtonPress, style } = props;
  const dispatch = useDispatch<Dispatch>();
  const stream = useSelector((state: RootState) => selectStream(state, streamerId));
  const isOnAir = useSelector(isInParty);
  // Must stay below the hooks, because React needs the same hooks to run on each render.
  if (streamMode === CHAT_CAM_STREAM_MODE_CHATCAM || !stream) return null;
  const { audioEnable, alive, status } = stream;
  // From here on an ended livecam leaves only the party button, which shows its finish form
  // because the user is on air.
  const isOver = !alive || status === CHAT_CAM_STATUS_END;
  // a user who has joined the party is still live after the livecam has ended
  if (isOver && !isOnAir) return <View style={[FULL_FLEX, style]} />;
  // The volume icon shows the present state, while its label names what a press does: with the
  // sound on, `volume-high` goes with the label for muting. The empty flexible view pushes the
  // party button to the far end of the row.
  return (
    <View style={[styles.panel, style]}>
      <ControlRow>
        {volumeButtonHidden || isOver ? null : (
          <ControlButton
            icon={audioEnable ? 'volume-high' : 'volume-off'}
            accessibilityLabel={audioEnable ? playerLabels.mute : playerLabels.unmute}
            onPress={() => dispatch(setSubcriptionStreamAudio(streamerId, !audioEnable))}
          />
        )}
        {isOver ? null : <RoomChatButton {...{ streamerId, streamMode }} onPress={onMessageButtonPress} />}
        <View style={FULL_FLEX} />
        {streamMode === CHAT_CAM_STREAM_MODE_LIVECAM ? <PartyButton streamerId={streamerId} /> : null}
      </ControlRow>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  party: { minWidth: 56, marginRight: MARGIN_H },
});
