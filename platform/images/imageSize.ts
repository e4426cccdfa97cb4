import type { Size } from 'platform/device';
import { holdPicture, needsFetch } from './heldPictures';

/** Reads only the size, since a phone that decodes several photos at once runs out of memory. */
function measure(address: string): Promise<Size> {
  return new Promise((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve({ width: image.naturalWidth, height: image.naturalHeight });
    image.onerror = () => reject(new Error(`The picture could not be loaded: ${address}`));
    image.src = address;
  });
}

/** The size of a picture in pixels. Rejects if it can't be loaded. */
export async function imageSize(address: string): Promise<Size> {
  const held = needsFetch(address) ? holdPicture(address) : undefined;
  try {
    return await measure(held ? await held.address : address);
  } finally {
    held?.release();
  }
}
