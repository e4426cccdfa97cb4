/*
 * Draws the tags mark, outlined by default. Unlike the other marks, it is touchable unless
 * disabled.
 */
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { IconMark, type MarkProps } from './IconMark';

interface TopicIconProps extends Omit<MarkProps, 'touchable' | 'iconSize' | 'iconColor'> {
  isOutline?: boolean;
  tintColor?: string;
  size?: number;
}

export function TopicIcon({ isOutline = true, tintColor = TEXT_BLACK_PRIMARY, size, disabled, ...mark }: TopicIconProps) {
  const name = isOutline ? 'tags-outline' : 'tags';
  // Without a size, undefined is passed on and IconMark uses its default of 20.
  return <IconMark name={name} touchable={!disabled} iconSize={size} iconColor={tintColor} {...mark} />;
}
