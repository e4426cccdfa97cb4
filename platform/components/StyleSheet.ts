import type { ViewStyle } from 'react-native';
import { StyleSheet as Library } from 'react-native-web';

/**
 * Compiles each style when it is first used. The library compiles all styles of a module when it is loaded, which took
 * a fifth of the app's start, although the first screen uses few of them.
 */
function create(styles: Record<string, ViewStyle>): Record<string, ViewStyle> {
  const compiled = {};
  for (const [name, style] of Object.entries(styles)) {
    Object.defineProperty(compiled, name, {
      enumerable: true,
      configurable: true,
      get() {
        const value = Library.create({ [name]: style })[name];
        Object.defineProperty(compiled, name, { value, enumerable: true });
        return value;
      },
    });
  }
  return compiled;
}

export const StyleSheet = { ...Library, create };
