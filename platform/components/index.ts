// The component set as all code takes it: views and texts, of which rows have many, are drawn the short way where it will do.
export * from 'react-native-web';
export { Text } from './Text';
export { View } from './View';
