import { device } from './device';
import { open } from './links';

/** Under which the stores of both phone systems know the app. */
export interface StoreIds {
  appleAppId?: string;
  androidPackageName?: string;
}

/** Browsers have no rating form, so it opens the app's page in the phone's store. Rejects when nothing opened. */
export async function askRating({ appleAppId, androidPackageName }: StoreIds): Promise<void> {
  if (device.system === 'ios') {
    if (appleAppId) await open(`https://apps.apple.com/app/id${encodeURIComponent(appleAppId)}?action=write-review`);
  } else if (androidPackageName) {
    await open(`https://play.google.com/store/apps/details?id=${encodeURIComponent(androidPackageName)}`);
  }
}

export interface SharedPage {
  address: string;
  title?: string;
  message?: string;
}

/** Browsers on desktops mostly have no sheet of that kind. */
export const hasShareSheet = (): boolean => typeof globalThis.navigator?.share === 'function';

/** Lets the user hand a page on to another app. Only a touch may open the sheet. Rejects when nothing was shared. */
export async function shareSheet({ address, title, message }: SharedPage): Promise<void> {
  await navigator.share({ url: address, title, text: message });
}

/** Opens Facebook's page for sharing an address, beside the app. Rejects when the browser kept it from opening. */
export async function openFacebookShare(content: { address: string; quote?: string; hashtag?: string }): Promise<void> {
  const { address, quote, hashtag } = content;
  const fields = Object.entries({ u: address, quote, hashtag }).filter((field): field is [string, string] => Boolean(field[1]));
  await open(`https://www.facebook.com/sharer/sharer.php?${new URLSearchParams(fields)}`);
}
