import { Children, type ReactNode } from 'react';

/**
 * In characters: more than anybody reads at a time. Browsers lay out all of a text, seen or not, and take minutes for one
 * that somebody has made long enough.
 */
export const LONGEST_TEXT = 4000;
/** No screen has longer lines. */
const LONGEST_LINE = 300;

/** How much can be seen of a text that ends after so many lines, or of one that doesn't. */
export const mostSeen = (lines = 0): number => (lines > 0 ? Math.min(LONGEST_TEXT, lines * LONGEST_LINE) : LONGEST_TEXT);

/** The text as far as it can be seen. */
export function cutUnseen(text: string, lines?: number): string {
  const most = mostSeen(lines);
  return text.length > most ? `${text.slice(0, most).replace(/[\ud800-\udbff]$/, '')}…` : text;
}

/** Texts with accents that are longer than this take Chromium seconds to lay out as others are. */
const LONG_TEXT = 1000;

export function isLong(children: ReactNode): boolean {
  if (typeof children === 'string') return children.length > LONG_TEXT;
  return Array.isArray(children) && children.reduce((sum, child) => sum + (typeof child === 'string' ? child.length : 0), 0) > LONG_TEXT;
}

export function cutChildren(children: ReactNode, lines?: number): ReactNode {
  if (typeof children === 'string') return cutUnseen(children, lines);
  if (!Array.isArray(children)) return children;
  const most = mostSeen(lines);
  const isCut = children.some((child) => typeof child === 'string' && child.length > most);
  return isCut ? Children.map(children, (child: ReactNode) => cutChildren(child, lines)) : children;
}
