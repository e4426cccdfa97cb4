import type { View } from 'react-native';

/**
 * The label of the button in a view for screen readers, or "" without a button. Icons are letters of special fonts and
 * are removed.
 */
export function nameWithin(view: View | null): string {
  const button = (view as unknown as Element | null)?.querySelector('[data-touchable]');
  return button?.getAttribute('aria-label') ?? button?.textContent.replace(/\p{Co}/gu, '').trim() ?? '';
}
