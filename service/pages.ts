/*
 * Builds readable pages from text files and from posts, and renders them as HTML. Both sources
 * produce the same `Page`, so the link preview and the public web page can share them.
 * `findPageAt` chooses the source by the URL's path, and `pageHtml` turns the result into a
 * complete document, escaping the texts on the way.
 */
import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';
import type { LinkBlock } from 'zelto-app-base/service-client/links';
import { APP_ADDRESS, OWN_ADDRESS } from './endpoint';
import { plainText } from './contents';
import type { Data } from './records';
import { medium } from './seed/media';

type Picture = Extract<LinkBlock, { type: 'image' }>;

export interface Page {
  title: string;
  description: string;
  cover?: Picture;
  contents: LinkBlock[];
  /** Opens the same content in the app. */
  appLink?: string;
}

/**
 * The keys include the space, because `readBlock` looks up the whole mark and cuts off its length.
 */
const TAGS = new Map([
  ['## ', 'h2'],
  ['> ', 'blockquote'],
]);

const picture = (code: string): Picture => {
  const { url = '', ratio } = medium(code);
  return { type: 'image', url, ratio };
};

function readBlock(block: string): LinkBlock {
  // Only a block without spaces is a picture, so a sentence that begins with "!" stays text.
  const code = /^!(\S+)$/.exec(block)?.[1];
  if (code) return picture(code);
  // The group is optional, so this matches every block, if need be with an empty mark. "## Hội An"
  // gives the mark "## " and an `h2` with "Hội An".
  const [mark = ''] = /^(## |> )?/.exec(block)!;
  return { type: 'text', tag: TAGS.get(mark) ?? 'p', content: block.slice(mark.length).replace(/\s+/g, ' ') };
}

/**
 * Reads a page from the folder `pages`. It contains a title, a description, and then paragraphs, headings ("## "),
 * quotations ("> ") and pictures ("!" and a name from the folder `media`). A picture at the beginning is the cover.
 */
export function findPage(name: string): Page | undefined {
  const file = path.join(import.meta.dirname, 'pages', `${name}.md`);
  if (!existsSync(file)) return undefined;
  const [title = '', description = '', ...blocks] = readFileSync(file, 'utf8')
    .trim()
    .split(/\n{2,}/);
  const contents = blocks.map(readBlock);
  // `shift` takes the cover out of the contents, or it would appear twice.
  const cover = contents[0]?.type === 'image' ? (contents.shift() as Picture) : undefined;
  return { title: title.replace(/^# /, ''), description, cover, contents };
}

/** The public page of a post, for reading it without the app. */
export function findPostPage(data: Data, id: string): Page | undefined {
  const post = data.posts.get(id);
  // Removed posts and posts that belong to a room have no public page.
  if (!post || post.removed || post.roomId) return undefined;
  const author = data.users.get(post.ownerId)?.name ?? '';
  // Images show themselves, other attachments their cover; those without an address are dropped.
  // The first picture becomes the cover and the rest follow the text.
  const [cover, ...pictures] = post.attachments.flatMap(({ type, url, coverUrl, ratio }): Picture[] => {
    const address = type === 'image' ? url : coverUrl;
    return address ? [{ type: 'image', url: address, ratio: ratio ?? undefined }] : [];
  });
  const paragraphs = plainText(post.description).split(/\n+/).filter(Boolean);
  const texts = paragraphs.map((content): LinkBlock => ({ type: 'text', tag: 'p', content }));
  // Without a title the author's name takes its place, and the description stays empty so that the
  // name isn't repeated.
  return {
    title: post.title ?? author,
    description: post.title ? author : '',
    cover,
    contents: [...texts, ...pictures],
    appLink: `${APP_ADDRESS}/?link=${encodeURIComponent(`zelto://vop/${id}`)}`,
  };
}

/** The page with this URL, if it belongs to the service. */
export function findPageAt(data: Data, url: unknown): Page | undefined {
  // The slash ensures that the host ends here; otherwise a longer host name with the same
  // beginning would match.
  if (typeof url !== 'string' || !url.startsWith(`${OWN_ADDRESS}/`)) return undefined;
  // Query and fragment are ignored. `/vop/abc` gives the post `abc`. The pattern admits no dots or
  // slashes in the name, which keeps the path built by `findPage` inside its folder.
  const [, folder, name = ''] = /^\/(pages|vop)\/([\w-]+)$/.exec(new URL(url).pathname) ?? [];
  return folder === 'vop' ? findPostPage(data, name) : findPage(name);
}

const STYLE = `
  body { margin: 0 auto; max-width: 42rem; padding: 24px 20px 48px; color: #1d2b29; background: #fff;
    font: 16px/1.6 -apple-system, BlinkMacSystemFont, 'Segoe UI', Roboto, Helvetica, Arial, sans-serif; overflow-wrap: break-word; }
  h1 { margin: 0 0 8px; font-size: 26px; line-height: 1.25; color: #005549; }
  h2 { margin: 32px 0 8px; font-size: 19px; line-height: 1.35; color: #007e6d; }
  p { margin: 0 0 12px; }
  header p { color: #5f6f6c; }
  img { display: block; width: 100%; height: auto; margin: 0 0 16px; border-radius: 8px; }
  .app { display: block; margin: 24px 0; padding: 12px; border-radius: 24px; color: #fff; background: #007e6d;
    text-align: center; text-decoration: none; }
  blockquote { margin: 20px 0; padding: 4px 16px; border-left: 3px solid #00a08a; font-style: italic; }
`;

/**
 * Replaces in a single pass, so the "&" of a new entity isn't escaped again: `<` becomes `&#60;`.
 * Single quotes stay as they are, so attributes must use double quotes.
 */
const escape = (text: string) => text.replace(/[&<>"]/g, (letter) => `&#${letter.codePointAt(0)};`);

const blockHtml = (block: LinkBlock) =>
  block.type === 'image' ? `<img src="${escape(block.url)}" alt="">` : `<${block.tag}>${escape(block.content)}</${block.tag}>`;

export function pageHtml(page: Page): string {
  const [title, description] = [page.title, page.description].map(escape);
  // Puts the cover back in front of the contents; a missing one becomes an empty list, which
  // `flat` removes.
  const contents = [page.cover ?? [], page.contents].flat().map(blockHtml);
  return `<!doctype html>
<html lang="vi">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<link rel="icon" href="data:,">
<style>${STYLE}</style>
<header><h1>${title}</h1><p>${description}</p></header>
${page.appLink ? `<a class="app" href="${escape(page.appLink)}">Mở trong Vek</a>` : ''}
${contents.join('\n')}
</html>
`;
}
