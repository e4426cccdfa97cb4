import { useMemo } from 'react';
import type { TextStyle } from 'react-native';
import { RichContentText } from 'common-components/richText/RichContentText';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { isEmoji, isSmiley } from 'zelto-app-base/model/text';

interface MessageTextProps {
  text: string;
  color: string;
  maxWidth: number;
  fontSizeMultiplier?: number;
  numberOfLines?: number;
}

const FACE_SIZE = 66;

/** What a message says. A single face is drawn as large as a sticker. */
export function MessageText({ text, color, maxWidth, fontSizeMultiplier = 1, numberOfLines }: MessageTextProps) {
  const style = useMemo((): TextStyle => {
    const isFace = isEmoji(text) || isSmiley(text);
    const fontSize = (isFace ? FACE_SIZE : FLATTEN_STYLES.body1Text.fontSize!) * fontSizeMultiplier;
    return { color, maxWidth, fontSize, ...(isFace && { textAlign: 'center', alignSelf: 'center' }) };
  }, [text, color, maxWidth, fontSizeMultiplier]);
  const tagStyle = useMemo(() => ({ ...FONT_WEIGHT_500_STYLE, color, textDecorationLine: 'underline' as const }), [color]);
  return <RichContentText content={text} numberOfLines={numberOfLines} style={style} peopleTagStyle={tagStyle} />;
}
