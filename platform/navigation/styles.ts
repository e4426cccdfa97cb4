import type { CSSProperties } from 'react';

/** Takes all the room of its parent and lays its own content out as the screens expect it: from the top down. */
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
