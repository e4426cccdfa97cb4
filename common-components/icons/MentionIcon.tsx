/*
 * Draws the mention mark in its own colour unless the caller gives another.
 */
import { MENTION_COLOR } from 'common-components/theme/colors';
import { IconMark, type MarkProps } from './IconMark';

export function MentionIcon({ iconColor = MENTION_COLOR, ...mark }: MarkProps) {
  return <IconMark name="mention" iconColor={iconColor} {...mark} />;
}
