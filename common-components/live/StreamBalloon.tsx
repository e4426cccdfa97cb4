/*
 * Keeps one live video in a draggable window above the screens. The outer component measures the
 * area, the middle one holds the position, the size and the reaction to taps, and the inner one
 * draws the video and its controls. The user's own stream and a watched one behave differently:
 * the first shrinks and grows, the second opens or is thrown away. Open balloons share a list,
 * which a new one reads when it picks its starting place and then joins.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { BadgeDot } from 'common-components/indicators/BadgeDot';
import { runOperation, useOperation } from 'common-components/registries';
import { BLACK_50, TEXT_WHITE_HINT_DISABLE } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, BORDER_RADIUS_SMALL, PADDING_H } from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { Size } from 'platform/device';
import { Draggable, FloatingArea, type DraggableHandle } from 'platform/draggable';
import { Gradient } from 'platform/effects';
import { mayWatch } from 'zelto-app-base/live/model/presence';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import type { StreamInfo } from 'zelto-app-base/live/state';
import {
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_PUBLISHERS,
  CHAT_CAM_TYPE_SUBCRIBERS,
  type StreamMode,
  type StreamType,
} from 'zelto-app-base/model/streams';
import { selectShownName } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { DISMISS, getBalloonPlaces, getBalloonSize, getFirstPlace, getOppositePlace } from './balloonPlaces';
import { addBalloon, listBalloons } from './balloons';
import { ChatCamViewer } from './ChatCamViewer';
import { ChatcamRequestIndicator } from './ChatcamRequestIndicator';
import { LiveStreamIndicator } from './LiveStreamIndicator';
import { NoPicture } from './NoPicture';
import { RESIZE_TIME, useMinimizing } from './useMinimizing';

export interface BalloonProps {
  /** Id of the overlay. */
  componentId: string;
  /**
   * Without it no stream is looked up, no video is drawn and the balloon doesn't join the shared
   * list.
   */
  streamerId?: string;
  /**
   * Tells whether the balloon is the user's own before the stream itself is in the store.
   */
  streamType?: StreamType;
  /** "top" or "bottom", on the right side. */
  initialPosition?: string;
  /** Whether to play the sound of a watched stream. */
  initAudioEnable?: boolean;
}

interface StreamBalloonProps extends BalloonProps {
  streamMode?: StreamMode;
  /** Number of unseen messages from the streamer. */
  unseenCount: number;
  /** Called when another user's balloon is tapped. */
  onOpen(): void;
  /**
   * If missing, the viewer indicator gets no press handler.
   */
  onPressIndicator?(): void;
}

interface ContentProps extends StreamBalloonProps {
  stream?: StreamInfo;
  minimized: boolean;
  onPress(): void;
  onOpenSheet(): void;
}

/**
 * Runs the operation by name without a hook, so it can also be used in callbacks that the shared
 * list keeps.
 */
const dismissBalloon = (componentId: string) => void runOperation('dismissChatcamBalloon', { componentId });

/** The video with its controls. */
function Content({ stream, minimized, onPress, onOpenSheet, ...props }: ContentProps) {
  const { componentId, streamMode, unseenCount, onPressIndicator, initAudioEnable = true } = props;
  const isMine = useSelector(selectUserId) === props.streamerId;
  const name = useSelector((state: RootState) => selectShownName(state, props.streamerId));
  const closeCamStream = useOperation('closeCamStream');
  // Closes the user's own stream as well as the window; for a watched stream just the window goes
  // from here. The type comes from the stored stream. Closing isn't awaited, so the window goes at
  // once.
  function close() {
    // the user must never be live without seeing it
    if (stream?.streamType === CHAT_CAM_TYPE_PUBLISHERS) void closeCamStream({ streamerId: stream.streamerId });
    dismissBalloon(componentId);
  }
  // The caller's handler runs first, then the sheet handling of the minimizing hook.
  function openViewers() {
    onPressIndicator?.();
    onOpenSheet();
  }
  // Being alive isn't enough: while the stream still connects, the indicator with time and viewers
  // is held back.
  const isOnAir = stream?.alive && stream.status === CHAT_CAM_STATUS_STREAMING;
  // Later children lie on top. The transparent touchable covers the video and takes the taps,
  // while the controls after it stay reachable. The upper row lets touches between its buttons
  // fall through to that touchable.
  return (
    <>
      {stream ? (
        <ChatCamViewer
          id={stream.streamerId}
          autoPlay="always"
          initAudioEnable={initAudioEnable}
          activityIndicatorColor={TEXT_WHITE_HINT_DISABLE}
          EmptyComponent={NoPicture}
          style={FILL_FULL}
        />
      ) : null}
      <Touchable accessibilityLabel={isMine ? commonLabels.chatCam : name} hitSlop={null} style={FILL_FULL} onPress={onPress} />
      {minimized ? null : (
        <View pointerEvents="box-none" style={styles.upperRow}>
          <Gradient colors={[BLACK_50, 'transparent']} style={styles.shade} />
          <View style={styles.side} />
          <View pointerEvents="box-none" style={styles.indicator}>
            {isOnAir ? (
              <LiveStreamIndicator
                appearance="simple"
                streamMode={streamMode}
                startTime={stream.startedTime}
                viewCount={stream.noSubscribers}
                onPress={onPressIndicator && openViewers}
              />
            ) : null}
          </View>
          <CloseButton appearanceType="icon-background" size={16} tintColor="white" style={styles.side} onPress={close} />
        </View>
      )}
      {!minimized && unseenCount > 0 ? (
        <Touchable accessibilityLabel={commonLabels.messages} style={styles.messages} onPress={onPress}>
          <MaterialCommunityIcons name="message-text" size={15} color="white" />
          <BadgeDot size={7} style={styles.dot} />
        </Touchable>
      ) : null}
      {isMine ? <ChatcamRequestIndicator size={15} style={styles.requests} onOpen={onOpenSheet} /> : null}
    </>
  );
}

