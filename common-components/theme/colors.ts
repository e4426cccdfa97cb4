/*
 * Holds the colours of the app as constants, plus functions that choose one for a temperature or a
 * background. The brand colours come from the build configuration and the others are fixed here.
 * Several constants share a value but serve different uses, so each can be changed without
 * touching the other.
 */
import { build } from 'platform/device';

/**
 * The exclamation marks only satisfy the type checker. A colour missing from the build would be
 * undefined at run time, so a build has to define all seven.
 */
export const PRIMARY = build.APP_PRIMARY_COLOR!;
export const PRIMARY_LIGHT = build.APP_PRIMARY_LIGHT_COLOR!;
export const PRIMARY_DARK = build.APP_PRIMARY_DARK_COLOR!;
export const PRIMARY_SUPER_DARK = build.APP_PRIMARY_SUPER_DARK_COLOR!;
export const ACCENT = build.APP_ACCENT_COLOR!;
export const ACCENT_LIGHT = build.APP_ACCENT_LIGHT_COLOR!;
export const ACCENT_DARK = build.APP_ACCENT_DARK_COLOR!;

export const APP_BACKGROUND = '#f2f2f2';
export const INPUT_BACKGROUND = '#EFEFEF';
export const NAVIGATION_BAR_TINT_COLOR = 'white';
export const NAVIGATION_BAR_COLOR = '#FAFAFA';
export const NAVIGATION_BAR_BUTTON_COLOR = '#1f1f1f';
export const BORDER = '#d5d5d5';

/**
 * These are translucent rather than grey, so the text takes on some of the background behind it.
 * The white set further down uses the same three opacities.
 */
export const TEXT_BLACK_PRIMARY = 'rgba(1,1,1,0.87)';
export const TEXT_BLACK_SECONDARY = 'rgba(1,1,1,0.54)';
export const TEXT_BLACK_HINT_DISABLE = 'rgba(1,1,1,0.3)';

/** Colour of small texts on the page's own background. Over a picture, `OVER_PICTURE` makes all of them white. */
export const noteColor = (color = TEXT_BLACK_SECONDARY) => `var(--note-color, ${color})`;

export const TEXT_WHITE_PRIMARY = 'rgba(255,255,255,0.87)';
export const TEXT_WHITE_SECONDARY = 'rgba(255,255,255,0.54)';
export const TEXT_WHITE_HINT_DISABLE = 'rgba(255,255,255,0.3)';

/**
 * The number in the name is the opacity in percent: `WHITE_30` is 0.3 and `BLACK_5` is 0.05. A
 * changed value needs a new name.
 */
export const WHITE_30 = 'rgba(255,255,255,0.3)';
export const WHITE_50 = 'rgba(255,255,255,0.5)';
export const WHITE_60 = 'rgba(255,255,255,0.6)';
export const WHITE_70 = 'rgba(255,255,255,0.7)';
export const WHITE_80 = 'rgba(255,255,255,0.8)';
export const WHITE_90 = 'rgba(255,255,255,0.9)';
export const BLACK_5 = 'rgba(0,0,0,0.05)';
export const BLACK_10 = 'rgba(0,0,0,0.1)';
export const BLACK_15 = 'rgba(0,0,0,0.15)';
export const BLACK_30 = 'rgba(0,0,0,0.3)';
export const BLACK_50 = 'rgba(0,0,0,0.5)';
export const BLACK_60 = 'rgba(0,0,0,0.6)';
export const BLACK_70 = 'rgba(0,0,0,0.7)';
export const BLACK_80 = 'rgba(0,0,0,0.8)';
export const BLACK_90 = 'rgba(0,0,0,0.9)';
export const BLACK_92 = 'rgba(0,0,0,0.92)';
export const BLACK_95 = 'rgba(0,0,0,0.95)';

export const BLUE_ICE = '#42afdc';
export const BUTTON_GRAY = '#f7f5f9';

/**
 * The number is the lowest temperature that gets the colour, as compared in `getTemperatureColor`.
 * Change both together.
 */
