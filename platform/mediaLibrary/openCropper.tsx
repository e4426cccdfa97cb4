import { createRoot } from 'react-dom/client';
import type { Area } from 'react-easy-crop';
import { coverPage } from 'platform/dialogs/coverPage';
import { deleteFile, readFile, resizeImage, temporaryPath, writeFile } from 'platform/files';
import { addressOf } from 'platform/files/disk';
import { drawJpeg } from 'platform/files/drawJpeg';
import { CropForm, type CropLabels } from './CropForm';
import type { LibraryItem } from './library';

export interface CropOptions {
  isRound?: boolean;
  labels: CropLabels;
}

/** Maximum side length of the picture shown for cropping, and of the result, in pixels. */
const SHOWN_SIZE = 2560;
const CHOSEN_SIZE = 1280;

/** Covers the app until the user has chosen an area or closed the form. */
async function chooseArea(picture: Blob, { isRound = false, labels }: CropOptions): Promise<Area | undefined> {
  const address = URL.createObjectURL(picture);
  const dialog = document.createElement('dialog');
  dialog.className = 'crop-form';
  dialog.setAttribute('aria-labelledby', 'crop-title');
  const closed = coverPage(dialog);
  const root = createRoot(dialog);
  let chosen: Area | undefined;
  root.render(
    <CropForm
      picture={address}
      isRound={isRound}
      labels={labels}
      onClose={() => dialog.close()}
      onDone={(area) => {
        chosen = area;
        dialog.close();
      }}
    />,
  );
  await closed;
  root.unmount();
  URL.revokeObjectURL(address);
  return chosen;
}

async function cut(picture: Blob, { x, y, width }: Area): Promise<Blob | null> {
  const size = Math.min(Math.round(width), CHOSEN_SIZE);
  const part = await createImageBitmap(picture, x, y, width, width, {
    resizeWidth: size,
    resizeHeight: size,
    resizeQuality: 'high',
  });
  const drawn = drawJpeg(part, { width: size, height: size }, 0.95);
  part.close();
  return drawn;
}

/**
 * Lets the user crop a picture to a square, which is saved in a temporary file. Undefined if the user cancels. `onShow`
 * is called when the picture is ready to be shown.
 */
export async function crop(item: LibraryItem, options: CropOptions, onShow: () => void): Promise<LibraryItem | undefined> {
  const limits = { maxWidth: SHOWN_SIZE, maxHeight: SHOWN_SIZE, quality: 95 };
  const { path: shownPath } = await resizeImage(item.url, limits);
  try {
    const picture = (await readFile(shownPath))!;
    onShow();
    const area = await chooseArea(picture, options);
    const part = area && (await cut(picture, area));
    if (!area || !part) return undefined;
    const url = addressOf(temporaryPath('.jpg'));
    await writeFile(url, part);
    const size = Math.min(Math.round(area.width), CHOSEN_SIZE);
    return { ...item, id: url, url, uri: url, type: 'image', mimeType: 'image/jpeg', width: size, height: size, ratio: 1 };
  } finally {
    await deleteFile(shownPath);
  }
}
