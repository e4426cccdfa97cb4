/*
 * Renders one centred caption that tells how many comments can't be viewed, followed by an inline
 * link that runs the `openLearnMore` operation. It keeps no state: the caller works out the count
 * and picks the noun in singular or plural, while this component shortens the number and puts the
 * noun in lower case.
 */
import { StyleSheet, Text, type StyleProp, type TextStyle } from 'react-native';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_BOLD_ITALIC_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';

interface HiddenHintProps {
  count: number;
  /** What to call them, singular or plural. */
  name: string;
  /**
   * Comes after the hint's own style in the array, so its values win over the defaults where both
   * set the same property.
   */
  style?: StyleProp<TextStyle>;
}

/** Shows how many comments are hidden from the user, with a link to the reasons. */
export function HiddenHint({ count, name, style }: HiddenHintProps) {
  const openLearnMore = useOperation('openLearnMore');
  const { formatString, youCannotViewSomethingHidden } = commonSentences;
  return (
    <Text style={[styles.hint, style]}>
      {formatString(youCannotViewSomethingHidden, shortenNumber(count), name.toLowerCase())}{' '}
      <PressableText style={styles.link} onPress={() => openLearnMore({ purpose: 'hidden-comment' })}>
        {commonLabels.learnMore}
      </PressableText>
    </Text>
  );
}

const styles = StyleSheet.create({
  hint: { ...FLATTEN_STYLES.captionText, lineHeight: 20, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  link: { ...FONT_WEIGHT_BOLD_ITALIC_STYLE, textDecorationLine: 'underline' },
});
