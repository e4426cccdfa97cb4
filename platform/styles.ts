import { type DimensionValue, StyleSheet, type TextStyle } from 'react-native';

const made = new Map<string, TextStyle>();

/**
 * For styles that depend on few values, such as an avatar's size: creates each style once, so that the browser uses a
 * class instead of a dozen inline properties per element.
 */
export function madeOnce<Style extends TextStyle>(style: Style): Style {
  const key = JSON.stringify(style);
  let known = made.get(key);
  if (!known) made.set(key, (known = StyleSheet.create({ style }).style));
  return known as Style;
}

/** A CSS length that the types of styles don't allow, such as `env(…)` or `calc(…)`. */
export const cssLength = (length: string) => length as DimensionValue;
