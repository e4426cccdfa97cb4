import type { Size } from 'platform/device';

/** The size of a picture in its own pixels; fails when it can't be loaded. */
export async function imageSize(address: string): Promise<Size> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return { width: image.naturalWidth, height: image.naturalHeight };
}
