/*
 * Joins the app's glyph map and font into one icon set, and picks the logo icons by names that the
 * build may override.
 */
import { build } from 'platform/device';
import { type IconName, iconSet } from 'platform/icons';
import font from './fonts/app.woff2?no-inline';
import glyphs from './fonts/app.json';

/** The app's own icons. */
export const AppIcon = iconSet(glyphs, font);

/**
 * The cast is unchecked: a name from the build has to exist in app.json.
 */
const logoName = (name: string) => name as IconName<typeof AppIcon>;

export const APP_LOGO_ICON_NAME = logoName(build.APP_LOGO_ICON_NAME ?? 'zelto-logo');
export const APP_LOGO_OUTLINE_ICON_NAME = logoName(build.APP_LOGO_OUTLINE_ICON_NAME ?? 'zelto-logo-outline');
export const APP_LOGO_TEXT_ICON_NAME = logoName(build.APP_LOGO_TEXT_ICON_NAME ?? 'zelto-text');
