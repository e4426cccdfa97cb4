import { useMemo, useState } from 'react';
import { StyleSheet, View, type LayoutChangeEvent, type ViewStyle } from 'react-native';
import { runOperation } from 'common-components/registries';
import { BORDER_RADIUS_MEDIUM, RATIO_WIDE } from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { Size } from 'platform/device';
import { Draggable, type SnapPoint } from 'platform/draggable';
import type { PlayableMedia } from 'zelto-app-base/media/openers';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { playerLabels } from 'zelto-app-base/strings/common';
import { DISMISS, FIRST_PLACE, getFloatingPlaces } from './floatingPlaces';
import { MediaView } from './MediaView';

export interface PlayInPlayPageProps {
  componentId: string;
  media?: PlayableMedia;
  playerId?: string;
}

const WIDTH = DeviceInfo.screenWidth / 2;

const isAway = (place: SnapPoint | undefined) => place?.id === DISMISS;

function useSize(initial: Size) {
  const [size, setSize] = useState(initial);
  function onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
    const { width, height } = layout;
    if (width !== size.width || height !== size.height) setSize({ width, height });
  }
  return [size, onLayout] as const;
}

/** A small player above all screens. It can be moved along their edges, put away beside them, and opened by a tap. */
export function PlayInPlayPage({ componentId, media, playerId }: PlayInPlayPageProps) {
  const [screen, measureScreen] = useSize({
    width: DeviceInfo.getCurrentFullScreenWidth(),
    height: DeviceInfo.getCurrentScreenHeight(),
  });
  const [size, measure] = useSize({ width: WIDTH, height: WIDTH / RATIO_WIDE });
  const places = useMemo(() => getFloatingPlaces(screen, size), [screen, size]);
  const [isLeaving, setLeaving] = useState(false);
  if (!media) return null;

  function letGo(target: SnapPoint | undefined) {
    if (!isAway(target)) return;
    setLeaving(true);
    runOperation('setActivePlayer');
  }
  return (
    <View pointerEvents="box-none" style={styles.screen} onLayout={measureScreen}>
      <Draggable
        snapPoints={places}
        initialIndex={FIRST_PLACE}
        onDrag={({ state, target }) => state === 'end' && letGo(target)}
        onSnap={(place) => isAway(place) && runOperation('dismissPlayInPlay')}
        style={styles.place}
      >
        <View style={styles.window} onLayout={measure}>
          <MediaView
            source={media}
            // on its way out it is the playing one no longer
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
    </View>
  );
}

const styles = StyleSheet.create({
  // as far as nothing of the phone's own lies over it
  screen: {
    position: 'absolute',
    top: 'env(safe-area-inset-top)',
    right: 'env(safe-area-inset-right)',
    bottom: 'env(safe-area-inset-bottom)',
    left: 'env(safe-area-inset-left)',
  } as unknown as ViewStyle,
  place: { position: 'absolute', top: 0, left: 0 },
  window: {
    ...FLATTEN_STYLES.shadow5,
    width: WIDTH,
    borderRadius: BORDER_RADIUS_MEDIUM,
    backgroundColor: 'black',
  },
});