function FloatingStream({ area, ...props }: StreamBalloonProps & { area: Size }) {
  const { componentId, streamerId, streamType, initialPosition = 'top', onOpen } = props;
  // Stays undefined until the store knows the stream, so the balloon has to work without it.
  const stream = useSelector((state: RootState) => (streamerId ? selectChatCamStreamMap(state).get(streamerId) : undefined));
  const balloon = useRef<DraggableHandle>(null);
  // Gets the handle of the draggable window, and is told from the props, not the store, whether
  // this is the user's own stream.
  const { minimized, onDrag, onTap, onOpenSheet } = useMinimizing(streamType === CHAT_CAM_TYPE_PUBLISHERS, balloon);
  // False as long as the stream is unknown; the balloon is then treated like the user's own in its
  // places and taps.
  const isWatched = stream?.streamType === CHAT_CAM_TYPE_SUBCRIBERS;
  // Chosen once, on the first render, so later changes of the list or of the stream don't move the
  // start. If another balloon began at the wanted place, this one takes the opposite: two balloons
  // that both ask for "top" start apart. There is one such step, with no further search.
  const [firstPlace] = useState(() => {
    const place = getFirstPlace(initialPosition, !isWatched);
    return listBalloons().some((other) => other.firstPlace === place) ? getOppositePlace(place) : place;
  });
  // A layout effect joins the list before the frame is painted, so a balloon mounted afterwards
  // finds this place taken. What addBalloon returns serves as the cleanup, on unmounting or when
  // the id or place changes.
  useLayoutEffect(() => {
    if (!streamerId) return undefined;
    return addBalloon(streamerId, { componentId, firstPlace, dismiss: () => dismissBalloon(componentId) });
  }, [streamerId, componentId, firstPlace]);

  // Until the stream is known its ratio is passed as 0. The size follows the area and the
  // minimized state on each render.
  const size = getBalloonSize(area, stream?.ratio ?? 0, minimized);
  // A tap on the user's own balloon goes to the minimizing hook, and does nothing while there is
  // no stream. A tap on a watched one calls onOpen; if the stream is alive but access is missing,
  // the balloon is dismissed first. If it has ended, the balloon stays and onOpen still runs.
  function press() {
    if (!isWatched) return stream && onTap();
    // it would cover the dialog that asks for the passcode
    if (stream.alive && !mayWatch(stream)) dismissBalloon(componentId);
    onOpen();
  }
  // The snap points depend on whether the stream is watched. Landing on the dismissing one closes
  // the window without touching the stream.
  return (
    <Draggable
      ref={balloon}
      snapPoints={getBalloonPlaces(area, size, isWatched)}
      initialIndex={firstPlace}
      onDrag={onDrag}
      onSnap={({ id }) => id === DISMISS && dismissBalloon(componentId)}
      style={styles.place}
    >
      <View style={[styles.window, minimized && styles.minimizedWindow, size]}>
        <View style={[styles.content, minimized && styles.minimizedContent]}>
          <Content {...props} stream={stream} minimized={minimized} onPress={press} onOpenSheet={onOpenSheet} />
        </View>
      </View>
    </Draggable>
  );
}

/**
 * A live camera in a small window on top of all screens. The user's own becomes smaller and stays on screen; others can
 * be thrown off the screen.
 */
export function StreamBalloon(props: StreamBalloonProps) {
  // The area comes from a render function, so the part that needs it is a component of its own,
  // where hooks are allowed.
  return <FloatingArea>{(area) => <FloatingStream {...props} area={area} />}</FloatingArea>;
}

/**
 * Uses the same duration as the minimizing hook, so that the change of size and the hook's timing
 * stay in step.
 */
const resizing = {
  transitionProperty: 'width, height, opacity',
  transitionDuration: `${RESIZE_TIME}ms`,
  transitionTimingFunction: 'ease-in-out',
};

/**
 * Base for the two round buttons at the bottom; each adds its own side.
 */
const button: ViewStyle = {
  ...FLATTEN_STYLES.centerAllContainer,
  position: 'absolute',
  bottom: PADDING_H,
  width: 20,
  height: 20,
  borderRadius: 10,
  backgroundColor: BLACK_50,
};

/**
 * The window carries the shadow and the content inside does the clipping, because clipping on the
 * same view would cut the shadow off. Both need matching corners, also when minimized. The empty
 * side view is as wide as the close button, which keeps the indicator centred.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', top: 0, left: 0 },
  window: { ...FLATTEN_STYLES.shadow5, ...resizing, borderRadius: BORDER_RADIUS_MEDIUM },
  minimizedWindow: { borderRadius: BORDER_RADIUS_SMALL },
  content: { flex: 1, overflow: 'hidden', borderRadius: BORDER_RADIUS_MEDIUM, backgroundColor: 'black' },
  minimizedContent: { borderRadius: BORDER_RADIUS_SMALL, opacity: 0.6 },
  upperRow: { position: 'absolute', top: 0, left: 0, right: 0, ...FLATTEN_STYLES.rowContainer, alignItems: 'center' },
  indicator: { flex: 1, alignItems: 'center' },
  // keeps the white icons visible on a white picture
  shade: { ...FLATTEN_STYLES.fillFull, bottom: -PADDING_H, pointerEvents: 'none' },
  side: { width: 32, height: 32 },
  messages: { ...button, left: PADDING_H },
  requests: { ...button, right: PADDING_H },
  dot: { position: 'absolute', top: 0, right: 0 },
});
