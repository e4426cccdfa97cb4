/*
 * Fetches trending GIFs and stickers and turns them into the app's own records. Both exported
 * calls go through `fetchTrending`, which sends the query, checks the status, converts each
 * picture with the function it was given and adds the paging values. The callers then only rename
 * `items`. A null reply body gives null, whereas a failure reaches the caller as an `ApiError`.
 */
import { request } from 'platform/http';
import { configs } from 'zelto-app-base/model/configs';
import { ApiError, ApiErrorCode } from './request';

// The GIF service belongs to another company and is independent of the session.

interface Rendition {
  url?: string;
  size?: string;
  width?: string;
  height?: string;
}

interface Picture {
  id: string;
  type?: string;
  title?: string;
  is_sticker?: number;
  images: Record<'fixed_width' | 'fixed_width_downsampled' | 'fixed_width_still', Rendition>;
}

interface Answer {
  data?: Picture[];
  pagination?: { offset?: number; count?: number; total_count?: number };
}

interface MovingPicture {
  id: string;
  type?: string;
  title?: string;
  url?: string;
  size?: string;
  width?: number | string;
  height?: number | string;
  /** Width divided by height. */
  ratio?: number;
  isSticker: boolean;
  /** Time of the request in ms, increased by one for each GIF, so that the values are unique and ordered. */
  createdTime: number;
}

export interface Gif extends MovingPicture {
  /** A still picture. */
  thumbInfo?: Rendition & { ratio?: number };
}

export interface TrendingSticker extends MovingPicture {
  stillUrl?: string;
}

interface TrendingPage {
  totalPages: number;
  /** Null if there is no next page. */
  nextOffset: number | null | undefined;
  totalGifs: number;
}

/**
 * Accepts numbers and numeric texts, so "200" by "100" gives 2. A missing, zero or unreadable
 * length gives undefined instead of Infinity or NaN, because NaN > 0 is false too.
 */
function ratioOf(width: unknown, height: unknown): number | undefined {
  return Number(width) > 0 && Number(height) > 0 ? Number(width) / Number(height) : undefined;
}

function describe({ id, type, title }: Picture, { url, size, width, height }: Rendition) {
  // Lengths arrive as texts: "200" becomes 200, while a missing or empty one is passed on as it
  // is.
  const toNumber = (length?: string) => length && Number.parseInt(length, 10);
  const [wide, high] = [toNumber(width), toNumber(height)];
  return { id, type, title, url, size, width: wide, height: high, ratio: ratioOf(wide, high) };
}

function toGif(picture: Picture, createdTime: number): Gif {
  const { fixed_width_downsampled: moving, fixed_width_still: still } = picture.images;
  const { url, size, width, height } = still;
  return {
    ...describe(picture, moving),
    thumbInfo: url ? { url, size, width, height, ratio: ratioOf(width, height) } : undefined,
    isSticker: picture.is_sticker !== 0,
    createdTime,
  };
}

/**
 * Unlike `toGif`, takes the full `fixed_width` rendition, and keeps only the address of the still
 * picture.
 */
function toSticker(picture: Picture, createdTime: number): TrendingSticker {
  const { fixed_width: moving, fixed_width_still: still } = picture.images;
  return { ...describe(picture, moving), stillUrl: still.url, isSticker: true, createdTime };
}

/**
 * An empty page ends the list, whatever the paging values say. With offset 25, count 25 and total
 * 60 the next offset is 50; with offset 50 and count 10 it would be 60, which reaches the total,
 * so the result is null. Undefined means that the answer has paging values but no offset.
 */
function findNextOffset({ data, pagination }: Answer): TrendingPage['nextOffset'] {
  if (!data?.length) return null;
  if (!pagination) return 0;
  const { offset, count = data.length, total_count: total = 0 } = pagination;
  if (offset === undefined) return undefined;
  const next = offset + count;
  return next >= total ? null : next;
}

type Query = Record<string, string | number>;

async function fetchTrending<Item>(path: string, query: Query, toItem: (picture: Picture, createdTime: number) => Item) {
  try {
    const values = Object.entries({ api_key: configs.gifKey, ...query }).map((entry) => entry.join('='));
    const reply = await request(`${configs.gifUrl}${path}?${values.join('&')}`, { method: 'GET', credentials: 'omit' });
    if (reply.status !== ApiErrorCode.OK) throw new ApiError({ status: reply.status });
    const answer = (await reply.json()) as Answer | null;
    if (!answer) return null;
    // Read once for the whole page, so that the index alone separates the times: 1000, 1001, 1002.
    const now = Date.now();
    return {
      items: answer.data?.map((picture, index) => toItem(picture, now + index)),
      totalPages: answer.pagination?.count ?? 0,
      nextOffset: findNextOffset(answer),
      totalGifs: answer.pagination?.total_count ?? 0,
    };
  } catch (failure) {
    // The error for a bad status is thrown inside this `try`, so it lands here too and must pass
    // unchanged to keep its status.
    if (failure instanceof ApiError) throw failure;
    console.log('Fetch error: ', failure);
    const { code, message } = failure as Error & { code?: string };
    throw new ApiError({ status: code, message });
  }
}

/** The GIFs that are popular right now. */
export async function getTrending(limit = 25, rating = 'G', offset = 0): Promise<(TrendingPage & { gifs?: Gif[] }) | null> {
  // Spreading `false` adds nothing, so the first page is requested without an offset.
  const query = { limit, rating, ...(offset > 0 && { offset }) };
  const page = await fetchTrending('/v1/gifs/trending', query, toGif);
  if (!page) return null;
  const { items: gifs, ...rest } = page;
  return { gifs, ...rest };
}

export async function getTrendingStickers(
  limit = 50,
  rating = 'g',
): Promise<(TrendingPage & { stickers?: TrendingSticker[] }) | null> {
  const page = await fetchTrending('/v1/stickers/trending', { limit, rating }, toSticker);
  if (!page) return null;
  const { items: stickers, ...rest } = page;
  return { stickers, ...rest };
}