export const TEMPERATURE_90 = '#ff3333';
export const TEMPERATURE_80 = '#ff9966';
export const TEMPERATURE_65 = '#ffcc66';
export const TEMPERATURE_50 = '#99cc33';
export const TEMPERATURE_NORMAL = '#c1c1d1';

export const COLD_COLOR = '#e3de4e';
export const HOT_COLOR = '#f40354';
export const NEUTRAL_COLOR = '#c1c1d1';
export const LIKE_COLOR = '#79a9c7';
export const LOVE_COLOR = '#ff968e';
/**
 * Has the same value as `WOW_COLOR`, so these two can't be told apart by colour alone.
 */
export const HAHA_COLOR = '#ffc459';
export const SORROW_COLOR = '#6fb5ff';
export const MAD_COLOR = '#ff7452';
export const WOW_COLOR = '#ffc459';
export const ANGRY_COLOR = '#ff032b';

export const CAMERA_ICON_COLOR = '#25a9e0';
export const PHOTO_ICON_COLOR = '#EF5350';
export const STICKER_ICON_COLOR = '#ff4591';
export const GIF_ICON_COLOR = '#99cc33';

export const HIGH_LIGHT_BACKGROUND_COLOR = '#E8F5E9';
export const BADGE_COLOR = '#e0153f';

export const OUT_MESSAGE_BUBBLE_COLOR = '#e0faee';
export const IN_MESSAGE_BUBBLE_COLOR = 'white';
export const NESTED_MESSAGE_BUBBLE_COLOR = '#757575';
export const REPLY_MESSAGE_BUBBLE_COLOR = '#E0E0E0';
export const REPLY_MESSAGE_BUBBLE_COLOR2 = '#c8e1d5';

export const SHARE_COLOR = '#607D8B';
export const MENTION_COLOR = '#FFB300';
export const MALE_COLOR = '#1E88E5';
export const FEMALE_COLOR = '#F06292';
export const FOLLOW_COLOR = '#009688';
export const HASH_TAG_BACKGROUND_COLOR = '#B2DFDB';
export const OVER_LIMIT_COLOR = '#F8BBD0';

export const LOCATION_COLOR = '#2196F3';
export const TERM_COLOR = '#29B6F6';
export const HELP_ICON_COLOR = '#FFEB3B';
export const PRIVACY_ICON_COLOR = '#4CAF50';
export const CONTACT_ICON_COLOR = '#2196F3';
export const LOCAL_ICON_COLOR = '#E53935';
export const SETTING_ICON_COLOR = '#B0BEC5';
export const FOLLOWER_ICON_COLOR = '#FFD600';

export const HEART_COLOR = '#ff00ff';
export const ADMIN_COLOR = '#ff3333';
export const MOD_COLOR = '#ffcc66';
export const CHAT_CAM_INACTIVE_COLOR = '#757575';
export const LIVECAM_COLOR = '#f40354';
export const DELETED_MESSAGE_BACKGROUND_COLOR = '#F8BBD0';

/**
 * The limits are tested from the highest down, and the first one reached decides, so their order
 * matters. A heat of 79 fails 90 and 80 but reaches 65, and gets `TEMPERATURE_65`. Exactly 80
 * already counts as the next step. Without a heat, 0 is used, which gives the normal colour, as
 * does anything below 50.
 */
export function getTemperatureColor(heat = 0): string {
  if (heat >= 90) return TEMPERATURE_90;
  if (heat >= 80) return TEMPERATURE_80;
  if (heat >= 65) return TEMPERATURE_65;
  if (heat >= 50) return TEMPERATURE_50;
  return TEMPERATURE_NORMAL;
}

/**
 * The backgrounds that need white on top. Typed as plain strings so that `includes` accepts any
 * background.
 */
const STRONG_COLORS: readonly string[] = [PRIMARY, PRIMARY_DARK, ACCENT, ACCENT_DARK];

/** The colour of text and icons on the given background. */
export function getTintColor(background: string): string {
  // Compares the text, not the colour: the same shade in other letter case or in rgb notation
  // isn't found and gets `PRIMARY_DARK`. Callers should therefore pass the constants from here.
  return STRONG_COLORS.includes(background) ? 'white' : PRIMARY_DARK;
}
