/*
 * Shows a title as a level-one heading, at most 70% of the screen wide and on one line by default.
 */
import { memo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle } from 'react-native';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';

interface TextTitleProps {
  text: string;
  style?: StyleProp<TextStyle>;
  numberOfLines?: number;
}

/** Longer titles get a smaller font, to fit between the buttons. */
const LONG = DeviceInfo.screenWidth / 24;

/** The title of most top bars. */
export const TextTitle = memo(function TextTitle(props: TextTitleProps) {
  // At a screen width of 360 the limit is 15: a title of 15 characters gets size 26, one of 16
  // gets size 20. A caller's `style` replaces both.
  const { text, style = text.length > LONG ? styles.longText : styles.text, numberOfLines = 1 } = props;
  return (
    <View style={styles.container}>
      <Text role="heading" aria-level={1} style={style} numberOfLines={numberOfLines}>
        {text}
      </Text>
    </View>
  );
});

/**
 * The spread comes first, so that the size, color and weight after it win.
 */
const text = { ...FLATTEN_STYLES.h5Text, fontSize: 26, color: 'black', ...FONT_WEIGHT_500_STYLE };

const styles = StyleSheet.create({
  container: { maxWidth: 0.7 * DeviceInfo.screenWidth },
  text,
  longText: { ...text, fontSize: 20 },
});
