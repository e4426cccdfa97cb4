/*
 * Draws a view as a bare div if all its properties are plain, and otherwise leaves it to the
 * component library. Both ways must look the same, so the div starts from the library's default
 * style.
 */
import { use } from 'react';
import type { ViewProps, ViewStyle } from 'react-native';
import { StyleSheet, View as WholeView } from 'react-native-web';
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext.js';
import { elementProps, plainProps } from './plain';

export function View(props: ViewProps) {
  const isInText = use(TextAncestorContext);
  const plain = plainProps(props);
  if (!plain) return <WholeView {...props} />;
  const { children, style, ...rest } = plain;
  // Later styles win, so the caller's style can override the defaults and the inline display.
  // Within a text the view must be inline, or it would break the line.
  const look = [styles.view$raw, isInText && styles.inText, style];
  return <div {...elementProps('div', { ...rest, style: look })}>{children}</div>;
}

/** The same defaults as in the component library. */
export const VIEW = {
  alignContent: 'flex-start',
  alignItems: 'stretch',
  backgroundColor: 'transparent',
  border: '0 solid black',
  boxSizing: 'border-box',
  display: 'flex',
  flexBasis: 'auto',
  flexDirection: 'column',
  flexShrink: 0,
  listStyle: 'none',
  margin: 0,
  minHeight: 0,
  minWidth: 0,
  padding: 0,
  position: 'relative',
  textDecoration: 'none',
  zIndex: 0,
};

/** `$raw` creates a single class for the style, which all other styles override. */
const styles = StyleSheet.create({
  view$raw: VIEW,
  inText: { display: 'inline-flex' },
} as unknown as Record<string, ViewStyle>);
