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

export const HAIRLINE = '0 0 0 0.5px rgba(0, 0, 0, 0.14)';
