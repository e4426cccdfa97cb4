import { getVideoCode } from 'zelto-app-base/model/mediaCodes';
import { MEDIA_PROVIDER_YOUTUBE, MEDIA_TYPE_FEED, MEDIA_TYPE_LIVECAM, MEDIA_TYPE_WEB } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { OWN_ADDRESS, Refusal } from './endpoint';
import { findFile } from './files';
import type { Data } from './records';

/** Apps don't load these from their address. */
const NOT_LOADED: readonly (string | undefined)[] = [MEDIA_TYPE_WEB, MEDIA_TYPE_FEED, MEDIA_TYPE_LIVECAM];

/** The pictures of the GIF service, and the preview pictures of YouTube. */
const KNOWN_PICTURES = /^https:\/\/(?:(?:media\d*|i)\.giphy\.com|i\.ytimg\.com)\//;

/** Whether this service or one of the known ones has the file. */
function isKnown(data: Data, url: string): boolean {
  const path = url.startsWith(`${OWN_ADDRESS}/`) ? url.slice(OWN_ADDRESS.length) : '';
  if (/^\/(?:media\/get|sticker|gif)\//.test(path)) return Boolean(findFile(data, path, new URLSearchParams()));
  return KNOWN_PICTURES.test(url);
}

/**
 * Returns the attachments as the service stores them. Refuses media on other servers, since their owners would learn the
 * address of each reader's phone and when it shows them.
 */
export function keepAttachments(data: Data, attachments: readonly Attachment[] = []): Attachment[] {
  return attachments.map(({ playableDuration, ...attachment }) => {
    const { type, provider, url, coverUrl } = attachment;
    const isVideoPage = provider === MEDIA_PROVIDER_YOUTUBE && getVideoCode(url).provider === MEDIA_PROVIDER_YOUTUBE;
    const loaded = [NOT_LOADED.includes(type) || isVideoPage ? undefined : url, coverUrl];
    if (!loaded.every((address) => !address || isKnown(data, address))) throw new Refusal('This medium is on another server.');
    // lengths are always returned as `timeMs`, whatever their name in the request
    return playableDuration ? { timeMs: playableDuration, ...attachment } : attachment;
  });
}
