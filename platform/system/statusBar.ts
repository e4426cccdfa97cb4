export type StatusBarStyle = 'dark-content' | 'light-content';

let color = '';
let isHidden = false;
let isTranslucent = false;

/**
 * Browsers use the page's theme colour for their bars. If the page extends below them, it draws a coloured strip
 * itself.
 */
function apply(): void {
  if (!color) return;
  let theme = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
  if (!theme) {
    theme = document.createElement('meta');
    theme.name = 'theme-color';
    document.head.append(theme);
  }
  const themeColor = isHidden ? 'black' : color;
  const strip = isHidden || isTranslucent ? 'transparent' : color;
  const { style } = document.documentElement;
  // each screen sets its colours when it appears, and browsers treat even the same colour as a change of the whole page
  if (theme.content !== themeColor) theme.content = themeColor;
  if (style.getPropertyValue('--status-bar') !== strip) style.setProperty('--status-bar', strip);
}

export const statusBar = {
  /** A page can't hide the browser's bar, so it becomes black, like most content that is shown without it. */
  setHidden(hidden: boolean, _animation?: 'fade' | 'none'): void {
    isHidden = hidden;
    apply();
  },
  /** Browsers choose light or dark icons by the background colour. */
  setStyle(_style: StatusBarStyle, _animated?: boolean): void {},
  setBackgroundColor(backgroundColor: string): void {
    color = backgroundColor;
    apply();
  },
  setTranslucent(translucent: boolean): void {
    isTranslucent = translucent;
    apply();
  },
};
