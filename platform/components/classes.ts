import { StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { elementProps } from './plain';
import { LINE_HEIGHT, ONE_LINE, TEXT } from './Text';
import { VIEW } from './View';

function classOf(look: object): string {
  const { look$raw } = StyleSheet.create({ look$raw: look });
  return elementProps('div', { style: look$raw }).className as string;
}

/**
 * The class of an element that looks as a view of this style does. Rows of which a flying list needs hundreds a second are
 * made of such elements: a component for each takes most of their time.
 */
export const viewClass = (style: ViewStyle) => classOf({ ...VIEW, ...style });

/** The same for a text, which is cut after its first line with `isLine`. */
export const textClass = (style: TextStyle, isLine = false) => classOf({ ...TEXT, ...LINE_HEIGHT, ...(isLine && ONE_LINE), ...style });
