/*
 * Draws a round badge for a person's stream and opens the stream when pressed. The exported part
 * looks up the stream and renders nothing unless it is alive; the inner part can therefore rely on
 * a live record. The mode of the stream decides the icon, the label and where a press leads, while
 * its privacy decides the colour and the small key.
 */
import { memo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { useOperation } from 'common-components/registries';
import { CHAT_CAM_INACTIVE_COLOR, PRIMARY, TEMPERATURE_65 } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import type { StreamInfo } from 'zelto-app-base/live/state';
import {
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_PRIVACY_REQUEST,
  CHAT_CAM_STREAM_MODE_CHATCAM,
} from 'zelto-app-base/model/streams';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { StreamModeIcon } from './StreamModeIcon';

interface StreamStatusBadgeProps {
  streamerId: string;
  size?: number;
  /** Whether the badge can't be pressed. */
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The colour shows how easily the user can watch. */
function colorOf(subscribeMode: StreamInfo['subscribeMode']): string {
  // Request and passcode share a colour; the key on the badge tells them apart. An unknown or
  // missing mode gets the inactive colour.
  switch (subscribeMode) {
    case CHAT_CAM_PRIVACY_PUBLIC:
      return PRIMARY;
    case CHAT_CAM_PRIVACY_REQUEST:
    case CHAT_CAM_PRIVACY_PASSCODE:
      return TEMPERATURE_65;
    default:
      return CHAT_CAM_INACTIVE_COLOR;
  }
}

interface BadgeProps extends Pick<StreamStatusBadgeProps, 'disabled' | 'style'> {
  stream: StreamInfo;
  size: number;
}

/**
 * Separate from the exported component so that the operations are looked up just for people who
 * are live.
 */
function Badge({ stream, size, disabled, style }: BadgeProps) {
  const openChatcamBalloon = useOperation('openChatcamBalloon');
  const openChatCamPlayer = useOperation('openChatCamPlayer');
  const { streamerId, streamMode, streamType, subscribeMode } = stream;
  const isChatcam = streamMode === CHAT_CAM_STREAM_MODE_CHATCAM;
  const label = isChatcam ? commonLabels.viewChatcam : commonLabels.viewLivecam;
  // Leaves one point free on each side: a size of 36 gives a disc of 34 and an icon of 21.6. A
  // radius as large as the diameter still gives a circle.
  const diameter = size - 2;
  const disc = { width: diameter, height: diameter, borderRadius: diameter, backgroundColor: colorOf(subscribeMode) };
  const square = [styles.square, { width: size, height: size }, style];
  const content = (
    <>
      <View style={[styles.disc, disc]}>
        <StreamModeIcon mode={streamMode} size={0.6 * size} color="white" />
      </View>
      {subscribeMode === CHAT_CAM_PRIVACY_PASSCODE ? (
        <MaterialCommunityIcons name="shield-key" size={16} color="black" style={styles.key} />
      ) : null}
    </>
  );

  // Keeps the same square without a touchable, so turning the press off doesn't shift the layout.
  if (disabled) return <View style={square}>{content}</View>;
  // A chatcam opens in the floating balloon; any other mode, even an unknown one, goes to the
  // player.
  function watch() {
    if (isChatcam) void openChatcamBalloon({ streamerId, streamType, initialPosition: 'bottom' });
    else void openChatCamPlayer({ streamerId });
  }
  return (
    <Touchable accessibilityLabel={label} style={square} onPress={watch}>
      {content}
    </Touchable>
  );
}

/** Opens a person's live stream. Hidden if they are not live. */
export const StreamStatusBadge = memo(function StreamStatusBadge({
  streamerId,
  size = 36,
  disabled = false,
  style,
}: StreamStatusBadgeProps) {
  // Selects this person's record alone, so changes to other streams don't redraw the badge while
  // the record stays the same object.
  const stream = useSelector((state: RootState) => selectChatCamStreamMap(state).get(streamerId));
  return stream?.alive ? <Badge stream={stream} size={size} disabled={disabled} style={style} /> : null;
});

/**
 * The key is placed against the square, not the disc, so it sits in the corner and overlaps the
 * edge of the circle.
 */
const styles = StyleSheet.create({
  square: FLATTEN_STYLES.centerAllContainer,
  disc: FLATTEN_STYLES.centerAllContainer,
  key: { position: 'absolute', left: 0, bottom: 0 },
});
