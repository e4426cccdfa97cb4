/*
 * Shows a playing video in a small window that floats above the screens and snaps to fixed places,
 * one of which lies off the screen and closes it. Closing takes two steps: letting go towards that
 * place ends playback, and arriving there removes the window. The size of the floating area and
 * the measured height of the window decide where the places are.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import { runOperation } from 'common-components/registries';
import { BORDER_RADIUS_MEDIUM, RATIO_WIDE } from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { Size } from 'platform/device';
import { Draggable, FloatingArea, type SnapPoint } from 'platform/draggable';
import type { PlayableMedia } from 'zelto-app-base/media/openers';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { playerLabels } from 'zelto-app-base/strings/common';
import { DISMISS, FIRST_PLACE, getFloatingPlaces } from './floatingPlaces';
import { MediaView } from './MediaView';

interface PlayInPlayPageProps {
  componentId: string;
  media?: PlayableMedia;
  playerId?: string;
}

const WIDTH = DeviceInfo.screenWidth / 2;

/**
 * Without a target the window isn't leaving.
 */
const isAway = (place: SnapPoint | undefined) => place?.id === DISMISS;

function FloatingPlayer({ componentId, media, playerId, area }: PlayInPlayPageProps & { media: PlayableMedia; area: Size }) {
  // Assumes a wide video at first. The layout event then reports the real height, and the places
  // are computed again to fit it.
  const [height, setHeight] = useState(WIDTH / RATIO_WIDE);
  const places = useMemo(() => getFloatingPlaces(area, { width: WIDTH, height }), [area, height]);
  const [isLeaving, setLeaving] = useState(false);

  // Ends playback when the finger lifts, so that no sound goes on while the window slides out.
  // Other targets leave playback alone.
  function letGo(target: SnapPoint | undefined) {
    if (!isAway(target)) return;
    setLeaving(true);
    runOperation('setActivePlayer');
  }
  // The window is dismissed only in onSnap, after it has reached its place. Doing so on release
  // would cut off the movement.
  return (
    <Draggable
      snapPoints={places}
      initialIndex={FIRST_PLACE}
      onDrag={({ state, target }) => state === 'end' && letGo(target)}
      onSnap={(place) => isAway(place) && runOperation('dismissPlayInPlay')}
      style={styles.place}
    >
      <View style={styles.window} onLayout={({ nativeEvent: { layout } }: LayoutChangeEvent) => setHeight(layout.height)}>
        <MediaView
          source={media}
          // while closing, it is no longer the active player
          playerId={isLeaving ? undefined : playerId}
          routeKey={componentId}
          repeat
          showControls={false}
          borderRadius={BORDER_RADIUS_MEDIUM}
        />
        <Touchable
          accessibilityLabel={playerLabels.enterFullScreen}
          hitSlop={null}
          style={FILL_FULL}
          onPress={() => runOperation('openVideoViewer', media, { isFullScreen: false })}
        />
      </View>
    </Draggable>
  );
}

/**
 * A small player on top of all screens. It can be moved along the edges, thrown off the screen, and opened with a tap.
 */
export function PlayInPlayPage({ media, ...rest }: PlayInPlayPageProps) {
  // Without media nothing is drawn, so FloatingPlayer can rely on having it. FloatingArea supplies
  // the size that the places need.
  return media ? <FloatingArea>{(area) => <FloatingPlayer {...rest} media={media} area={area} />}</FloatingArea> : null;
}

/**
 * The window has no height of its own. It takes that of the video inside, which onLayout then
 * measures.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', top: 0, left: 0 },
  window: {
    ...FLATTEN_STYLES.shadow5,
    width: WIDTH,
    borderRadius: BORDER_RADIUS_MEDIUM,
    backgroundColor: 'black',
  },
});
