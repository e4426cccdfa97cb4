/*
 * Draws the badge of a live stream: its mode icon, the number of viewers and, in the detailed
 * form, the running time and some faces. All data comes in through props, and the only state is
 * the clock inside ElapsedTime, so a tick renders just that text and not the whole badge. The
 * presence of onPress decides whether the badge is a button or lets touches through.
 */
import type { Set } from 'immutable';
import { memo, useEffect, useReducer } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { AvatarGroup } from 'common-components/people/AvatarGroup';
import { BLACK_50, HOT_COLOR } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { currentTime } from 'platform/clock';
import { isMotionReduced } from 'platform/system';
import { getDurationHhMmSs, toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { commonLabels } from 'zelto-app-base/strings/common';
import { StreamModeIcon } from './StreamModeIcon';

export interface LiveStreamIndicatorProps {
  /** "detail" also shows the duration and the first viewers. */
  appearance?: 'detail' | 'simple';
  /** In ISO 8601 or milliseconds. */
  startTime?: string | number | null;
  streamMode?: string;
  viewCount?: number;
  /**
   * Used only for the faces. The number shown comes from viewCount, so the two can differ.
   */
  subcriberIdSet?: Set<string>;
  /** Without it, touches reach the content below. */
  onPress?(): void;
  style?: StyleProp<ViewStyle>;
}

/**
 * Limits the faces, not the count beside them.
 */
const MOST_FACES = 5;

/**
 * Expects a start in milliseconds. The duration is the difference from the clock and not a count
 * of ticks, so late or skipped ticks add no lasting error: 65000 ms after the start it shows 65
 * seconds.
 */
function ElapsedTime({ since }: { since: number }) {
  // The reducer ignores its state and action and reads the clock. The third argument does the same
  // for the first render, so the 0 is never shown.
  const [now, tick] = useReducer(
    () => currentTime(),
    0,
    () => currentTime(),
  );
  // React keeps the same tick function for the life of the component, so one timer is enough.
  // Without the cleanup it would go on after the badge is gone.
  useEffect(() => {
    const timer = setInterval(tick, TIME_SEC);
    return () => clearInterval(timer);
  }, []);
  return <Text style={[styles.text, styles.time]}>{getDurationHhMmSs(now - since)}</Text>;
}

function ViewerCount({ count }: { count: number }) {
  return (
    <>
      <MaterialCommunityIcons name="eye" size={16} color="white" />
      <Text style={[styles.text, styles.count]} numberOfLines={1}>
        {shortenNumber(count)}
      </Text>
    </>
  );
}

export const LiveStreamIndicator = memo(function LiveStreamIndicator({
  appearance = 'detail',
  startTime,
  streamMode,
  viewCount = 0,
  subcriberIdSet,
  onPress,
  style,
}: LiveStreamIndicatorProps) {
  // Null for 0 viewers, which also drops the dark pill around the count in the detailed form.
  const viewers = viewCount > 0 ? <ViewerCount count={viewCount} /> : null;
  // Numbers are taken as milliseconds and the rest is parsed. A start that is missing becomes 0,
  // and the time is drawn only above 0; otherwise it would count from 1970.
  const since = (typeof startTime === 'number' ? startTime : toMsFromIso8601(startTime)) ?? 0;
  const content =
    appearance === 'simple' ? (
      <>
        <View style={!isMotionReduced() && styles.blinking}>
          <StreamModeIcon mode={streamMode} size={12} color={HOT_COLOR} />
        </View>
        {viewers}
      </>
    ) : (
      <>
        <View style={styles.pills}>
          <View style={[styles.pill, styles.live]}>
            <StreamModeIcon mode={streamMode} size={16} color="white" />
            {since > 0 ? <ElapsedTime since={since} /> : null}
          </View>
          {viewers ? <View style={[styles.pill, styles.viewers]}>{viewers}</View> : null}
        </View>
        {subcriberIdSet?.size ? (
          <AvatarGroup
            ids={subcriberIdSet.toArray()}
            numberOfAvatars={MOST_FACES}
            overlapSize={5}
            outerThick={1}
            listPlusColor="white"
            style={styles.faces}
          />
        ) : null}
      </>
    );

  // The layout comes after the caller's style and wins where both set the same property.
  const container = [style, appearance === 'simple' ? styles.row : styles.column];
  if (!onPress) return <View style={[container, styles.untouchable]}>{content}</View>;
  return (
    <Touchable accessibilityLabel={`${commonLabels.viewers}: ${viewCount}`} style={container} onPress={onPress}>
      {content}
    </Touchable>
  );
});

/**
 * The blinking alternates its direction, so fading out and back in takes two runs of 500 ms, one
 * second in all.
 */
const styles = StyleSheet.create({
  column: FLATTEN_STYLES.centerAllContainer,
  row: { ...FLATTEN_STYLES.rowCenterAllContainer, gap: 4 },
  untouchable: { pointerEvents: 'none' },
  pills: { ...FLATTEN_STYLES.rowCenterAllContainer, gap: 4 },
  pill: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    gap: 4,
    minHeight: 24,
    paddingHorizontal: 6,
    borderRadius: BORDER_RADIUS_MEDIUM,
  },
  live: { backgroundColor: HOT_COLOR },
  viewers: { backgroundColor: BLACK_50 },
  text: { fontSize: 14, color: 'white', ...FONT_WEIGHT_500_STYLE },
  // digits of equal width, so that the badge doesn't change its size every second
  time: { fontVariant: ['tabular-nums'] },
  count: { flexShrink: 1 },
  faces: { marginTop: 4 },
  blinking: {
    animationKeyframes: { from: { opacity: 1 }, to: { opacity: 0 } },
    animationDuration: '500ms',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
  },
});
