import { withMediaCode } from 'zelto-app-base/model/attachments';
import { MEDIA_PROVIDER_YOUTUBE, MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { findPageLink, parseText } from 'zelto-app-base/model/text';

/** A text that grows by this many characters at once was pasted. */
const SHORTEST_PASTE = 5;

interface Pasted {
  /** The page to show below the text. */
  link?: string;
  videos?: Attachment[];
  /** Whether the text contains nothing else, so that it can be removed. */
  isAll?: boolean;
}

const toVideo = (url: string) => withMediaCode({ type: MEDIA_TYPE_VIDEO, provider: MEDIA_PROVIDER_YOUTUBE, url });

/**
 * Finds links that were pasted into a text. Links that were there before are ignored, because they were already
 * attached or removed.
 */
export function findPasted(text: string, before = ''): Pasted {
  if (text.length - before.length < SHORTEST_PASTE) return {};
  const parsed = parseText(text);
  const { httpLinks = [], youtubeLinks = [], text: words } = parsed;
  const known = parseText(before);
  const isAll = (found: number) => words === null && httpLinks.length + youtubeLinks.length === found;
  const link = findPageLink(parsed, (one) => Boolean(known.httpLinks?.includes(one)));
  if (link) return { link, isAll: isAll(1) };
  const videos = youtubeLinks.filter((one) => !known.youtubeLinks?.includes(one));
  return videos.length ? { videos: videos.map(toVideo), isAll: isAll(videos.length) } : {};
}
