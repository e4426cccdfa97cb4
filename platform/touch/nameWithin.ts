import type { View } from 'react-native';

/** What screen readers call the button in a view; nothing without one. Icons are letters of their own fonts. */
export function nameWithin(view: View | null): string {
  const button = (view as unknown as Element | null)?.querySelector('[data-touchable]');
  return button?.getAttribute('aria-label') ?? button?.textContent.replace(/\p{Co}/gu, '').trim() ?? '';
}
