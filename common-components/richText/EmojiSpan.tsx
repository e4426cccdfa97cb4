/*
 * Draws an emoji as text, where a given size other than 0 overrides the style's font size.
 */
import { type StyleProp, Text, type TextStyle } from 'react-native';

interface EmojiSpanProps {
  code: string;
  size?: number;
  style?: StyleProp<TextStyle>;
}

export function EmojiSpan({ code, size, style }: EmojiSpanProps) {
  return <Text style={[style, size ? { fontSize: size } : undefined]}>{code}</Text>;
}
