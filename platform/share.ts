import { device } from './device';
import { open } from './links';

/** The app's ids in the stores of iOS and Android. */
interface StoreIds {
  appleAppId?: string;
  androidPackageName?: string;
}

/** Browsers have no rating form, so this opens the app's page in the phone's store. Rejects if nothing was opened. */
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

/** Most desktop browsers have no share sheet. */
export const hasShareSheet = (): boolean => typeof globalThis.navigator?.share === 'function';

/**
 * Lets the user share a page with another app. Browsers allow this only after a touch. Rejects if nothing was shared.
 */
export async function shareSheet({ address, title, message }: SharedPage): Promise<void> {
  await navigator.share({ url: address, title, text: message });
}

/** Opens Facebook's page for sharing a link next to the app. Rejects if the browser prevented it. */
export async function openFacebookShare(content: { address: string; quote?: string; hashtag?: string }): Promise<void> {
  const { address, quote, hashtag } = content;
  const fields = Object.entries({ u: address, quote, hashtag }).filter((field): field is [string, string] => Boolean(field[1]));
  await open(`https://www.facebook.com/sharer/sharer.php?${new URLSearchParams(fields)}`);
}
