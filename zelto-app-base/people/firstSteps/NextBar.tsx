/*
 * Draws a full button bar whose look follows `disabled`; it keeps no state and leaves the
 * navigation to `onPress`.
 */
import { StyleSheet, Text } from 'react-native';
import { PRIMARY, TEXT_BLACK_HINT_DISABLE, TEXT_WHITE_SECONDARY } from 'common-components/theme/colors';
import { PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { cssLength } from 'platform/styles';
import { commonLabels } from 'zelto-app-base/strings/common';

/** The button at the bottom of a set-up step that leads to the next one. */
export function NextBar({ disabled = false, onPress }: { disabled?: boolean; onPress(): void }) {
  // `disabled` goes to the touchable and also picks both colours, so the look can't differ from
  // the behaviour.
  return (
    <Touchable
      disabled={disabled}
      hitSlop={null}
      style={[styles.bar, { backgroundColor: disabled ? TEXT_BLACK_HINT_DISABLE : PRIMARY }]}
      onPress={onPress}
    >
      <Text style={[styles.text, { color: disabled ? TEXT_WHITE_SECONDARY : 'white' }]}>{commonLabels.next}</Text>
    </Touchable>
  );
}

/**
 * The bottom padding is a CSS `calc` because `SCREEN_END_HEIGHT` is inserted with its own unit and
 * can't be added to `PADDING_V` as a number.
 */
const styles = StyleSheet.create({
  bar: {
    alignItems: 'center',
    paddingTop: PADDING_V,
    paddingBottom: cssLength(`calc(${PADDING_V}px + ${SCREEN_END_HEIGHT})`),
  },
  text: { ...FLATTEN_STYLES.h5Text, ...FONT_WEIGHT_300_STYLE },
});
