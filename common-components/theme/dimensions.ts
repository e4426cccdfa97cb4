/*
 * Computes the sizes that the theme's styles share. The constants are evaluated once, when the
 * module loads, from the platform, the notch and the screen width, so a later change of the
 * device's values doesn't reach them. The taller values build on the smaller ones above them,
 * which makes the order of the declarations matter.
 */
import { device } from 'platform/device';
import { DeviceInfo } from 'zelto-app-base/model/device';

const { hasNotch, isIos, screenWidth } = DeviceInfo;

/** Space that a page has to leave free on an iPhone. On other phones, screens don't extend below the system bars. */
export const STATUS_BAR_HEIGHT = isIos ? device.statusBarHeight : 0;
export const BOTTOM_SAFE_SPACE_HEIGHT = isIos ? device.homeBarHeight : 0;
/**
 * Depends on the notch alone, not on the system: an Android phone with a notch gets 76 too,
 * although its BOTTOM_SAFE_SPACE_HEIGHT is 0.
 */
export const BOTTOM_BAR_HEIGHT = hasNotch ? 76 : 56;
export const IOS_BUG_OFFSET = isIos ? 10 : 0;
export const NAVIGATION_BAR_HEIGHT = isIos ? 44 : 56;
/**
 * With a status bar of 47 this is 127, on Android it stays 80.
 */
export const NOTIFICATION_HEIGHT = 80 + STATUS_BAR_HEIGHT;
export const TOP_TAB_BAR_HEIGHT = isIos ? 36 : 52;
/**
 * With a home bar of 34 this is 90. The 56 is fixed and doesn't follow BOTTOM_BAR_HEIGHT.
 */
export const BOTTOM_GAP = 56 + BOTTOM_SAFE_SPACE_HEIGHT;
/**
 * A tenth of the width for one side, so 40 on a screen 400 wide.
 */
export const TABLET_GAP_H = 0.1 * screenWidth;

export const POST_CARD_HEIGHT = 136;
export const NAV_BAR_BUTTON_SIZE = 25;
export const NAV_BAR_BUTTON_SIZE_SMALL = 20;
export const NAV_BAR_LOGO_SIZE = 28;

export const PADDING_H = 8;
export const MARGIN_H = 8;
export const MARGIN_H_MEDIUM = 16;
export const MARGIN_H_LARGE = 24;
export const PADDING_V = 8;
export const MARGIN_V = 8;

/** Size of round buttons that float over the lower right corner of lists, and the space that the lists leave for them. */
export const FLOATING_BUTTON_SIZE = 1.8 * NAV_BAR_BUTTON_SIZE;
export const FLOATING_BUTTON_GAP = 2 * MARGIN_V;
/**
 * 16 + 45 + 8 = 69, where 45 is 1.8 times the button size of 25.
 */
export const FLOATING_BUTTON_SPACE = FLOATING_BUTTON_GAP + FLOATING_BUTTON_SIZE + MARGIN_V;

export const BORDER_RADIUS_TINY = 2;
export const BORDER_RADIUS_SMALL = 4;
export const BORDER_RADIUS_MEDIUM = 8;
export const BORDER_RADIUS_LARGE = 12;
export const BORDER_RADIUS_HUGE = 24;

export const GOLDEN_RATIO = 2;
export const BUTTON_HEIGHT = 32;
export const BUTTON_WIDTH = 64;

export const AVATAR_SIZE_TINY = 16;
export const AVATAR_SIZE_SMALL = 24;
export const AVATAR_SIZE_MEDIUM = 42;
export const AVATAR_SIZE_CONVERSATION = 60;
export const AVATAR_SIZE_LARGE = 72;

export const SMALL_FEED_HEADLINE_FONT_SIZE = 15;
export const FEED_HEADLINE_FONT_SIZE = 20;
export const FEED_DESCRIPTION_FONT_SIZE = 16;
export const FEED_TITLE_FONT_SIZE = 18;
export const CONTENT_FONT_SIZE = 14;
export const COMMENT_INPUT_FONT_SIZE = 16;
export const TIME_FONT_SIZE = 10;
export const COMMENT_COUNTER_FONT_SIZE = 12;
export const NAME_FONT_SIZE = 13;
export const BUTTON_FONT_SIZE = 14;
export const BUTTON_ICON_SIZE = 16;

export const REACTION_BUTTON_ICON_SIZE_SMALL = 32;
export const REACTION_BUTTON_ICON_SIZE_MEDIUM = 36;
export const KEYBOARD_BUTTON_SIZE = 32;
export const LIKE_ACTION_FONT_SIZE = 12;

/**
 * Ratios are width divided by height: this is 9 / 16, the inverse of RATIO_WIDE.
 */
export const RATIO_VERTICAL = 0.5625;
export const RATIO_WIDE = 16 / 9;
export const RATIO_TV = 4 / 3;
export const RATIO_SQUARE = 1;
export const RATIO_CINEMA = 7 / 3;

export const DRAWER_ITEM_FONT_SZIE = 14;
export const DRAWER_SECTION_FONT_SIZE = 18;
export const MESSAGE_LIST_BOTTOM_GAP = 80;
export const REACTION_STATISTIC_SIZE_SMALL = 14;
export const ATTACHMENT_ICON_SIZE = 24;
export const MEDIUM_ICON_SIZE = 24;

export const HIT_SLOP = { top: 8, bottom: 8, left: 8, right: 8 };
/**
 * Leaves the height as it is, so that the touch areas of items stacked directly above each other
 * don't overlap.
 */
export const HIT_SLOP_H = { top: 0, bottom: 0, left: 8, right: 8 };
/** For a single line of text, which is too low to be hit easily. */
export const HIT_SLOP_TEXT = { top: 12, bottom: 12, left: 8, right: 8 };
export const HIT_SLOP_HALF = { top: 4, bottom: 4, left: 4, right: 4 };

export const REACTION_ICON_SIZE = 24;
export const REACTION_LOTTIE_SIZE = 40;

/** In characters. */
export const NAME_TRUNCATED_SIZE = 40;
export const FEED_IMAGE_RATIO = 1;
export const RECENT_PHOTO_SIZE = 60;

export const CHAT_BUBBLE_CORNER_SMALL = 12;
export const CHAT_BUBBLE_CORNER_LARGE = 12;
