/*
 * Draws the talk mark. outline only selects the glyph and isn't passed on.
 */
import { ACCENT_DARK } from 'common-components/theme/colors';
import { IconMark, type MarkProps } from './IconMark';

export function TalkIcon({ outline, iconColor = ACCENT_DARK, ...mark }: MarkProps & { outline?: boolean }) {
  return <IconMark name={outline ? 'talk-outline' : 'talk'} iconColor={iconColor} {...mark} />;
}
