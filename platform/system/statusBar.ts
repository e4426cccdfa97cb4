export type StatusBarStyle = 'dark-content' | 'light-content';

let color = '';
let isHidden = false;
let isTranslucent = false;

/** Browsers colour their bars after the page's theme colour. Where the page reaches under them, it paints a strip itself. */
function apply(): void {
  if (!color) return;
  let theme = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
  if (!theme) {
    theme = document.createElement('meta');
    theme.name = 'theme-color';
    document.head.append(theme);
  }
  theme.content = isHidden ? 'black' : color;
  document.documentElement.style.setProperty('--status-bar', isHidden || isTranslucent ? 'transparent' : color);
}

export const statusBar = {
  /** A bar of the browser can't go away: it turns black, as what is shown without it mostly is. */
  setHidden(hidden: boolean, _animation?: 'fade' | 'none'): void {
    isHidden = hidden;
    apply();
  },
  /** Browsers choose light or dark signs after the colour behind them. */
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
