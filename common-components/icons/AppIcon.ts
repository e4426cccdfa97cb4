import { iconSet } from 'platform/icons';
import font from './fonts/app.woff2?no-inline';
import glyphs from './fonts/app.json';

/** The app's own icons. */
export const AppIcon = iconSet(glyphs, font);
