import { Image, type ImageProps } from './Image';

export interface ZoomImageProps extends ImageProps {
  minimumZoomScale?: number;
  maximumZoomScale?: number;
  onTap?(): void;
}

export function ZoomImage({ minimumZoomScale: _least, maximumZoomScale: _most, onTap: _tap, ...image }: ZoomImageProps) {
  return <Image {...image} />;
}
