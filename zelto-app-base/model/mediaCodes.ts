import { configs } from './configs';
import {
  FACEBOOK_REGEX,
  MEDIA_PROVIDER_UNKNOWN,
  MEDIA_PROVIDER_YOUTUBE,
  MEDIA_PROVIDER_ZELTO,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_VIDEO,
  YOUTUBE_REGEX,
  YOUTUBE_SHORT_REGEX,
  type MediaProvider,
} from './domain';

type Text = string | null | undefined;

/** The media service that a link leads to, and the medium's code there. */
export interface VideoCode {
  provider: MediaProvider;
  link: Text;
  code: string | null;
}

export function getYoutubeCode(link: Text): string | null {
  if (!link) return null;
  return (YOUTUBE_REGEX.exec(link) ?? YOUTUBE_SHORT_REGEX.exec(link))?.[1] ?? null;
}

/** Short YouTube links with a query are not recognized elsewhere, so they are replaced by long ones. */
export const lengthenYoutubeLinks = (text: string): string =>
  text.replace(/https?:\/\/youtu\.be\/([\w-]{11})\?(?=\S)/g, 'https://www.youtube.com/watch?v=$1&');

export function getZeltoCode(link: Text): string | null {
  if (!link?.startsWith(configs.mediaCdnUrl)) return null;
  const slash = link.lastIndexOf('/');
  const code = link.slice(slash + 1);
  return slash > 0 && code.trim() ? code : null;
}

export function getFacebookCode(link: Text): string | null {
  return link && FACEBOOK_REGEX.test(link) ? link : null;
}

export function getVideoCode(link: Text): VideoCode {
  const youtubeCode = getYoutubeCode(link);
  if (youtubeCode) return { provider: MEDIA_PROVIDER_YOUTUBE, link, code: youtubeCode };
  const code = getZeltoCode(link);
  return { provider: code ? MEDIA_PROVIDER_ZELTO : MEDIA_PROVIDER_UNKNOWN, link, code };
}

export function getYoutubeLink(code: Text): string | null {
  return code ? `https://www.youtube.com/watch?v=${code}` : null;
}

export function getMediaUri(code: Text): string | null {
  return code ? configs.mediaCdnUrl + code : null;
}

/** Splits a MIME type: "video/mp4" has the type "video" and the encoding "mp4". */
export function extractMimeType(mime: Text): { type: string | null; encoding: string | null } {
  const [type, encoding] = mime?.split('/') ?? [];
  return type !== undefined && encoding !== undefined ? { type, encoding } : { type: null, encoding: null };
}

export function getMediaTypeFromMimeType(mime: Text): typeof MEDIA_TYPE_VIDEO | typeof MEDIA_TYPE_IMAGE {
  return mime?.split('/')[0] === MEDIA_TYPE_VIDEO ? MEDIA_TYPE_VIDEO : MEDIA_TYPE_IMAGE;
}

/** Includes the dot and the "?" of a following query, for example ".mp4" or ".mp4?". */
export function getFileExtension(text: Text): string | null {
  return text?.match(/.\w{2,4}(?:$|\?)/)?.[0] ?? null;
}
