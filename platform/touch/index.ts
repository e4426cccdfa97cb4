export { BouncePress, type BouncePressProps } from './BouncePress';
export { HoldArea, type HoldAreaProps } from './HoldArea';
export { TapArea, type TapAreaProps } from './TapArea';
export { nameWithin } from './nameWithin';
export { TouchableOpacity, type TouchableOpacityProps } from './TouchableOpacity';
