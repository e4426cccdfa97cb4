/*
 * Shows a horizontal row of live videos for one room. The streamers are worked out from three
 * parts of the store: the attachments of the conversation, the map of streams and the user's own
 * camera. The row measures its own height first and derives the tile size from it, so the tiles
 * appear after the first layout. Users with the permission to control pins also get buttons on the
 * tiles for sound and unpinning.
 */
import { sortBy } from 'es-toolkit';
import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { useOperation } from 'common-components/registries';
import { BLACK_50 } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { alert } from 'platform/dialogs';
import { ScrollView } from 'platform/lists';
import { hasConversationPermission } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectCamera, selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { MEDIA_TYPE_CHATCAM, USER_PERMISSION_CONTROL_PIN_CHAT_CAM } from 'zelto-app-base/model/domain';
import { CHAT_CAM_STREAM_MODE_LIVECAM } from 'zelto-app-base/model/streams';
import type { RootState } from 'zelto-app-base/store/types';
import { commonAlertStrings, commonLabels, playerLabels } from 'zelto-app-base/strings/common';
import { ChatCamViewer, type EmptyViewerProps } from './ChatCamViewer';
import { RingedAvatar } from './RingedAvatar';

interface ViewerPlace {
  /** Id of the screen that shows them. */
  routeKey?: string;
  /**
   * Handed on to the viewers unchanged, like the other fields here except the ratio, which sets
   * the tile width.
   */
  active?: boolean;
  /** Width divided by height. */
  viewerRatio?: number;
}

interface PinnedChatCamStripProps extends ViewerPlace {
  /** The room with the pinned cameras. */
  id: string;
  style?: StyleProp<ViewStyle>;
}

/** The streamers whose live cameras are pinned beside the main one, in order, and the user while they wait for it. */
function findPinnedStreamers(state: RootState, roomId: string): string[] {
  const streams = selectChatCamStreamMap(state);
  // A missing order counts as 0 and is dropped, like an explicit 0. An attachment also needs a
  // stream that is alive and in livecam mode, so a pin whose stream has ended vanishes from the
  // row while the attachment stays.
  const pins = (selectConversations(state)?.get(roomId)?.attachments ?? []).flatMap(({ type, streamerId, order = 0 }) => {
    const stream = streamerId ? streams.get(streamerId) : undefined;
    const isOnAir = stream?.alive && stream.streamMode === CHAT_CAM_STREAM_MODE_LIVECAM;
    return isOnAir && type === MEDIA_TYPE_CHATCAM && order > 0 ? [{ id: stream.streamerId, order }] : [];
  });
  const camera = selectCamera(state);
  // The user's own camera counts once it is alive and was started for this room, even if no
  // attachment names it yet.
  const waiting = camera?.alive && camera.party === roomId ? [camera.streamerId] : [];
  // The set keeps the first occurrence, so a pinned user holds their pinned place and isn't shown
  // twice. Pins b (order 2) and a (order 1) with the user's camera a give a, b; with the camera c
  // they give a, b, c.
  return Array.from(new Set([...sortBy(pins, ['order']).map(({ id }) => id), ...waiting]));
}

/**
 * The shorter side is used so that the round avatar fits in tiles of any ratio.
 */
function EmptyChatCamViewer({ id, width, height }: EmptyViewerProps) {
  return (
    <View style={styles.empty}>
      <RingedAvatar id={id} size={Math.min(width, height)} />
    </View>
  );
}

/** Buttons for users who may change the pinned cameras. */
function PinControls({ roomId, streamerId }: { roomId: string; streamerId: string }) {
  // Undefined if the stream has left the map; the button then offers to unmute.
  const isHeard = useSelector((state: RootState) => selectChatCamStreamMap(state).get(streamerId)?.audioEnable);
  const setSubcriptionStreamAudio = useOperation('setSubcriptionStreamAudio');
  const unpinConversationAttachment = useOperation('unpinConversationAttachment');
  // Unpinning waits for the second button of the dialog; closing the dialog changes nothing.
  function confirmUnpinning() {
    const unpin = () => void unpinConversationAttachment({ conversationId: roomId, id: streamerId, type: MEDIA_TYPE_CHATCAM });
    alert({
      ...commonAlertStrings.unpinChatCam,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.unpin, onPress: unpin },
      ],
    });
  }
  return (
    <>
      <Touchable
        accessibilityLabel={isHeard ? playerLabels.mute : playerLabels.unmute}
        hitSlop={TOUCH_MARGIN}
        style={styles.sound}
        onPress={() => void setSubcriptionStreamAudio(streamerId, !isHeard)}
      >
        <MaterialCommunityIcons name={isHeard ? 'volume-high' : 'volume-off'} size={16} color="white" />
      </Touchable>
      <Touchable accessibilityLabel={commonLabels.unpin} hitSlop={TOUCH_MARGIN} style={styles.unpin} onPress={confirmUnpinning}>
        <MaterialIcons name="close" size={16} color="white" />
      </Touchable>
    </>
  );
}

/** The pinned livecams of a room beside the main one, in a row. */
export function PinnedChatCamStrip({ id, viewerRatio = 1, style, ...place }: PinnedChatCamStripProps) {
  // The selector builds a new array on each run. Comparing the items keeps unrelated store changes
  // from redrawing the row.
  const streamerIds = useSelector((state: RootState) => findPinnedStreamers(state, id), shallowEqual);
  const canControl = useSelector((state: RootState) =>
    hasConversationPermission(selectConversations(state)?.get(id), USER_PERMISSION_CONTROL_PIN_CHAT_CAM),
  );
  // Stays 0 until the outer view has been laid out. No tiles are drawn before that, because their
  // height would come out negative.
  const [height, setHeight] = useState(0);
  // Must stay below the hooks, which have to run in the same order on each render.
  if (!streamerIds.length) return null;
  // The tile has half of MARGIN_V above and half below, so the whole margin is taken off the
  // measured height. A ratio of 1.5 with 80 points left gives a tile 120 wide and 80 high.
  const tile = { height: height - MARGIN_V, width: (height - MARGIN_V) * viewerRatio };
  return (
    <View style={style} onLayout={({ nativeEvent: { layout } }) => setHeight(layout.height)}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false}>
        {(height ? streamerIds : []).map((streamerId) => (
          <View key={streamerId} style={[styles.tile, tile]}>
            <ChatCamViewer
              {...place}
              id={streamerId}
              autoPlay="always"
              initAudioEnable
              EmptyComponent={EmptyChatCamViewer}
              style={FILL_FULL}
            />
            {canControl ? <PinControls roomId={id} streamerId={streamerId} /> : null}
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

/** Enlarges the touch area of the small buttons. */
const TOUCH_MARGIN = 12;

/**
 * Shared by both buttons, which add their own side. The disc is 20 points wide; the touch margin
 * of 12 on both sides brings the target to 44.
 */
const button: ViewStyle = {
  ...FLATTEN_STYLES.centerAllContainer,
  position: 'absolute',
  bottom: 2,
  width: 20,
  height: 20,
  borderRadius: 10,
  backgroundColor: BLACK_50,
};

const styles = StyleSheet.create({
  tile: {
    marginLeft: MARGIN_H,
    marginVertical: MARGIN_V / 2,
    borderRadius: BORDER_RADIUS_MEDIUM,
    overflow: 'hidden',
    backgroundColor: 'black',
  },
  empty: FLATTEN_STYLES.fullFlexCenterAll,
  sound: { ...button, left: 2 },
  unpin: { ...button, right: 2 },
});
