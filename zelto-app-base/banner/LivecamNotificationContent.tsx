/*
 * Draws the banner for someone who went live, with their name and either the playing video or a
 * status badge. It follows the stream in the store while it is on screen and calls `onEnd` when
 * the stream is over, so the parent can close it. The network type is followed too, so the video
 * gives way to the badge when the phone leaves Wi-Fi.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ChatCamViewer, type EmptyViewerProps } from 'common-components/live/ChatCamViewer';
import { RingedAvatar } from 'common-components/live/RingedAvatar';
import { StreamStatusBadge } from 'common-components/live/StreamStatusBadge';
import { ContactRow } from 'common-components/people/ContactRow';
import { PRIMARY_DARK, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import type { NOTIFICATION_TYPE_CHAT_CAM } from 'zelto-app-base/model/notifications';
import { selectNetworkType } from 'zelto-app-base/shell/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonSentences } from 'zelto-app-base/strings/common';
import type { TopNotificationFields } from './operations';
import { BANNER_CONTENT, PICTURE_SIZE } from './styles';

type Livecam = TopNotificationFields[typeof NOTIFICATION_TYPE_CHAT_CAM];

interface LivecamNotificationContentProps extends Livecam {
  onPress(streamerId: string): void;
  /** The livecam has ended. */
  onEnd(): void;
}

/**
 * Fills the viewer's place while it has no video to show. It is defined outside the banner because
 * a new component on each drawing would be mounted again every time.
 */
const Waiting = ({ id }: EmptyViewerProps) => <RingedAvatar id={id} size={PICTURE_SIZE} />;

/** Someone went live. Their video plays only on Wi-Fi. */
export function LivecamNotificationContent({ streamerId, onPress, onEnd }: LivecamNotificationContentProps) {
  // Every other network type, including an unknown one, counts as not being on Wi-Fi.
  const isOnWifi = useSelector(selectNetworkType) === NETWORK_STATE_WIFI;
  // Only an explicit `false` means over. A streamer who isn't in the map yet gives undefined, and
  // the banner stays open.
  const isOver = useSelector((state: RootState) => selectChatCamStreamMap(state).get(streamerId ?? '')?.alive === false);
  // Calls the latest `onEnd` without being a dependency of the effect. Otherwise a parent that
  // passes a new function on each drawing would be told of the same ending again.
  const end = useEffectEvent(onEnd);
  // Runs after drawing, and also the first time, so a stream that is already over is reported at
  // once.
  useEffect(() => {
    if (isOver) end();
  }, [isOver]);
  // Has to stay below the hooks, which React needs to run in the same order on each drawing.
  if (!streamerId) return null;
  return (
    <View style={[BANNER_CONTENT, styles.row]}>
      <ContactRow
        id={streamerId}
        avatarSize={PICTURE_SIZE}
        nameStyle={styles.name}
        renderBelow={() => <Text style={styles.text}>{commonSentences.isOnChatCam}</Text>}
        disabled={false}
        style={styles.streamer}
        onPress={onPress}
      />
      {isOnWifi ? (
        <ChatCamViewer id={streamerId} autoPlay="always" EmptyComponent={Waiting} style={styles.picture} />
      ) : (
        <StreamStatusBadge streamerId={streamerId} />
      )}
    </View>
  );
}

/**
 * The name takes the width that the video or badge leaves free. Hiding the overflow clips the
 * video to the rounded corners.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, paddingHorizontal: MARGIN_H },
  streamer: { flex: 1, alignSelf: 'stretch' },
  name: { ...FLATTEN_STYLES.body1Text, color: PRIMARY_DARK },
  text: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_SECONDARY },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderRadius: BORDER_RADIUS_MEDIUM, overflow: 'hidden' },
});
