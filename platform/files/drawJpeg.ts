import type { Size } from 'platform/device';

/**
 * Draws a picture on white in the given size. The caller can release the picture as soon as this returns. Resolves to
 * null if the phone can't draw it.
 */
export function drawJpeg(picture: CanvasImageSource, { width, height }: Size, quality: number): Promise<Blob | null> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  context.drawImage(picture, 0, 0, width, height);
  return new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
}
