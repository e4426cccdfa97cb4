import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';

export interface Block {
  tag: 'h2' | 'blockquote' | 'p';
  content: string;
}

export interface Page {
  title: string;
  description: string;
  contents: Block[];
}

/** Reads a page of the folder `pages`: a title, a line about it, then paragraphs, "## " headings and "> " quotations. */
export function findPage(name: string): Page | undefined {
  const file = path.join(import.meta.dirname, 'pages', `${name}.md`);
  if (!existsSync(file)) return undefined;
  const [title = '', description = '', ...blocks] = readFileSync(file, 'utf8').trim().split(/\n{2,}/);
  const contents = blocks.map((block): Block => {
    const content = block.replace(/^(## |> )/, '').replace(/\s+/g, ' ');
    return { tag: block.startsWith('## ') ? 'h2' : block.startsWith('> ') ? 'blockquote' : 'p', content };
  });
  return { title: title.replace(/^# /, ''), description, contents };
}

const STYLE = `
  body { margin: 0 auto; max-width: 42rem; padding: 24px 20px 48px; color: #1d2b29; background: #fff;
    font: 16px/1.6 -apple-system, BlinkMacSystemFont, 'Segoe UI', Roboto, Helvetica, Arial, sans-serif; overflow-wrap: break-word; }
  h1 { margin: 0 0 8px; font-size: 26px; line-height: 1.25; color: #005549; }
  h2 { margin: 32px 0 8px; font-size: 19px; line-height: 1.35; color: #007e6d; }
  p { margin: 0 0 12px; }
  header p { color: #5f6f6c; }
  blockquote { margin: 20px 0; padding: 4px 16px; border-left: 3px solid #00a08a; font-style: italic; }
`;

const escape = (text: string) => text.replace(/[&<>]/g, (letter) => `&#${letter.codePointAt(0)};`);

export function pageHtml(name: string): string | undefined {
  const page = findPage(name);
  if (!page) return undefined;
  const [title, description] = [page.title, page.description].map(escape);
  const contents = page.contents.map(({ tag, content }) => `<${tag}>${escape(content)}</${tag}>`);
  return `<!doctype html>
<html lang="vi">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>${STYLE}</style>
<header><h1>${title}</h1><p>${description}</p></header>
${contents.join('\n')}
</html>
`;
}
