import { readFile } from 'platform/files';
import { saveFile } from 'platform/saveFile';
import { findFormat } from './formats';

/** Puts a photo among the phone's downloads. The file may go as soon as this has ended. */
export async function savePhoto(path: string): Promise<void> {
  const file = await readFile(path);
  if (!file) throw new Error('There is no such photo');
  const photo = new Blob([await file.arrayBuffer()], { type: file.type });
  const name = path.slice(path.lastIndexOf('/') + 1).replace(/\.\w+$/, '');
  const { extension } = (await findFormat(photo)) ?? { extension: 'jpg' };
  saveFile(photo, `${name}.${extension}`);
}
