import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { PRIMARY_SUPER_DARK } from 'common-components/theme/colors';
import { BODY1_TEXT, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { mostSeen } from 'platform/components/longText';
import { commonLabels } from 'zelto-app-base/strings/common';

/** A word or mention that is cut off at the end belongs to the next part. */
const UNFINISHED_END = /(?:\u0080[^\u0081]*|\s\S{1,100}|[\ud800-\udbff])$/;

/** Several screens full. Texts with thousands of line breaks would push everything else out of reach. */
const MOST_LINES = 60;
const MOST_LINES_REGEX = new RegExp(`^(?:[^\\n]*\\n){${MOST_LINES}}`);

/** Roughly as much of the text's beginning as fits into the given number of lines. */
export function beginningOf(text: string, lines?: number): string {
  const beginning = text.slice(0, mostSeen(lines));
  const highest = MOST_LINES_REGEX.exec(beginning)?.[0];
  if (highest !== undefined) return highest.trimEnd();
  return beginning === text ? text : beginning.replace(UNFINISHED_END, '') || beginning;
}

interface ViewMoreProps {
  style?: StyleProp<TextStyle>;
  onPress(): void;
}

/** Shows more of a long text. */
export const ViewMore = ({ style, onPress }: ViewMoreProps) => (
  <PressableText style={[BODY1_TEXT, style, FONT_WEIGHT_500_STYLE, styles.more]} onPress={onPress}>
    {commonLabels.viewMore}
  </PressableText>
);

interface LongTextProps {
  text: string;
  /** Draws one part of the text. */
  children(part: string, index: number): ReactNode;
  style?: StyleProp<TextStyle>;
}

/** Shows the beginning of a very long text, and more with each tap. */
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
