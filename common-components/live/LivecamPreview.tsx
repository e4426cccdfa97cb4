/*
 * Shows a livecam inside a post, as a playing video or as a blurred avatar with a label. The
 * stream comes from the store, and useStream asks for it when needed; together with usePlaying,
 * its state decides whether a ChatCamViewer is mounted, and mounting one is what lets the stream
 * be watched. Over the picture lie a touch layer that opens the player and, while the stream is
 * live, an indicator that opens the viewer list.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View, type LayoutChangeEvent } from 'react-native';
import { useSelector } from 'react-redux';
import { FontAwesome } from 'common-components/icons/iconSets';
import { usePlaying } from 'common-components/media/usePlaying';
import { useOperation } from 'common-components/registries';
import { LIVECAM_COLOR } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V, RATIO_TV } from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { Blur } from 'platform/effects';
import { Image } from 'platform/images';
import { selectStream } from 'zelto-app-base/live/selectors';
import type { StreamInfo } from 'zelto-app-base/live/state';
import { getUserAvatarUrl } from 'zelto-app-base/model/addresses';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { CHAT_CAM_PRIVACY_PUBLIC, CHAT_CAM_STATUS_STREAMING } from 'zelto-app-base/model/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { ChatCamViewer, type ChatCamViewerProps } from './ChatCamViewer';
import { LiveStreamIndicator } from './LiveStreamIndicator';

/**
 * The omitted props have no use here: routeKey tells whether the screen is in front, and the
 * preview's own touch layer takes the presses.
 */
interface LivecamPreviewProps extends Omit<ChatCamViewerProps, 'active' | 'pressToOpenOverlay'> {
  playerId: string;
}

const BLUR = DeviceInfo.isAndroid ? 14 : 36;

/**
 * Both sides are 0 until the tile has been measured.
 */
interface StillProps {
  id: string;
  width: number;
  height: number;
  /** Describes the stream. */
  label?: string | null;
}

/** Blurred picture of the streamer. */
function Still({ id, width, height, label }: StillProps) {
  const token = useSelector(selectToken);
  // The shorter side sets the requested picture size: 180 for a tile of 320 by 180.
  const uri = getUserAvatarUrl(id, Math.min(width, height));
  const headers = token ? { 'X-ACCESS-TOKEN': token } : undefined;
  // The icon takes a fifth of the width, so 60 for 300. Before the first layout the width is 0,
  // and the size falls back to 20.
  return (
    <View style={FILL_FULL}>
      <Image source={{ uri, headers }} resizeMode="cover" style={styles.avatar} />
      <Blur blurType="dark" blurAmount={BLUR} style={[FILL_FULL, FLATTEN_STYLES.centerAllContainer]}>
        {label ? (
          <>
            <FontAwesome name="video-camera" size={0.2 * width || 20} color={LIVECAM_COLOR} />
            <Text style={styles.label}>{label}</Text>
          </>
        ) : null}
      </Blur>
    </View>
  );
}

/** Returns the stream and loads it at first, after another user has signed in, and when the store was cleared. */
function useStream(id: string): StreamInfo | undefined {
  const stream = useSelector((state: RootState) => selectStream(state, id));
  const token = useSelector(selectToken);
  const getChatcamInfo = useOperation('getChatcamInfo');
  // Token of the latest run of the effect. It is a ref because changing it must not cause a
  // render. It starts as undefined, which differs from a null token.
  const askedWith = useRef<string | null>(undefined);
  const isKnown = Boolean(stream);
  // The effect also runs when the requested stream arrives, and must not ask again then. First the
  // stream is unknown, so it asks and notes the token; on arrival the stream is known and the
  // token is the same, so it stays quiet. A new token, or a stream that vanishes from the store,
  // makes it ask again.
  useEffect(() => {
    const isAnswer = isKnown && askedWith.current === token;
    askedWith.current = token;
    if (!isAnswer) void getChatcamInfo({ id });
  }, [getChatcamInfo, id, token, isKnown]);
  return stream;
}

/** Narrower or wider videos are cropped to a square. */
const NARROWEST = 1 / RATIO_TV;

/** The livecam of a post. Plays while the user is on the post, if no passcode or request is needed. */
export function LivecamPreview({ playerId, style, ...viewer }: LivecamPreviewProps) {
  // Both stay in viewer as well, because ChatCamViewer needs them too.
  const { id, routeKey } = viewer;
  const stream = useStream(id);
  const isPlaying = usePlaying({ routeKey, playerId });
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  const openChatCamPlayer = useOperation('openChatCamPlayer');
  const openChatcamViewerList = useOperation('openChatcamViewerList');

  // Square until the stream reports its ratio.
  const ratio = stream?.ratio ?? 1;
  const isFilled = ratio >= NARROWEST && ratio <= RATIO_TV;
  // A missing or empty mode counts as public. Any other mode is open only once the status is
  // streaming.
  const isOpen =
    (stream?.subscribeMode || CHAT_CAM_PRIVACY_PUBLIC) === CHAT_CAM_PRIVACY_PUBLIC ||
    stream?.status === CHAT_CAM_STATUS_STREAMING;
  // Compared with false, so a stream that hasn't been loaded doesn't count as ended.
  const isOver = stream?.alive === false;
  // When this turns false, the viewer is unmounted, and its cleanup reports that the view has left
  // the stream.
  const hasViewer = Boolean(stream) && !isOver && isPlaying && isOpen;
  const label = isOver ? commonLabels.ended : commonSentences.broadcastingLivecam;
  function measure({ nativeEvent: { layout } }: LayoutChangeEvent) {
    // Equal sizes are skipped to save a render.
    if (layout.width !== width || layout.height !== height) setSize({ width: layout.width, height: layout.height });
  }
  // The order of the children is their order in depth. The touch layer covers the video, and the
  // indicator comes after it, or its own press would open the player instead. With a ratio outside
  // the range the tile is square and the still remains behind the video without a label: at 0.4, a
  // tile of 300 by 300 holds a video of 120 by 300.
  return (
    <View style={[styles.tile, style, { aspectRatio: isFilled ? ratio : 1 }]} onLayout={measure}>
      {hasViewer && isFilled ? null : <Still {...{ id, width, height }} label={hasViewer ? null : label} />}
      {hasViewer ? (
        <ChatCamViewer {...viewer} style={[ratio < 1 ? styles.asHigh : styles.asWide, { aspectRatio: ratio }]} />
      ) : null}
      <Touchable
        accessibilityLabel={label}
        hitSlop={null}
        style={FILL_FULL}
        onPress={() => openChatCamPlayer({ streamerId: id, initTabIndex: 0 })}
      />
      {stream && !isOver ? (
        <LiveStreamIndicator
          streamMode={stream.streamMode}
          viewCount={stream.noSubscribers}
          startTime={stream.startedTime}
          subcriberIdSet={stream.subcriberIdSet}
          onPress={() => openChatcamViewerList({ streamerId: id })}
          style={styles.indicator}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { ...FLATTEN_STYLES.centerAllContainer, overflow: 'hidden' },
  avatar: { width: '100%', height: '100%' },
  label: { ...FLATTEN_STYLES.h5Text, marginTop: MARGIN_V, marginHorizontal: MARGIN_H, color: 'white', textAlign: 'center' },
  asHigh: { height: '100%' },
  asWide: { width: '100%' },
  indicator: { position: 'absolute', top: MARGIN_V, alignSelf: 'center' },
});
