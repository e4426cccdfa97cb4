/** Browsers don't report when they have finished writing the file, so wait this long, in ms. */
const DOWNLOAD_TIME = 60_000;

/** Saves a file in the phone's downloads folder, and the phone offers to open it. */
export function saveFile(content: Blob, name: string): void {
  const address = URL.createObjectURL(content);
  Object.assign(document.createElement('a'), { href: address, download: name }).click();
  setTimeout(() => URL.revokeObjectURL(address), DOWNLOAD_TIME);
}
