/*
 * Draws the controls over the streamer's own picture, chosen by the status of the user's stream in
 * the store. An error replaces them with a message and a retry button, the ready status adds the
 * start button above the row, and streaming adds the button to end. In other statuses, or without
 * a stream, the panel is empty. Presses dispatch publishing operations, and the view follows when
 * the store changes.
 */
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { ChatcamRequestIndicator } from 'common-components/live/ChatcamRequestIndicator';
import { BLACK_80, PRIMARY, PRIMARY_DARK, TEXT_WHITE_PRIMARY, TEXT_WHITE_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_H_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { explainStreamError } from 'zelto-app-base/live/model/failure';
import { dismissLivecamModal } from 'zelto-app-base/live/openers';
import {
  changeLocalCamera,
  preparePublishStream,
  publishStream,
  setPublishStreamAudio,
} from 'zelto-app-base/live/publishing/operations';
import { canSendSound, selectStream } from 'zelto-app-base/live/selectors';
import type { StreamError } from 'zelto-app-base/live/state';
import { DeviceInfo } from 'zelto-app-base/model/device';
import {
  CHAT_CAM_STATUS_ERROR,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonErrors, commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import { confirmEnd } from './ending';
import { CONTROL_SIZE, ControlButton, ControlRow, RoomChatButton } from './LivecamControls';
import { LivecamPartyRequestButton } from './LivecamPartyRequestButton';

interface LivecamPublisherControlsProps {
  /** Id of the user. */
  streamerId: string;
  /**
   * Counts as chatcam if left out, which hides the microphone and the room's messages.
   */
  streamMode?: StreamMode;
  /**
   * Called right after publishing is dispatched, without waiting for it to succeed.
   */
  onStartPublish?(): void;
  onMessageButtonPress?(): void;
  style?: StyleProp<ViewStyle>;
}

function MicrophoneButton({ isOn }: { isOn: boolean }) {
  const dispatch = useDispatch<Dispatch>();
  // Whether sound can be sent at all is separate from the user's own choice in isOn. The icon
  // shows a live microphone only if both are true.
  const isAllowed = useSelector(canSendSound);
  // With isOn true but sound not allowed, the button shows the crossed-out microphone and is
  // disabled. A press flips isOn and not this combined value.
  const isHeard = isAllowed && isOn;
  return (
    <ControlButton
      icon={isHeard ? 'microphone' : 'microphone-off'}
      accessibilityLabel={isHeard ? spokenLabels.muteMicrophone : spokenLabels.unmuteMicrophone}
      disabled={!isAllowed}
      soundEnabled
      onPress={() => dispatch(setPublishStreamAudio(!isOn))}
    />
  );
}

/**
 * The title is the same for each error. The explanation below it appears only if the stream
 * recorded an error.
 */
function Failure({ streamMode, error }: { streamMode: StreamMode; error?: StreamError | null }) {
  const dispatch = useDispatch<Dispatch>();
  // Prepares the stream from the beginning, in the same mode. The screen ratio is read at the
  // press, so it fits the screen as it is then.
  const retry = () => dispatch(preparePublishStream({ streamMode, screenRatio: DeviceInfo.getCurrentFullScreenRatio() }));
  return (
    <View style={FLATTEN_STYLES.fullFlexCenterAll}>
      <View style={styles.failure}>
        <Text style={styles.failureTitle}>{commonErrors.livecamError}</Text>
        {error ? <Text style={styles.failureMessage}>{explainStreamError(error)}</Text> : null}
        <BorderedButton
          text={commonLabels.retry}
          textColor="white"
          borderColor="white"
          style={styles.button}
          onPress={() => void retry()}
        />
      </View>
    </View>
  );
}

/** The streamer's controls: the start button first, then camera, microphone, chat, requests and the button to end. */
export function LivecamPublisherControls(props: LivecamPublisherControlsProps) {
  const { streamerId, streamMode = CHAT_CAM_STREAM_MODE_CHATCAM, onStartPublish, onMessageButtonPress, style } = props;
  const dispatch = useDispatch<Dispatch>();
  // The record is undefined until a stream is prepared. Both flags below are then false, which is
  // why the row can read stream.audioEnable without a check.
  const stream = useSelector((state: RootState) => selectStream(state, streamerId));
  const isReady = stream?.status === CHAT_CAM_STATUS_READY;
  const isOnAir = stream?.status === CHAT_CAM_STATUS_STREAMING;

  function start() {
    // Doesn't wait for the result: a later failure reaches this component as the error status of
    // the stream.
    dispatch(publishStream());
    onStartPublish?.();
  }

  // Comes before the normal panel, so a failed stream offers neither the start button nor the
  // camera controls.
  if (stream?.status === CHAT_CAM_STATUS_ERROR) {
    return (
      <View style={[FULL_FLEX, style]}>
        <Failure streamMode={streamMode} error={stream.error} />
      </View>
    );
  }
  return (
    <View style={[styles.panel, style]}>
      {isReady ? (
        <BorderedButton
          text={commonLabels.startLivecam}
          textColor="white"
          backgroundColor={PRIMARY}
          borderColor={PRIMARY_DARK}
          style={[styles.button, styles.start]}
          onPress={start}
        />
      ) : null}
      {isReady || isOnAir ? (
        <ControlRow>
          <ControlButton
            icon="camera-retake-outline"
            accessibilityLabel={spokenLabels.switchCamera}
            soundEnabled
            onPress={() => dispatch(changeLocalCamera())}
          />
          {streamMode === CHAT_CAM_STREAM_MODE_LIVECAM ? <MicrophoneButton isOn={stream.audioEnable} /> : null}
          <RoomChatButton {...{ streamerId, streamMode }} soundEnabled onPress={onMessageButtonPress} />
          <ChatcamRequestIndicator size={CONTROL_SIZE} style={styles.requests} />
          <LivecamPartyRequestButton size={CONTROL_SIZE} style={styles.requests} />
          <View style={FULL_FLEX} />
          {isOnAir ? (
            <BorderedButton
              text={commonLabels.finish}
              textColor="white"
              borderColor="white"
              style={styles.finish}
              onPress={() => confirmEnd(() => dispatch(dismissLivecamModal()))}
            />
          ) : null}
        </ControlRow>
      ) : null}
    </View>
  );
}

/**
 * The request buttons have a minimum of 44 in both directions, so they stay easy to hit around an
 * icon of 28. The panel pushes its content to the bottom, which puts the start button just above
 * the row.
 */
const styles = StyleSheet.create({
  panel: { flex: 1, justifyContent: 'flex-end' },
  button: { minHeight: 44, paddingHorizontal: MARGIN_H_LARGE },
  start: { alignSelf: 'center', marginBottom: 2 * MARGIN_V },
  requests: { ...FLATTEN_STYLES.centerAllContainer, minWidth: 44, minHeight: 44 },
  finish: { marginRight: MARGIN_H, paddingHorizontal: 2 * MARGIN_H },
  // readable on a picture of any colour
  failure: {
    alignItems: 'center',
    gap: 2 * MARGIN_V,
    margin: MARGIN_H_LARGE,
    padding: MARGIN_H_LARGE,
    borderRadius: BORDER_RADIUS_MEDIUM,
    backgroundColor: BLACK_80,
  },
  failureTitle: { ...FLATTEN_STYLES.h6Text, color: TEXT_WHITE_PRIMARY, textAlign: 'center' },
  failureMessage: { ...FLATTEN_STYLES.captionText, color: TEXT_WHITE_SECONDARY, textAlign: 'center' },
});
