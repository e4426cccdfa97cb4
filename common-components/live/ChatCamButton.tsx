/*
 * Draws a camera button from three things in the store: whether the user may publish, the current
 * stream and the number of requests. A starting stream fades the icon and disables the button, a
 * running one surrounds it with spreading discs, and requests add a dot in either state. An
 * accepted press passes the source and scopes to an operation that shows options, so the button
 * doesn't change the stream itself.
 */
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View, type Insets, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { BadgeDot } from 'common-components/indicators/BadgeDot';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { useOperation } from 'common-components/registries';
import { PRIMARY } from 'common-components/theme/colors';
import { HIT_SLOP_HALF, NAV_BAR_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { FILL_FULL_CENTER_ALL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { currentTime } from 'platform/clock';
import { mayPublishChatcam, mayPublishLivecam, selectCamera, selectChatcamRequests } from 'zelto-app-base/live/selectors';
import type { StreamInfo } from 'zelto-app-base/live/state';
import { elapsedSince } from 'zelto-app-base/model/dates';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import {
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_READY,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  type ChatCamPrivacyScope,
} from 'zelto-app-base/model/streams';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { AnimatedRing } from './AnimatedRing';

/** Where a stream is started from. */
export interface StreamSource {
  screen?: string;
  id?: string;
  conversationId?: string;
  conversationType?: string;
}

export interface StreamButtonProps {
  size?: number;
  tintColor?: string;
  style?: StyleProp<ViewStyle>;
  /**
   * Null is replaced by HIT_SLOP_HALF, whereas undefined is passed on to Touchable.
   */
  hitSlop?: Insets | null;
  source?: StreamSource;
  /** Who may watch the started stream. */
  scopes?: readonly ChatCamPrivacyScope[];
}

const PRESS_INTERVAL = 3 * TIME_SEC;
/** Shared by all these buttons, because each tab has one. */
let lastPressTime = -Infinity;

function acceptPress(): boolean {
  // Refused presses don't move the time. After a press at 0 s, those at 1 s and 2 s are dropped
  // and one at 3 s is accepted, even if it comes from another of these buttons.
  if (elapsedSince(lastPressTime) < PRESS_INTERVAL) return false;
  lastPressTime = currentTime();
  return true;
}

/**
 * The mode matters too: a stream of another mode with the same status leaves the button enabled.
 */
const isStarting = ({ streamMode, status }: StreamInfo) =>
  streamMode === CHAT_CAM_STREAM_MODE_CHATCAM && (status === CHAT_CAM_STATUS_INITIALIZING || status === CHAT_CAM_STATUS_READY);

const mayPublish = (state: RootState) => mayPublishChatcam(state) || mayPublishLivecam(state);

/** Starts the user's own stream. While one is active, shows its state and the requests to watch. */
export const ChatCamButton = memo(function ChatCamButton({
  size = NAV_BAR_BUTTON_SIZE,
  tintColor = PRIMARY,
  style,
  hitSlop,
  source,
  scopes,
}: StreamButtonProps) {
  const isAllowed = useSelector(mayPublish);
  const stream = useSelector(selectCamera);
  // Selects the number instead of the collection, so that only a changed count causes a redraw. A
  // missing collection counts as 0.
  const requestCount = useSelector((state: RootState) => selectChatcamRequests(state)?.size ?? 0);
  const showOptions = useOperation('showChatcamButtonOptions');
  // Must stay below the hooks, because React needs the same hooks in each render, also when the
  // permission changes.
  if (!isAllowed) return null;

  const isBusy = stream ? isStarting(stream) : false;
  const isLive = stream?.status === CHAT_CAM_STATUS_STREAMING;
  // At size 24 the box measures 38.4. While live, the touchable grows to 48 and extends 4.8 beyond
  // the box on each side, but the box keeps its size, so nothing around it moves.
  const box = { width: 1.6 * size, height: 1.6 * size };
  // The dot shows no number, so the label tells the count to screen readers.
  const button = (
    <Touchable
      accessibilityLabel={
        requestCount > 0 ? `${commonLabels.chatcam}, ${commonLabels.requests}: ${requestCount}` : commonLabels.chatcam
      }
      aria-busy={isBusy}
      style={[styles.centred, isLive ? { width: 2 * size, height: 2 * size } : box]}
      // top bars set no enlarged touch area, but fingers need one
      hitSlop={hitSlop === null ? HIT_SLOP_HALF : hitSlop}
      disabled={isBusy}
      soundEnabled
      onPress={() => acceptPress() && void showOptions({ source, scopes })}
    >
      <View style={isBusy && styles.faded}>
        <AppIcon name="chatcam" size={size} color={tintColor} />
      </View>
      {isBusy ? <ActivityIndicator color={tintColor} style={FILL_FULL_CENTER_ALL} /> : null}
    </Touchable>
  );
  // The button has another parent while live, so React mounts it anew when the stream starts or
  // stops running. State kept inside it would be lost then, unlike the press time, which belongs
  // to the module.
  return (
    <LoginGuard style={style}>
      <View style={[styles.centred, box]}>
        {isLive ? (
          <AnimatedRing
            animationType="spread"
            animationDuration={2 * TIME_SEC}
            borderColor={tintColor}
            style={[styles.centred, box]}
          >
            {button}
          </AnimatedRing>
        ) : (
          button
        )}
        {requestCount > 0 ? <BadgeDot size={10} style={[styles.dot, { top: 0.3 * size, right: 0.3 * size }]} /> : null}
      </View>
    </LoginGuard>
  );
});

/**
 * The dot lies over the button and lets touches through, so that pressing it works like pressing
 * the icon.
 */
const styles = StyleSheet.create({
  centred: FLATTEN_STYLES.centerAllContainer,
  faded: { opacity: 0.3 },
  dot: { position: 'absolute', pointerEvents: 'none' },
});
