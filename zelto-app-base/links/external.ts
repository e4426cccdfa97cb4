import { open } from 'platform/links';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isBlank } from 'zelto-app-base/model/text';

/** Leaves an address to the phone, which opens web pages, numbers and mail addresses. Any other could run a script. */
export function openExternalUrl(url: string): void {
  void open(url).catch(() => undefined);
}

export function makePhoneCall(number?: string | null): void {
  if (!isBlank(number)) openExternalUrl(`tel:${number}`);
}

/** Lets the user write a message to the number, beginning with the body. */
export function openSmsComposer(number?: string | null, body = ''): void {
  if (isBlank(number)) return;
  const text = isBlank(body) ? '' : `${DeviceInfo.isIos ? '&' : '?'}body=${encodeURIComponent(body)}`;
  openExternalUrl(`sms:${number}${text}`);
}
