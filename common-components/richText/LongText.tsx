import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { PRIMARY_SUPER_DARK } from 'common-components/theme/colors';
import { BODY1_TEXT, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { mostSeen } from 'platform/components/longText';
import { commonLabels } from 'zelto-app-base/strings/common';

/** A word or a mention that begins near the end goes on behind it. */
const UNFINISHED_END = /(?:\u0080[^\u0081]*|\s\S{1,100}|[\ud800-\udbff])$/;

/** The beginning of a text, as much as is seen of so many lines. */
export function beginningOf(text: string, lines?: number): string {
  if (text.length <= mostSeen(lines)) return text;
  const beginning = text.slice(0, mostSeen(lines));
  return beginning.replace(UNFINISHED_END, '') || beginning;
}

interface ViewMoreProps {
  style?: StyleProp<TextStyle>;
  onPress(): void;
}

/** Leads on from the beginning of something long. */
export const ViewMore = ({ style, onPress }: ViewMoreProps) => (
  <PressableText style={[BODY1_TEXT, style, FONT_WEIGHT_500_STYLE, styles.more]} onPress={onPress}>
    {commonLabels.viewMore}
  </PressableText>
);

interface LongTextProps {
  text: string;
  /** Draws a part of it. */
  children(part: string, index: number): ReactNode;
  style?: StyleProp<TextStyle>;
}

/** A text that nobody reads at once: its beginning, and more with each tap. */
export function LongText({ text, children: draw, style }: LongTextProps) {
  const [count, setCount] = useState(1);
  const parts: string[] = [];
  let rest = text;
  while (rest && parts.length < count) {
    const part = beginningOf(rest);
    parts.push(part);
    rest = rest.slice(part.length).trimStart();
  }
  return (
    <>
      {parts.map(draw)}
      {rest ? <ViewMore style={style} onPress={() => setCount(count + 1)} /> : null}
    </>
  );
}

const styles = StyleSheet.create({
  more: { paddingVertical: 12, color: PRIMARY_SUPER_DARK, textDecorationLine: 'underline' },
});
