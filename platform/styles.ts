import { StyleSheet, type TextStyle } from 'react-native';

const made = new Map<string, TextStyle>();

/**
 * A style that depends on few values, such as an avatar's size, made once for each of them. The browser then gets a class
 * for it instead of a dozen properties for every element.
 */
export function madeOnce<Style extends TextStyle>(style: Style): Style {
  const key = JSON.stringify(style);
  let known = made.get(key);
  if (!known) made.set(key, (known = StyleSheet.create({ style }).style));
  return known as Style;
}
