import { Children, type ReactNode } from 'react';

/**
 * In characters. Browsers lay out the whole text, including the invisible part, which takes minutes for an extremely
 * long one.
 */
export const LONGEST_TEXT = 4000;
/** No screen has longer lines, in characters. */
const LONGEST_LINE = 300;

/** The largest number of visible characters in a text with this many lines, or without a limit. */
export const mostSeen = (lines = 0): number => (lines > 0 ? Math.min(LONGEST_TEXT, lines * LONGEST_LINE) : LONGEST_TEXT);

/** Cuts off the part of a text that can't be visible. */
export function cutUnseen(text: string, lines?: number): string {
  const most = mostSeen(lines);
  return text.length > most ? `${text.slice(0, most).replace(/[\ud800-\udbff]$/, '')}…` : text;
}

/** With the usual layout, Chromium takes seconds for texts with accents that are longer than this. */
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
