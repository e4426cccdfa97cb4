import { MEDIA_PROVIDER_YOUTUBE, MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import { getVideoCode } from 'zelto-app-base/model/mediaCodes';
import type { Attachment } from 'zelto-app-base/model/records';
import { parseText } from 'zelto-app-base/model/text';

/** Nobody types as much at once: it was pasted. */
const SHORTEST_PASTE = 5;

interface Pasted {
  /** The page that the post is to show below its text. */
  link?: string;
  videos?: Attachment[];
  /** Nothing else was written, so that the text can go. */
  isAll?: boolean;
}

function toVideo(link: string): Attachment {
  const mediaCode = getVideoCode(link).code ?? undefined;
  return { type: MEDIA_TYPE_VIDEO, provider: MEDIA_PROVIDER_YOUTUBE, mediaCode, url: link };
}

/** The links that came into a text at once. One that was there before has been attached then, or taken off since. */
export function findPasted(text: string, before = ''): Pasted {
  if (text.length - before.length < SHORTEST_PASTE) return {};
  const { httpLinks = [], youtubeLinks = [], text: words } = parseText(text);
  const known = parseText(before);
  const isAll = words === null;
  const link = httpLinks.find((one) => !known.httpLinks?.includes(one));
  if (link) return { link, isAll: isAll && httpLinks.length + youtubeLinks.length === 1 };
  const videos = youtubeLinks.filter((one) => !known.youtubeLinks?.includes(one));
  return videos.length ? { videos: videos.map(toVideo), isAll: isAll && httpLinks.length + youtubeLinks.length === videos.length } : {};
}
