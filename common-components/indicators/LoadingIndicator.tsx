/*
 * Passes size and type to the platform's animation, with defaults, and skips drawing while they
 * stay the same.
 */
import { memo } from 'react';
import { LoadingAnimation, type LoadingAnimationProps } from 'platform/effects';

/** The app's loading animation. */
export const LoadingIndicator = memo(function LoadingIndicator({ size = 84, type = 'gray' }: LoadingAnimationProps) {
  return <LoadingAnimation size={size} type={type} />;
});
