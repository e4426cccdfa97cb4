import { readFile, sha1, writeFile } from 'platform/files';
import { SITE_CACHE_FOLDER_PATH } from 'zelto-app-base/model/appConstants';
import { isBlank } from 'zelto-app-base/model/text';

/** One piece of a page. Only the reader knows the kinds; the others are kept as they came. */
export interface SiteContent {
  /** "text" or "image". */
  type?: string;
  /** How a text stands: "p", "#text", "h2", "blockquote" or "i". */
  tag?: string;
  content?: string;
  url?: string;
  ratio?: number;
}

interface Site {
  link?: string | null;
  contents?: readonly (SiteContent | null)[] | null;
}

/** Keeps what a page says, one line a piece, in place of what was kept before. Gives the file's path, or null without one. */
export async function writeSite({ link, contents }: Site): Promise<string | null> {
  const lines = Array.from(contents ?? []).flatMap((content) => (content ? JSON.stringify(content) : []));
  if (isBlank(link) || !lines.length) return null;
  const path = `${SITE_CACHE_FOLDER_PATH}/${sha1(link)}.data`;
  await writeFile(path, lines.join('\n'));
  return path;
}

/** Null when there is no such file, or one that can't be read to its end. */
export async function readSite(path: string | null | undefined): Promise<SiteContent[] | null> {
  try {
    const text = path && (await (await readFile(path))?.text());
    return text ? text.split('\n').map((line) => JSON.parse(line) as SiteContent) : null;
  } catch {
    return null;
  }
}
