/** A browser may still be writing when it has said nothing for this long, in ms. */
const DOWNLOAD_TIME = 60_000;

/** Puts a file among the phone's downloads, from where the phone offers to open it. */
export function saveFile(content: Blob, name: string): void {
  const address = URL.createObjectURL(content);
  Object.assign(document.createElement('a'), { href: address, download: name }).click();
  setTimeout(() => URL.revokeObjectURL(address), DOWNLOAD_TIME);
}
