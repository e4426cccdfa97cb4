import { videoInfo, type YoutubeInfo } from 'platform/video';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { getVideoCode } from 'zelto-app-base/model/mediaCodes';
import type { MediaFormat } from './state';

export interface YoutubeStreams {
  title?: string;
  /** In milliseconds. */
  playableDuration?: number;
  viewCount: number;
  playbackToken?: string;
  thumbnailUrl?: string;
  thumbnailMaxResUrl?: string;
  /** Best first. */
  formats: MediaFormat[];
  /** Width divided by height. */
  ratio: number;
}

const PLAYABLE = ['3gp', 'mp4', 'm4a'];

/** The size of each stream, parsed from "640x360". */
function readSizes({ fmt_list = [] }: YoutubeInfo): Map<string, Pick<MediaFormat, 'width' | 'height'>> {
  return new Map(
    fmt_list.flatMap(([itag, size]) => {
      const [width, height, ...rest] = size?.split('x').map((text) => Number.parseInt(text, 10)) ?? [];
      return itag && height !== undefined && !rest.length ? [[itag, { width, height }]] : [];
    }),
  );
}

function readFormats(info: YoutubeInfo): MediaFormat[] {
  const sizes = readSizes(info);
  return info.formats.flatMap(({ itag = '', url, quality, container = '' }) =>
    url && quality && PLAYABLE.includes(container) ? [{ quality, encoding: container, url, ...sizes.get(itag) }] : [],
  );
}

/** Loads the information about a YouTube video. Takes its id or a link. Rejects if the video can't be watched. */
export async function getYoutubeStreams(idOrLink: string, { lang = 'en' } = {}): Promise<YoutubeStreams> {
  const id = /http/i.test(idOrLink) ? getVideoCode(idOrLink).code : idOrLink;
  if (!id) throw new Error('The link leads to no video.');
  const info = await videoInfo(id, lang, 'VN');
  const { title, length_seconds: seconds, view_count: views = '', thumbnail_url: thumbnail } = info;
  return {
    title,
    playableDuration: seconds ? Number.parseInt(seconds, 10) * TIME_SEC : undefined,
    viewCount: Number.parseInt(views, 10) || 0,
    playbackToken: info.account_playback_token,
    thumbnailUrl: thumbnail?.replace('/default.', '/hqdefault.'),
    thumbnailMaxResUrl: thumbnail?.replace('/default.', '/maxresdefault.'),
    formats: readFormats(info),
    ratio: 16 / 9,
  };
}
