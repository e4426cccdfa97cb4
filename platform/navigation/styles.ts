import type { CSSProperties } from 'react';

/** Fills its parent, and lays out its own content from top to bottom, as screens expect. */
export const FILL = {
  position: 'absolute',
  top: 0,
  right: 0,
  bottom: 0,
  left: 0,
  display: 'flex',
  flexDirection: 'column',
} satisfies CSSProperties;

/**
 * Hides a covered screen, which keeps its layout and scroll position. Unlike `visibility`, which older iPhones still need,
 * this doesn't recalculate the style of each element on the screen.
 */
export const COVERED: CSSProperties = globalThis.CSS?.supports('content-visibility', 'hidden')
  ? { contentVisibility: 'hidden' }
  : { visibility: 'hidden' };

/** Shows a covered screen during an animation. */
export const UNCOVERED = { visibility: 'visible', contentVisibility: 'visible' };

export const HAIRLINE = '0 0 0 0.5px rgba(0, 0, 0, 0.14)';
