import { MEDIA_PROVIDER_YOUTUBE, MEDIA_TYPE_VIDEO, MEDIA_TYPE_WEB } from './domain';
import type { Attachment } from './records';
import { cutLink, findPageLink, parseText } from './text';

/**
 * Removes the first link from a text to show it below. Video links are preferred. Returns undefined if there is none.
 */
export function takeLink(text: string): { text: string | null; link: Attachment } | undefined {
  const parsed = parseText(text);
  const video = parsed.youtubeLinks?.[0];
  const url = video ?? findPageLink(parsed);
  if (!url) return undefined;
  const link: Attachment = video
    ? { type: MEDIA_TYPE_VIDEO, provider: MEDIA_PROVIDER_YOUTUBE, url }
    : { type: MEDIA_TYPE_WEB, url };
  return { text: cutLink(text, url), link };
}
