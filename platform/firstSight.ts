import { iconFonts } from 'platform/icons';

const KEY = 'first-sight';
/** Sharp enough for the small size at which pictures are drawn. */
const PICTURE_QUALITY = 0.8;

/** The saved screen that the page shows at the next start until the app's scripts have loaded; see `app/index.html`. */
interface FirstSight {
  /** URLs of the scripts that drew the screen, since other versions may draw it differently. */
  scripts: string;
  width: number;
  height: number;
  content: string;
  /** Font families and their URLs. */
  fonts: [string, string][];
}

/** Object URLs are valid only until the page ends, and drawings take long to parse. */
const NOT_KEPT = /^(?:blob:|data:image\/svg)/;

/** Stores the picture as part of the page, no larger than it is shown. */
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

/** The CSS rules that apply to anything in `copy`. */
function stylesOf(copy: HTMLElement): string {
  const isUsed = (rule: CSSRule) =>
    !(rule instanceof CSSStyleRule) || copy.matches(rule.selectorText) || copy.querySelector(rule.selectorText);
  return Array.from(document.styleSheets)
    .flatMap(({ cssRules }) => Array.from(cssRules).filter(isUsed))
    .map(({ cssText }) => cssText)
    .join('\n');
}

/**
 * Saves the current screen for the next start. Of its paged list, only the page with the given key is kept, since a
 * start shows that one. If the page isn't loaded, nothing is saved. Elements marked `data-passing` are left out, since
 * they aren't known at a start.
 */
export function keepFirstSight(pageKey: string): void {
  const root = document.getElementById('root')!;
  const copy = root.cloneNode(true) as HTMLElement;
  const page = copy.querySelector(`[data-page="${CSS.escape(pageKey)}"]`);
  if (!page) return;
  const pictures = Array.from(copy.querySelectorAll('img'));
  page.removeAttribute('inert');
  page.parentElement!.replaceChildren(page);
  copy.querySelectorAll('[data-covered], [data-passing], video, audio, iframe').forEach((element) => element.remove());
  root.querySelectorAll('img').forEach((shown, place) => {
    if (NOT_KEPT.test(shown.src) && copy.contains(pictures[place]!)) keepPicture(shown, pictures[place]!);
  });
  // it is placed inside the element of the logo, which centres its content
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
    // storage is full or blocked, so the next start shows the logo
  }
}

export function forgetFirstSight(): void {
  try {
    localStorage.removeItem(KEY);
  } catch {
    // storage is blocked, so nothing was saved
  }
}
