import { iconFonts } from 'platform/icons';

const KEY = 'first-sight';
/** Drawn into a picture's own element, it is as sharp as a small screen needs it. */
const PICTURE_QUALITY = 0.8;

/** What the page's own script shows at the next start, before the scripts of the app have come: see `app/index.html`. */
interface FirstSight {
  /** The scripts that drew it: others may draw it otherwise. */
  scripts: string;
  width: number;
  height: number;
  content: string;
  /** Families and addresses. */
  fonts: [string, string][];
}

/** A picture that only this run of the scripts can find, as one that belongs to the page itself. */
function keepPicture(shown: HTMLImageElement, copy: HTMLImageElement): void {
  copy.removeAttribute('src');
  const canvas = document.createElement('canvas');
  const { naturalWidth, naturalHeight, clientWidth, clientHeight } = shown;
  const scale = Math.min(1, Math.max(clientWidth / naturalWidth, clientHeight / naturalHeight) * devicePixelRatio);
  if (!shown.complete || !(naturalWidth * scale >= 1)) return;
  canvas.width = naturalWidth * scale;
  canvas.height = naturalHeight * scale;
  canvas.getContext('2d')!.drawImage(shown, 0, 0, canvas.width, canvas.height);
  copy.src = canvas.toDataURL('image/webp', PICTURE_QUALITY);
}

/** The rules that something in `copy` answers to. */
function stylesOf(copy: HTMLElement): string {
  const isUsed = (rule: CSSRule) =>
    !(rule instanceof CSSStyleRule) || copy.matches(rule.selectorText) || copy.querySelector(rule.selectorText);
  return Array.from(document.styleSheets)
    .flatMap(({ cssRules }) => Array.from(cssRules).filter(isUsed))
    .map(({ cssText }) => cssText)
    .join('\n');
}

/**
 * Keeps the screen as it stands for the next start. Of the paged list on it only the page with this key is kept, as after a
 * start; a screen that doesn't have it at hand isn't kept. Nor is what a start doesn't know yet, marked `data-passing`.
 */
export function keepFirstSight(pageKey: string): void {
  const root = document.getElementById('root')!;
  const copy = root.cloneNode(true) as HTMLElement;
  const page = copy.querySelector(`[data-page="${CSS.escape(pageKey)}"]`);
  if (!page) return;
  const pictures = Array.from(copy.querySelectorAll('img'));
  page.removeAttribute('inert');
  page.parentElement!.replaceChildren(page);
  for (const element of copy.querySelectorAll<HTMLElement>('[inert], [data-passing], video, audio, iframe')) {
    // guests see much that they can't touch
    if (!element.inert || element.style.visibility === 'hidden') element.remove();
  }
  root.querySelectorAll('img').forEach((shown, place) => {
    if (shown.src.startsWith('blob:') && copy.contains(pictures[place]!)) keepPicture(shown, pictures[place]!);
  });
  // it stands within the element of the logo, which centres its content
  copy.style.width = '100%';
  const content = `<style>${stylesOf(copy)}</style>${copy.outerHTML}`;
  const sight: FirstSight = {
    scripts: Array.from(document.scripts, ({ src }) => src).join(),
    width: innerWidth,
    height: innerHeight,
    content,
    fonts: Array.from(iconFonts).filter(([family]) => content.includes(family)),
  };
  try {
    localStorage.setItem(KEY, JSON.stringify(sight));
  } catch {
    // a full or blocked storage: the next start shows the logo
  }
}

export function forgetFirstSight(): void {
  try {
    localStorage.removeItem(KEY);
  } catch {
    // nothing was kept in a blocked one
  }
}
