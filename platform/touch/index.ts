export { BouncePress, type BouncePressProps } from './BouncePress';
export { TapArea, type TapAreaProps } from './TapArea';
export { TouchableOpacity, type TouchableOpacityProps } from './TouchableOpacity';
