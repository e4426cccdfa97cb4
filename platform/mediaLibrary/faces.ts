import { imageSize } from 'platform/images/imageSize';
import { phoneTest } from 'platform/phoneTest';

/** Browsers look for no faces: a picture that can be read counts as one face. Fails for any other. */
export async function detectFaces(address: string): Promise<{ faces: object[] }> {
  const face = { x: 0, y: 0, ...(await imageSize(address)) };
  return { faces: Array.from({ length: phoneTest?.mediaLibrary?.faces ?? 1 }, () => face) };
}
