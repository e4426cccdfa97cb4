import { Children, type ReactNode } from 'react';

/**
 * In characters. Browsers lay out the whole text, including the invisible part, which takes minutes for an extremely
 * long one.
 */
const LONGEST_TEXT = 4000;
/** No screen has longer lines, in characters. */
const LONGEST_LINE = 300;

/** The largest number of visible characters in a text with this many lines, or without a limit. */
export const mostSeen = (lines = 0): number => (lines > 0 ? Math.min(LONGEST_TEXT, lines * LONGEST_LINE) : LONGEST_TEXT);

/** No language needs more marks on one letter. Dozens of them would cover the lines above and below. */
const PILED_MARKS_REGEX = /(\p{M}{5})\p{M}+/gu;

/** These reverse the letters after them. No language needs them, and an address or phone number could pass for another. */
const REVERSING_REGEX = /[\u202d\u202e]/g;

/** Cuts off the part of a text that can't be visible, and characters that would cover or reverse other texts. */
export function cutInvisible(text: string, lines?: number): string {
  const most = mostSeen(lines);
  const seen = text.length > most ? `${text.slice(0, most).replace(/[\ud800-\udbff]$/, '')}…` : text;
  return seen.replace(PILED_MARKS_REGEX, '$1').replace(REVERSING_REGEX, '');
}

/** With the usual layout, Chromium takes seconds for texts with accents that are longer than this. */
const LONG_TEXT = 1000;

export function isLong(children: ReactNode): boolean {
  if (typeof children === 'string') return children.length > LONG_TEXT;
  return (
    Array.isArray(children) &&
    children.reduce((sum, child) => sum + (typeof child === 'string' ? child.length : 0), 0) > LONG_TEXT
  );
}

export function cutChildren(children: ReactNode, lines?: number): ReactNode {
  if (typeof children === 'string') return cutInvisible(children, lines);
  if (!Array.isArray(children)) return children;
  const isCut = children.some((child) => typeof child === 'string' && cutInvisible(child, lines) !== child);
  return isCut ? Children.map(children, (child: ReactNode) => cutChildren(child, lines)) : children;
}
