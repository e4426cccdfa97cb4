import { memo, useEffect, useRef, useState, type ComponentType, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { useAppSelector, useOperation } from 'common-components/registries';
import { BLACK_70, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FILL_FULL, FILL_FULL_CENTER_ALL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { Size } from 'platform/device';
import { useOnScreen } from 'platform/inView';
import { useSelectorAlways } from 'platform/navigation';
import { StreamView } from 'platform/webrtc';
import { isReconnecting } from 'zelto-app-base/live/model/presence';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { isCamera, type StreamInfo } from 'zelto-app-base/live/state';
import type { LiveView } from 'zelto-app-base/live/watching/keeper';
import { APP_STATE_ACTIVE, NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import {
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamMode,
} from 'zelto-app-base/model/streams';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, playerLabels } from 'zelto-app-base/strings/common';
import { liveStrings } from 'zelto-app-base/strings/live';

interface ViewerSettings {
  /** Owner of the camera. */
  id: string;
  style?: StyleProp<ViewStyle>;
  /** Whether the screen is in front. */
  active?: boolean;
  activityIndicatorColor?: string;
  resizeMode?: 'contain' | 'cover';
  /** Shows and watches only streams with this mode. */
  preferStreamMode?: StreamMode;
  /**
   * Whether to play the sound. Several views can share a stream; it plays sound while at least one of them wants it.
   */
  initAudioEnable?: boolean;
  /** When to start watching automatically. */
  autoPlay?: 'none' | 'always' | 'wifi';
  /** Shown while there is no picture. */
  EmptyComponent?: ComponentType<EmptyViewerProps>;
  /** Whether a press opens the stream in its own window. */
  pressToOpenOverlay?: boolean;
  /** Read only once. If false, the view shows no picture, watches nothing and doesn't count as a viewer. */
  previewable?: boolean;
}

export interface PureChatCamViewerProps extends ViewerSettings {
  stream?: StreamInfo;
  appState?: string;
  /** When the app last came to the front. */
  lastActiveTime?: number;
  networkType?: string;
  token?: string | null;
  /** Called when this view can show the stream. */
  onWatch?(view: LiveView): void;
  /** Called when it no longer can. */
  onLeave?(view: LiveView): void;
  /** For the placeholder: connects at once after a failure. */
  onRetry?(): void;
  /** For the placeholder: asks the streamer for access. */
  onRequestChatcam?(): void;
  openLivecamPlayer?(): void;
  openChatcamBalloon?(): void;
}

export type EmptyViewerProps = PureChatCamViewerProps & Size;

const isWatchedStream = (stream?: StreamInfo) => stream?.streamType === CHAT_CAM_TYPE_SUBCRIBERS && stream.alive;

/** Least width of a picture with a label, in points. */
const LABEL_WIDTH = 180;

/** Shown on top of the last picture while reconnecting. */
function ReconnectingSign({ isLabelled }: { isLabelled: boolean }) {
  return (
    <View accessibilityLabel={liveStrings.reconnecting} style={[FILL_FULL_CENTER_ALL, styles.untouchable]}>
      <View style={styles.hint}>
        <ActivityIndicator size="small" color="white" />
        {isLabelled ? <Text style={styles.hintText}>{liveStrings.reconnecting}</Text> : null}
      </View>
    </View>
  );
}

/** Phones play sound only after the user has touched the page. */
function SoundHint() {
  return (
    <View style={[FILL_FULL_CENTER_ALL, styles.untouchable]}>
      <View style={styles.hint}>
        <MaterialCommunityIcons name="volume-off" size={16} color="white" />
        <Text style={styles.hintText}>{playerLabels.unmute}</Text>
      </View>
    </View>
  );
}

/** Shows a live camera, and reports when it can. The application connects to the stream as long as it has such views. */
export function PureChatCamViewer(props: PureChatCamViewerProps) {
  const { id, stream, style, initAudioEnable = false, preferStreamMode, EmptyComponent, pressToOpenOverlay = false } = props;
  const { active = true, appState = APP_STATE_ACTIVE, activityIndicatorColor = TEXT_BLACK_HINT_DISABLE } = props;
  const [previewable] = useState(props.previewable ?? true);
  const [size, setSize] = useState<Size>({ width: 0, height: 0 });
  const [isSoundRefused, setSoundRefused] = useState(false);
  const view = useRef<View>(null);
  const isOnScreen = useOnScreen(view);

  const isOwn = isCamera(stream);
  const isExpected = !preferStreamMode || preferStreamMode === stream?.streamMode;
  // a stream with sound continues under another screen
  const isSeenOrHeard = active || stream?.streamMode === CHAT_CAM_STREAM_MODE_LIVECAM;
  const isOn = previewable && (isOwn || (isOnScreen && isSeenOrHeard));
  const { autoPlay, networkType, onWatch, onLeave } = props;
  const mayConnect = autoPlay === 'always' || (autoPlay === 'wifi' && networkType === NETWORK_STATE_WIFI);
  const attempt = isOwn && isExpected ? stream.attempt : undefined;
  useEffect(() => {
    if (!isOn) return undefined;
    const liveView = {
      streamerId: id,
      streamMode: preferStreamMode,
      autoPlay: mayConnect,
      wantsSound: initAudioEnable,
      attempt,
    };
    onWatch?.(liveView);
    return () => onLeave?.(liveView);
  }, [id, isOn, preferStreamMode, mayConnect, initAudioEnable, attempt, onWatch, onLeave]);

  function drawContent(): ReactNode {
    if (isOwn || isWatchedStream(stream)) {
      const { streamMode, facing, audioEnable, stream: media } = stream!;
      if (!size.width || !size.height || appState !== APP_STATE_ACTIVE) {
        return <ActivityIndicator color={activityIndicatorColor} style={FILL_FULL} />;
      }
      if (previewable && isExpected && media && (isOwn || isSeenOrHeard)) {
        const isMuted = isOwn || streamMode === CHAT_CAM_STREAM_MODE_CHATCAM || !initAudioEnable || !audioEnable;
        return (
          <>
            <StreamView
              key={props.lastActiveTime}
              stream={media}
              objectFit={props.resizeMode}
              mirror={isOwn && facing}
              muted={isMuted}
              onSoundRefused={() => setSoundRefused(true)}
              onSoundPlay={() => setSoundRefused(false)}
              style={FILL_FULL}
            />
            {isSoundRefused && !isMuted && !isReconnecting(stream!) ? <SoundHint /> : null}
            {isReconnecting(stream!) ? <ReconnectingSign isLabelled={size.width >= LABEL_WIDTH} /> : null}
          </>
        );
      }
    }
    return EmptyComponent && <EmptyComponent {...props} {...size} />;
  }

  const content = drawContent();
  function measure({ nativeEvent: { layout } }: LayoutChangeEvent) {
    const { width, height } = layout;
    if (content && (width !== size.width || height !== size.height)) setSize({ width, height });
  }
  // without content it takes no space, but still detects whether its place is visible
  const frame = { ref: view, style: content ? [styles.view, style] : styles.place, onLayout: measure, children: content };
  if (!pressToOpenOverlay) return <View {...frame} />;
  const isChatcam = stream?.streamMode === CHAT_CAM_STREAM_MODE_CHATCAM;
  function open() {
    if (isOwn || !stream) return;
    if (isChatcam) props.openChatcamBalloon?.();
    else props.openLivecamPlayer?.();
  }
  const name = isChatcam ? commonLabels.viewChatcam : commonLabels.viewLivecam;
  return <Touchable accessibilityLabel={name} {...frame} onPress={open} />;
}

export interface ChatCamViewerProps extends ViewerSettings {
  /** Id of the screen that contains it, which determines whether it is active. */
  routeKey?: string;
}

/** `PureChatCamViewer` connected to the store. */
export const ChatCamViewer = memo(function ChatCamViewer({ routeKey, ...settings }: ChatCamViewerProps) {
  const { id } = settings;
  const isInFront = useSelectorAlways((state: RootState) => state.navigationState.currentComponentId === routeKey);
  const watchStream = useOperation('watchStream');
  const leaveStream = useOperation('leaveStream');
  const retryStream = useOperation('retryStream');
  const requestChatcam = useOperation('requestChatcam');
  const openChatCamPlayer = useOperation('openChatCamPlayer');
  const openChatcamBalloon = useOperation('openChatcamBalloon');
  return (
    <PureChatCamViewer
      {...settings}
      active={routeKey ? isInFront : settings.active}
      stream={useSelector((state: RootState) => selectChatCamStreamMap(state).get(id))}
      appState={useAppSelector('selectCurrentAppState')}
      lastActiveTime={useAppSelector('selectAppLastActiveTime')}
      networkType={useAppSelector('selectNetworkType')}
      token={useSelector(selectToken)}
      onWatch={watchStream}
      onLeave={leaveStream}
      onRetry={() => void retryStream({ streamerId: id })}
      onRequestChatcam={() => void requestChatcam({ streamerId: id })}
      openLivecamPlayer={() => openChatCamPlayer({ streamerId: id, initTabIndex: 0 })}
      openChatcamBalloon={() => openChatcamBalloon({ streamerId: id, initialPosition: 'bottom' })}
    />
  );
});

const styles = StyleSheet.create({
  view: { alignItems: 'stretch', justifyContent: 'center' },
  place: { position: 'absolute' },
  untouchable: { pointerEvents: 'none' },
  hint: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    gap: PADDING_H / 2,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V / 2,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: BLACK_70,
  },
  hintText: { ...FLATTEN_STYLES.captionText, color: 'white' },
});
