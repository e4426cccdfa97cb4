import { StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { elementProps } from './plain';
import { LINE_HEIGHT, ONE_LINE, TEXT } from './Text';
import { VIEW } from './View';

function classOf(look: object): string {
  const { look$raw } = StyleSheet.create({ look$raw: look });
  return elementProps('div', { style: look$raw }).className as string;
}

/**
 * The class name for an element that looks like a view with this style. Lists that scroll fast need hundreds of rows a
 * second. They use plain elements, since a component for each would take most of the time.
 */
export const viewClass = (style: ViewStyle) => classOf({ ...VIEW, ...style });

/** The same for a text. `isLine` cuts it after the first line. */
export const textClass = (style: TextStyle, isLine = false) =>
  classOf({ ...TEXT, ...LINE_HEIGHT, ...(isLine && ONE_LINE), ...style });
