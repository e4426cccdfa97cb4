import { use, type ReactNode } from 'react';
import type { TextProps, TextStyle } from 'react-native';
import { StyleSheet, Text as WholeText } from 'react-native-web';
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext.js';
import { cutChildren, isLong } from './longText';
import { elementProps, plainProps } from './plain';

/** Whether the children are plain text, without elements that need to know that they are inside a text. */
const isWriting = (children: ReactNode): boolean =>
  Array.isArray(children) ? children.every(isWriting) : typeof children !== 'object' || children === null;

/** Draws all texts, including those written by users, and cuts them to the visible length. */
export function Text(props: TextProps) {
  const isInText = use(TextAncestorContext);
  const plain = plainProps(props);
  const shown = cutChildren(props.children, props.numberOfLines);
  const ownLook = [!isInText && styles.lineHeight, props.numberOfLines !== 1 && isLong(shown) && styles.long];
  if (!plain) {
    return (
      <WholeText {...props} style={isInText ? props.style : [ownLook, props.style]}>
        {shown}
      </WholeText>
    );
  }
  const { children: _whole, ellipsizeMode, numberOfLines = 0, style, ...rest } = plain;
  const look = [
    numberOfLines > 1 && { WebkitLineClamp: numberOfLines },
    isInText ? styles.textHasAncestor$raw : styles.text$raw,
    numberOfLines === 1 && styles.oneLine,
    numberOfLines > 1 && styles.lines,
    ellipsizeMode === 'clip' && styles.clipped,
    ownLook,
    style,
  ];
  if (isInText) return <span {...elementProps('span', { ...rest, style: look })}>{shown}</span>;
  const text = (
    <div dir="auto" {...elementProps('div', { ...rest, style: look })}>
      {shown}
    </div>
  );
  return isWriting(shown) ? text : <TextAncestorContext value={true}>{text}</TextAncestorContext>;
}

/**
 * Line height of all texts. Phones have different fonts, and with the font's own line height rows would be higher on
 * some.
 */
export const LINE_HEIGHT = { lineHeight: '1.2' };

/** The same defaults as in the component library. */
export const TEXT = {
  backgroundColor: 'transparent',
  border: '0 solid black',
  boxSizing: 'border-box',
  color: 'black',
  display: 'inline',
  flexShrink: 0,
  font: '14px System',
  listStyle: 'none',
  margin: 0,
  minHeight: 0,
  minWidth: 0,
  padding: 0,
  position: 'relative',
  textAlign: 'start',
  textDecoration: 'none',
  whiteSpace: 'pre-wrap',
  wordWrap: 'break-word',
};

export const ONE_LINE = {
  maxWidth: '100%',
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
  wordWrap: 'normal',
};

/** `$raw` creates a single class for the style, which all other styles override. */
const styles = StyleSheet.create({
  text$raw: TEXT,
  textHasAncestor$raw: { ...TEXT, color: 'inherit', font: 'inherit', textAlign: 'inherit', whiteSpace: 'inherit' },
  lineHeight: LINE_HEIGHT,
  oneLine: ONE_LINE,
  lines: {
    display: '-webkit-box',
    maxWidth: '100%',
    overflow: 'clip',
    textOverflow: 'ellipsis',
    WebkitBoxOrient: 'vertical',
  },
  long: { whiteSpace: 'break-spaces' },
  clipped: { textOverflow: 'clip' },
} as unknown as Record<string, TextStyle>);
