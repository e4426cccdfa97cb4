/*
 * Shows a blinking record icon next to the elapsed time. The recorder's owner pushes each new
 * duration through the ref, so just this small component is redrawn and not the parent. It has no
 * timer of its own: without calls to `setDuration` the time stays at zero.
 */
import { useImperativeHandle, useState, type Ref } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { Entypo } from 'common-components/icons/iconSets';
import { BADGE_COLOR, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { PADDING_H } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_200_STYLE } from 'common-components/theme/styles';
import { getDurationHhMmSs } from 'zelto-app-base/model/dates';

export interface RecordingIndicatorHandle {
  /** In ms. */
  setDuration(duration: number): void;
}

interface RecordingIndicatorProps {
  style?: StyleProp<ViewStyle>;
  ref?: Ref<RecordingIndicatorHandle>;
}

/** Blinks while a voice note is recorded, and shows its duration. */
export function RecordingIndicator({ style, ref }: RecordingIndicatorProps) {
  const [duration, setDuration] = useState(0);
  // A state setter keeps its identity, so the empty dependency list is right and the handle
  // needn't be rebuilt.
  useImperativeHandle(ref, () => ({ setDuration }), []);
  return (
    <View style={[style, styles.row, styles.blinking]}>
      <Entypo name="controller-record" size={24} color={BADGE_COLOR} />
      <Text numberOfLines={1} style={styles.time}>
        {getDurationHhMmSs(duration)}
      </Text>
    </View>
  );
}

/**
 * The opacity falls from 1 to 0.4 in 500 ms and returns in the next 500, so one full blink takes a
 * second.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', paddingHorizontal: PADDING_H },
  blinking: {
    animationKeyframes: { from: { opacity: 1 }, to: { opacity: 0.4 } },
    animationDuration: '500ms',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
  },
  time: { marginHorizontal: 2, fontSize: 16, color: TEXT_BLACK_SECONDARY, ...FONT_WEIGHT_200_STYLE },
});
