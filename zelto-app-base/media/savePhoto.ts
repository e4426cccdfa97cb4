import { alert } from 'platform/dialogs';
import { deleteFile, download, downloadsFolder } from 'platform/files';
import { trigger } from 'platform/haptics';
import { savePhoto } from 'platform/mediaLibrary';
import { HAPTIC_DEFAULT_OPTIONS } from 'zelto-app-base/model/appConstants';
import { notificationStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

function inform(title: string, message: string): void {
  alert({ title, message, buttons: [{ text: commonLabels.close }] });
}

/** Rejects with the phone's own error message, if there is one. */
async function copyToPhone(address: string, onProgress: (percent: number) => void): Promise<void> {
  const copy = await download(address, {
    // the saved photo gets the same name
    path: `${downloadsFolder}/zelto-${Date.now()}.jpeg`,
    onProgress: (received, total) => onProgress(total ? Math.trunc((received / total) * 100) : 0),
  });
  if (!copy) throw new Error();
  await savePhoto(copy).finally(() => deleteFile(copy));
}

/** Saves a photo from the web to the phone. `onEnd` is called before the result is shown. */
export async function downloadPhoto(address: string, onProgress: (percent: number) => void, onEnd: () => void): Promise<void> {
  const failure = await copyToPhone(address, onProgress).then(
    () => undefined,
    (error: Error) => error,
  );
  onEnd();
  if (failure) {
    const reason = failure.message && ` (${failure.message})`;
    inform(notificationStrings.downloadFail, notificationStrings.saveDownloadToPhotosFail + reason);
  } else {
    trigger('notificationSuccess', HAPTIC_DEFAULT_OPTIONS);
    inform(notificationStrings.downloadOK, notificationStrings.saveDownloadToPhotos);
  }
}
