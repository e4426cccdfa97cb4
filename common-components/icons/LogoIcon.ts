import { iconSet } from 'platform/icons';
import font from './fonts/logo.woff2?no-inline';
import glyphs from './fonts/logo.json';

/** The icons of the splash screen. */
export const LogoIcon = iconSet(glyphs, font);
