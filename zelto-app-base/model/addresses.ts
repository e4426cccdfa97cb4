import { device } from 'platform/device';
import { configs } from './configs';

type Text = string | null | undefined;
type ChangeStamp = string | number | null;

/** Part of the picture addresses, so that pictures are reloaded once after each start. */
const loadTime = Date.now();

const SIZE_WORDS = [
  { below: 32, word: 'small' },
  { below: 54, word: 'medium' },
  { below: 96, word: 'large' },
];

const sizeWord = (size: number) => SIZE_WORDS.find(({ below }) => size < below)?.word;

function imageUrl(path: string, changeStamp: ChangeStamp | undefined, word?: string): string {
  return `${configs.serviceUrl}${path}?${word ? `size=${word}&` : ''}t=${changeStamp ?? loadTime}`;
}

/** A new change stamp reloads the picture. From 96 points the full size is loaded. */
export function getUserAvatarUrl(userId: string, size?: number | null, changeStamp?: ChangeStamp): string {
  return imageUrl(`/user/${userId}/avatar`, changeStamp, size && size > 0 ? sizeWord(size) : undefined);
}

/** Group pictures have no full size; "large" is the largest. */
export function getGroupAvatarUrl(conversationId: string, size?: number | null, changeStamp?: ChangeStamp): string {
  const word = size && size > 0 ? (sizeWord(size) ?? 'large') : undefined;
  return imageUrl(`/chat/conversation/${conversationId}/avatar`, changeStamp, word);
}

export function getConversationBackgroundUrl(conversationId: string, changeStamp?: ChangeStamp): string {
  return imageUrl(`/chat/conversation/${conversationId}/background`, changeStamp);
}

/** Android needs addresses of local files, iOS needs paths. */
export function formalizeLocalFileUri<Path extends Text>(path: Path, force = false): Path | string {
  return path && !path.includes('://') && (force || device.system === 'android') ? `file://${path}` : path;
}

export function unformalizeLocalFileUri<Uri extends Text>(uri: Uri): Uri | string {
  return uri?.startsWith('file://') ? uri.slice('file://'.length) : uri;
}

export function isAssetPath(path: Text): boolean {
  return /^(?:bundle-assets|assets-library):\/\//.test(path ?? '');
}

/** Converts a shared link into an address that can be opened. Returns null for anything but web addresses. */
export function toWebAddress(link: Text): string | null {
  const address = link?.trim() ?? '';
  if (/^www\./i.test(address)) return `https://${address}`;
  return /^https?:\/\//i.test(address) ? address : null;
}

interface UrlInfo {
  href: string;
  origin: string;
  protocol: string;
  username: string;
  password: string;
  host: string;
  hostname: string;
  port: string;
  pathname: string;
  search: string;
  hash: string;
}

// The lookaheads after host name and port prevent slow backtracking on long texts.
const URL_REGEX = new RegExp(
  String.raw`^(?<origin>(?<protocol>[^:/?#]+:)?//(?<host>(?:(?<username>[^:/?#@]*)(?::(?<password>[^/?#@]*))?@)?` +
    String.raw`(?<hostname>\[[^\]]*\]|[^:/?#]*)(?![^:/?#])(?::(?<port>[^:/?#]*)(?![^:/?#]))?))?` +
    String.raw`(?<pathname>[^?#]*)(?<search>\?[^#]*)?(?<hash>#.*)?$`,
);

/**
 * Browsers treat "\" like "/" and encode other scripts as "xn--…". The host name that the app shows must be the one
 * that the browser opens.
 */
function readAsBrowser(url: string): string {
  try {
    return new URL(url).href;
  } catch {
    return url;
  }
}

/** Splits an absolute or relative address. Missing parts are empty. Returns an empty object for an invalid address. */
export function getUrlInfo(url: Text): Partial<UrlInfo> {
  const found = URL_REGEX.exec(readAsBrowser(url ?? ''))?.groups;
  if (!found) return {};
  const part = (name: string) => found[name] ?? '';
  const isDrive = part('protocol').length === 2;
  const protocol = isDrive ? `file:///${part('protocol').toUpperCase()}` : part('protocol');
  const origin = isDrive ? `${protocol}//${part('host')}` : part('origin');
  const pathname = part('pathname') || (origin && '/');
  return {
    href: origin + pathname + part('search') + part('hash'),
    origin,
    protocol,
    username: part('username'),
    password: part('password'),
    host: part('host'),
    hostname: part('hostname'),
    port: part('port'),
    pathname,
    search: part('search'),
    hash: part('hash'),
  };
}

/** Ends of host names below which anybody can have a name, besides those without a dot. */
const SHARED_END = /\.(?:ac|ai|biz|co|com|edu|go|gob|gov|health|id|info|int|io|name|ne|net|or|org|pro)\.[a-z]{2}$/;
/** In characters, as many as fit into a preview. */
const LONGEST_HOST = 24;

/**
 * Cuts the beginning of a long host name at a dot. The end tells whose page it is, such as "example.com.vn", and is never
 * cut, otherwise its owner could pass for another.
 */
export function shortenHost(hostname: string): string {
  const parts = hostname.split('.');
  let kept = SHARED_END.test(hostname) ? 3 : 2;
  while (parts.slice(-kept - 1).join('.').length <= LONGEST_HOST && kept < parts.length) kept += 1;
  return kept < parts.length ? `….${parts.slice(-kept).join('.')}` : hostname;
}
