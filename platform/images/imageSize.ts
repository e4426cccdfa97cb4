import type { Size } from 'platform/device';
import { holdPicture, needsFetch } from './heldPictures';

/** The size of a picture in its own pixels; fails when it can't be loaded. */
export async function imageSize(address: string): Promise<Size> {
  const held = needsFetch(address) ? holdPicture(address) : undefined;
  try {
    const image = new Image();
    image.src = held ? await held.address : address;
    await image.decode();
    return { width: image.naturalWidth, height: image.naturalHeight };
  } finally {
    held?.release();
  }
}
