/*
 * Finds the file for a URL path and sends it over HTTP. findFile first asks trending and then goes
 * through a table of patterns, whose functions read stored media or generate drawings and pages.
 * Its result goes to sendFile, which turns a missing file into a 404, fills in the addresses for
 * this client and answers range requests with a part of the body.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { addressOf, APP_ADDRESS, OWN_ADDRESS } from './endpoint';
import { hills, initials } from './drawings';
import { findPage, findPostPage, type Page, pageHtml } from './pages';
import type { Data } from './records';
import { gifPicture, stickerPicture, trending } from './stickers';

/** A file that is served under a URL. */
export interface File {
  type: string;
  /**
   * Strings have their address placeholders replaced before sending, while bytes are sent as they
   * are.
   */
  body: Uint8Array | string;
  /** How long a browser can cache it, in seconds. */
  maxAge?: number;
}

/**
 * One year, or 31,536,000 seconds.
 */
const FOREVER = 365 * 24 * 60 * 60;

/** The URL of a picture changes with a new picture, but not if only the name changes. */
const picture = (data: Data, code: string | undefined, otherwise: () => string): File => ({
  ...(mediaFile(data, code) ?? { type: 'image/svg+xml', body: otherwise() }),
  maxAge: 600,
});

function mediaFile(data: Data, code = ''): File | undefined {
  const media = data.media.get(code);
  // Undefined without a stored medium, in which case picture draws the default. For pictures, the
  // long caching time is overridden with 600 seconds.
  return media && { type: media.mimeType, body: media.bytes, maxAge: FOREVER };
}

function conversationPicture(data: Data, id: string, kind: string): File {
  // An unknown conversation isn't an error: it gets the default picture for its id.
  const conversation = data.conversations.get(id);
  if (kind === 'background') return picture(data, conversation?.backgroundCode, () => hills(id));
  return picture(data, conversation?.avatarCode, () => initials(id, conversation?.title));
}

const drawing = (body: string | undefined): File | undefined =>
  body === undefined ? undefined : { type: 'image/svg+xml', body, maxAge: FOREVER };

/**
 * Pages set no maxAge and are therefore sent with no-cache.
 */
const html = (page: Page | undefined): File | undefined => page && { type: 'text/html; charset=utf-8', body: pageHtml(page) };

/**
 * The groups of a pattern become the arguments after data, in their order and always as strings.
 * For /sticker/3/12.gif, that is album 3 and number 12, and the ending is ignored. An optional
 * group that is absent arrives as undefined, as with the still suffix.
 */
const FILES: [RegExp, (data: Data, ...parts: string[]) => File | undefined][] = [
  [/^\/media\/get\/([^/]+)$/, mediaFile],
  [
    /^\/user\/([^/]+)\/avatar$/,
    (data, id) => picture(data, data.users.get(id)?.avatarCode, () => initials(id, data.users.get(id)?.name)),
  ],
  [/^\/chat\/conversation\/([^/]+)\/(avatar|background)$/, conversationPicture],
  [/^\/sticker\/(\d+)\/(\d+)\.(png|gif)$/, (_data, album, number) => drawing(stickerPicture(album, Number(number)))],
  [/^\/gif\/(\d+)(-still)?\.gif$/, (_data, number, still) => drawing(gifPicture(Number(number), !still))],
  [/^\/pages\/([\w-]+)$/, (_data, name) => html(findPage(name))],
  [/^\/vop\/([\w-]+)$/, (data, id) => html(findPostPage(data, id))],
];

export function findFile(data: Data, path: string, query: URLSearchParams): File | undefined {
  const list = trending(path, query);
  if (list) return { type: 'application/json', body: JSON.stringify(list) };
  for (const [pattern, find] of FILES) {
    const match = pattern.exec(path);
    // The first matching pattern decides, even if its function finds nothing.
    if (match) return find(data, ...match.slice(1));
  }
  return undefined;
}

/** The part of a file requested by a Range header, which video players use for seeking. */
function wantedRange(header: string | undefined, size: number): { start: number; end: number } | undefined {
  // A missing header, another unit or a list of several ranges doesn't match, and the whole file
  // is sent.
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (!first && !last) return undefined;
  // Without a first position, the number counts from the end: for 1000 bytes, -200 means 800 to
  // 999. A number above the size gives the whole file.
  if (!first) return { start: Math.max(0, size - Number(last)), end: size - 1 };
  // The end is inclusive and limited to the last byte, so 900-5000 becomes 900 to 999. The start
  // isn't limited: 1500- gives 1500 to 999, which sendFile answers with 416.
  return { start: Number(first), end: last ? Math.min(Number(last), size - 1) : size - 1 };
}

/** Behind a proxy, the app has the same address as the service. */
const appAddressOf = ({ headers }: IncomingMessage, appUrl = '') => (headers['x-forwarded-prefix'] ? '' : appUrl);

export function sendFile(request: IncomingMessage, response: ServerResponse, file?: File, appUrl?: string): void {
  if (!file) {
    response.writeHead(404).end();
    return;
  }
  // Addresses must be replaced before anything is measured, since they change the length. The
  // buffer also makes lengths and ranges count bytes instead of characters.
  const body =
    typeof file.body === 'string'
      ? Buffer.from(file.body.replaceAll(OWN_ADDRESS, addressOf(request)).replaceAll(APP_ADDRESS, appAddressOf(request, appUrl)))
      : file.body;
  const headers = {
    'Content-Type': file.type,
    'Cache-Control': file.maxAge ? `max-age=${file.maxAge}` : 'no-cache',
    'Accept-Ranges': 'bytes',
    'X-Content-Type-Options': 'nosniff',
  };
  const range = wantedRange(request.headers.range, body.length);
  if (!range) {
    response.writeHead(200, { ...headers, 'Content-Length': body.length }).end(body);
  } else if (range.start > range.end) {
    response.writeHead(416, { 'Content-Range': `bytes */${body.length}` }).end();
  } else {
    // The end of subarray is exclusive, but that of the range is inclusive, hence the added 1.
    const part = body.subarray(range.start, range.end + 1);
    response.writeHead(206, {
      ...headers,
      'Content-Length': part.length,
      'Content-Range': `bytes ${range.start}-${range.end}/${body.length}`,
    });
    response.end(part);
  }
}
