import { imageSize } from 'platform/images/imageSize';
import { phoneTest } from 'platform/phoneTest';

/** Browsers can't detect faces, so a readable picture counts as one face. Rejects if the picture can't be read. */
export async function detectFaces(address: string): Promise<{ faces: object[] }> {
  const face = { x: 0, y: 0, ...(await imageSize(address)) };
  return { faces: Array.from({ length: phoneTest?.mediaLibrary?.faces ?? 1 }, () => face) };
}
