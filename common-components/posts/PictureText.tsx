import { StyleSheet, View } from 'react-native';
import bg01 from 'common-components/res/bg/bg_01.png';
import bg02 from 'common-components/res/bg/bg_02.png';
import bg03 from 'common-components/res/bg/bg_03.png';
import bg04 from 'common-components/res/bg/bg_04.png';
import bg05 from 'common-components/res/bg/bg_05.png';
import bg06 from 'common-components/res/bg/bg_06.png';
import bg07 from 'common-components/res/bg/bg_07.png';
import bg08 from 'common-components/res/bg/bg_08.png';
import { RichContentText } from 'common-components/richText/RichContentText';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_400_STYLE } from 'common-components/theme/styles';
import { Image } from 'platform/images';
import { getFontSize } from 'zelto-app-base/model/text';

/** Shorter texts are drawn on a picture. */
export const LONGEST_PICTURE_TEXT = 160;

/** Chosen by the length of the text, so that a post keeps its picture. */
const LOOKS = [
  { uri: bg08, backgroundColor: '#f8717c', color: '#fffbec' },
  { uri: bg01, backgroundColor: '#2b3d97', color: 'white' },
  { uri: bg02, backgroundColor: '#080200', color: 'white' },
  { uri: bg03, backgroundColor: '#f7f7f7', color: '#0e65a4' },
  { uri: bg04, backgroundColor: '#9bd9ff', color: '#0e65a4' },
  { uri: bg05, backgroundColor: '#ab2162', color: 'white' },
  { uri: bg06, backgroundColor: '#6341f4', color: 'white' },
  { uri: bg07, backgroundColor: '#0021de', color: 'white' },
];

interface PictureTextProps {
  text: string;
  /** Whether the picture is drawn, not only its background colour. */
  active?: boolean;
}

/** A post that consists of a short text only. The shorter the text, the larger the letters. */
export function PictureText({ text, active }: PictureTextProps) {
  const { uri, backgroundColor, color } = LOOKS[text.length % LOOKS.length]!;
  const fontSize = getFontSize(text, 48, 20, LONGEST_PICTURE_TEXT);
  return (
    <View style={[styles.square, { backgroundColor }]}>
      {active ? <Image source={{ uri }} resizeMode="cover" style={StyleSheet.absoluteFill} /> : null}
      <RichContentText
        content={text}
        hashTagColor="transparent"
        peopleTagColor={color}
        meTagColor={color}
        peopleTagStyle={styles.person}
        style={[styles.text, { color, fontSize, lineHeight: Math.round(1.3 * fontSize) }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // the square grows if the text needs more room
  square: {
    ...FLATTEN_STYLES.centerAllContainer,
    aspectRatio: 1,
    minHeight: 'auto',
    padding: MARGIN_H_MEDIUM,
  },
  // otherwise long words and links aren't wrapped
  text: { ...FONT_WEIGHT_400_STYLE, letterSpacing: 0, textAlign: 'center', maxWidth: '100%' },
  person: { textDecorationLine: 'underline' },
});
