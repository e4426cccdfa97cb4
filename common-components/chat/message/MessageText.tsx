/*
 * Draws the text of a message as rich text, after choosing its size and alignment. A text that is
 * just an emoji or a smiley becomes a large centred face, any other text gets the body size.
 */
import type { StyleProp, TextStyle } from 'react-native';
import { RichContentText } from 'common-components/richText/RichContentText';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { madeOnce } from 'platform/styles';
import { isEmoji, isSmiley } from 'zelto-app-base/model/text';

interface MessageTextProps {
  text: string;
  color: string;
  maxWidth: number;
  fontSizeMultiplier?: number;
  numberOfLines?: number;
  placeStyle?: StyleProp<TextStyle>;
}

const FACE_SIZE = 66;

/** The text of a message. A single emoji is drawn as large as a sticker. */
export function MessageText({ text, color, maxWidth, fontSizeMultiplier = 1, ...place }: MessageTextProps) {
  const isFace = isEmoji(text) || isSmiley(text);
  // The multiplier applies to faces too: at 1.5 a face is 66 * 1.5 = 99.
  const fontSize = (isFace ? FACE_SIZE : FLATTEN_STYLES.body1Text.fontSize!) * fontSizeMultiplier;
  const style = madeOnce<TextStyle>({ color, maxWidth, fontSize, ...(isFace && { textAlign: 'center', alignSelf: 'center' }) });
  const tagStyle = madeOnce<TextStyle>({ ...FONT_WEIGHT_500_STYLE, color, textDecorationLine: 'underline' });
  // place holds numberOfLines and placeStyle, so the caller's margins travel separately from the
  // text style.
  return <RichContentText content={text} {...place} style={style} peopleTagStyle={tagStyle} />;
}
