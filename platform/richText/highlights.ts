import type { Mark } from './content';

/** One per colour, shared by all fields. A CSS rule of the page refers to it. */
const highlights = new Map<string, Highlight>();

export function getHighlight({ property, color }: Mark): Highlight {
  const key = `${property} ${color}`;
  let highlight = highlights.get(key);
  if (!highlight) {
    const name = `rich-text-${highlights.size}`;
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(`::highlight(${name}) {}`);
    (sheet.cssRules[0] as CSSStyleRule).style.setProperty(property, color);
    document.adoptedStyleSheets.push(sheet);
    highlight = new Highlight();
    highlights.set(key, highlight);
    CSS.highlights.set(name, highlight);
  }
  return highlight;
}
