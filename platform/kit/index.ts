export { Avatar, type AvatarProps } from './Avatar';
export { Badge, type BadgeProps } from './Badge';
export { Dialog, type DialogProps } from './Dialog';
export { FeatureHighlight, type FeatureHighlightProps } from './FeatureHighlight';
export { CircularProgress, ProgressBar, type CircularProgressProps, type ProgressBarProps } from './progress';
export { Slider, type SliderProps } from './Slider';
export { Stars, type StarsProps } from './Stars';
