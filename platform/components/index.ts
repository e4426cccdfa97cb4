// The component library for all other code. Rows contain many views and texts, so these are drawn in a simplified way
// where possible.
export * from 'react-native-web';
export { StyleSheet } from './StyleSheet';
export { Text } from './Text';
export { View } from './View';
