export { Blur, type BlurProps } from './Blur';
export { Gradient, type GradientProps } from './Gradient';
export { LoadingAnimation, type LoadingAnimationProps } from './LoadingAnimation';
export { Lottie, type LottieHandle, type LottieProps } from './Lottie';
