import { readFile } from 'platform/files';
import { findFormat } from './formats';

/** A browser may still be writing when it has said nothing for this long, in ms. */
const DOWNLOAD_TIME = 60_000;

/** Puts a photo among the phone's downloads. The file may go as soon as this has ended. */
export async function savePhoto(path: string): Promise<void> {
  const file = await readFile(path);
  if (!file) throw new Error('There is no such photo');
  const photo = new Blob([await file.arrayBuffer()], { type: file.type });
  const name = path.slice(path.lastIndexOf('/') + 1).replace(/\.\w+$/, '');
  const { extension } = (await findFormat(photo)) ?? { extension: 'jpg' };
  const address = URL.createObjectURL(photo);
  const link = Object.assign(document.createElement('a'), { href: address, download: `${name}.${extension}` });
  link.click();
  setTimeout(() => URL.revokeObjectURL(address), DOWNLOAD_TIME);
}
