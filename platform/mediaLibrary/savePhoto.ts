import { readFile } from 'platform/files';
import { saveFile } from 'platform/saveFile';
import { findFormat } from './formats';

/** Saves a photo in the phone's downloads folder. The file may be deleted after this has resolved. */
export async function savePhoto(path: string): Promise<void> {
  const file = await readFile(path);
  if (!file) throw new Error('There is no such photo');
  const photo = new Blob([await file.arrayBuffer()], { type: file.type });
  const name = path.slice(path.lastIndexOf('/') + 1).replace(/\.\w+$/, '');
  const { extension } = (await findFormat(photo)) ?? { extension: 'jpg' };
  saveFile(photo, `${name}.${extension}`);
}
