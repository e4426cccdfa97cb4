import { readFile, sha1, writeFile } from 'platform/files';
import { SITE_CACHE_FOLDER_PATH } from 'zelto-app-base/model/appConstants';
import { isBlank } from 'zelto-app-base/model/text';

/** One block of a page. The reader ignores unknown types. */
export interface SiteContent {
  /** "text" or "image". */
  type?: string;
  /** Tag of a text block: "p", "#text", "h2", "blockquote" or "i". */
  tag?: string;
  content?: string;
  url?: string;
  ratio?: number;
}

interface Site {
  link?: string | null;
  contents?: readonly (SiteContent | null)[] | null;
}

/**
 * Stores the blocks of a page, one per line, and replaces an older file. Returns the path, or null if there is nothing
 * to store.
 */
export async function writeSite({ link, contents }: Site): Promise<string | null> {
  const lines = Array.from(contents ?? []).flatMap((content) => (content ? JSON.stringify(content) : []));
  if (isBlank(link) || !lines.length) return null;
  const path = `${SITE_CACHE_FOLDER_PATH}/${sha1(link)}.data`;
  await writeFile(path, lines.join('\n'));
  return path;
}

/** Returns null if the file is missing or invalid. */
export async function readSite(path: string | null | undefined): Promise<SiteContent[] | null> {
  try {
    const text = path && (await (await readFile(path))?.text());
    return text ? text.split('\n').map((line) => JSON.parse(line) as SiteContent) : null;
  } catch {
    return null;
  }
}
