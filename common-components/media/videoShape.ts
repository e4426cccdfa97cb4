import { pick } from 'es-toolkit';
import type { ViewStyle } from 'react-native';
import { RATIO_WIDE } from 'common-components/theme/dimensions';
import type { ScreenOrientation } from 'platform/navigation';

const CORNERS = [
  'borderRadius',
  'borderTopLeftRadius',
  'borderTopRightRadius',
  'borderBottomLeftRadius',
  'borderBottomRightRadius',
] as const;

export type Corners = Pick<ViewStyle, (typeof CORNERS)[number]>;

/** Shape of a video frame. */
export interface VideoShape extends Corners {
  /** Width divided by height. Defaults to a wide screen. */
  ratio?: number;
  maxWidth?: number;
  maxHeight?: number;
}

export const cornersOf = (shape: Corners) => pick(shape, CORNERS);
export const shapeOf = (shape: VideoShape) => pick(shape, ['ratio', 'maxWidth', 'maxHeight', ...CORNERS]);

/** Fills the frame, or uses the video's ratio if the frame has no height. */
export function contentStyle(shape: VideoShape): ViewStyle {
  const { ratio = RATIO_WIDE, maxWidth, maxHeight } = shape;
  return { flex: 1, width: '100%', aspectRatio: ratio, maxWidth, maxHeight, ...cornersOf(shape) };
}

/** In full screen a wide video rotates the screen; a tall one may stay upright. */
export function orientationsFor({ ratio = 0 }: { ratio?: number }, isFullScreen: boolean): readonly ScreenOrientation[] {
  const isTall = ratio > 0 && ratio < 1;
  return isFullScreen && !isTall ? ['landscape'] : ['portrait', 'landscape'];
}
