import type { Size } from 'platform/device';

/** Draws a picture in a size, on white. It may go as soon as this has returned. Nothing when the phone can't draw it. */
export function drawJpeg(picture: CanvasImageSource, { width, height }: Size, quality: number): Promise<Blob | null> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  context.drawImage(picture, 0, 0, width, height);
  return new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
}
