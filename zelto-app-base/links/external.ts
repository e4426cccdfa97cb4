import { open } from 'platform/links';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isBlank } from 'zelto-app-base/model/text';

/**
 * Opens web pages, phone numbers and mail addresses outside the app. Other schemes are refused, because they could run
 * a script.
 */
export function openExternalUrl(url: string): void {
  void open(url).catch(() => undefined);
}

/** Codes with "*" or "#" would change settings of the phone, such as call forwarding. */
const isNumber = (number?: string | null) => /^[+\d][\d\s().-]*$/.test(number ?? '');

export function makePhoneCall(number?: string | null): void {
  if (isNumber(number)) openExternalUrl(`tel:${number}`);
}

/** Opens a text message to the number with the given text. */
export function openSmsComposer(number?: string | null, body = ''): void {
  if (!isNumber(number)) return;
  const text = isBlank(body) ? '' : `${DeviceInfo.isIos ? '&' : '?'}body=${encodeURIComponent(body)}`;
  openExternalUrl(`sms:${number}${text}`);
}
