/*
 * Answers requests for link previews, page contents and air quality from local data instead of the
 * network. Both link endpoints go through `readPage`, so a preview agrees with the content shown
 * later. It prefers the service's own pages and otherwise builds an empty page with just a title.
 */
import { sumBy } from 'es-toolkit';
import { getUrlInfo } from 'zelto-app-base/model/addresses';
import { MEDIA_PROVIDER_YOUTUBE } from 'zelto-app-base/model/domain';
import { getVideoCode } from 'zelto-app-base/model/mediaCodes';
import type { LinkContent, LinkPreview } from 'zelto-app-base/service-client/links';
import type { Call, Endpoints } from './endpoint';
import { findPageAt, type Page } from './pages';

// Replacements for external services, so that nothing is loaded from other servers.

const CITIES = [
  { city: 'Hà Nội', lat: 21.03, lon: 105.85, aqius: 158, mainus: 'p2' },
  { city: 'Hải Phòng', lat: 20.86, lon: 106.68, aqius: 112, mainus: 'p2' },
  { city: 'Đà Nẵng', lat: 16.07, lon: 108.22, aqius: 46, mainus: 'p1' },
  { city: 'Thành phố Hồ Chí Minh', lat: 10.78, lon: 106.7, aqius: 92, mainus: 'p2' },
  { city: 'Cần Thơ', lat: 10.03, lon: 105.78, aqius: 61, mainus: 'p3' },
];

type LinkCall = Call<{ url: string }>;

const VIDEO_TITLES = [
  'Một ngày ở phố cổ Hội An',
  'Cách nấu phở bò tại nhà | Bếp của mẹ',
  'Đà Lạt mùa mưa có gì vui? Vlog 3 ngày 2 đêm',
  'Sài Gòn về đêm nhìn từ trên cao',
  'Guitar fingerstyle: Diễm xưa',
];

/** Always the same one for a video. */
function findVideoTitle(url: string): string | undefined {
  const { provider, code } = getVideoCode(url);
  if (provider !== MEDIA_PROVIDER_YOUTUBE || !code) return undefined;
  // The character codes are added up and reduced to an index: "ab" gives 97 + 98 = 195, and 195 %
  // 5 = 0 picks the first title.
  return VIDEO_TITLES[sumBy([...code], (letter) => letter.charCodeAt(0)) % VIDEO_TITLES.length];
}

/** For other external pages, only the host name is known. */
function readPage({ data, request: { url } }: LinkCall): Page {
  // Falls back from the video title to the host name, then to an empty title, so the field is
  // always a string.
  const title = findVideoTitle(url) ?? getUrlInfo(url).hostname ?? '';
  return findPageAt(data, url) ?? { title, description: '', contents: [] };
}

export const outsideEndpoints = {
  getLinkInfo(call: LinkCall): LinkPreview {
    const { title, description, cover } = readPage(call);
    return { title, description, coverUrl: cover?.url };
  },

  getLinkContent(call: LinkCall): LinkContent {
    const { title, description, cover, contents } = readPage(call);
    return { title, description, coverUrl: cover?.url, coverRatio: cover?.ratio, contents };
  },

  getAirVisualInfo({ request }: Call<{ lat: number; lon: number }>) {
    // A plain distance in degrees, enough to choose between cities this far apart.
    const distance = ({ lat, lon }: (typeof CITIES)[number]) => Math.hypot(lat - request.lat, lon - request.lon);
    // For 16.5, 107.6 the distance to Đà Nẵng is about 0.75 and to Hải Phòng about 4.5, so Đà Nẵng
    // wins. On a tie the earlier city stays, and so does the first one if a coordinate is missing,
    // since comparisons with NaN are false.
    const { city, aqius, mainus } = CITIES.reduce((one, other) => (distance(other) < distance(one) ? other : one));
    return { city, aqius, mainus };
  },
} satisfies Endpoints;
