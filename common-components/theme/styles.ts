/*
 * Builds the text, shadow, layout and bar styles that components share, from the colours, the
 * dimensions and the device. Small helpers produce plain objects, which are spread into larger
 * styles and then passed to StyleSheet.create. In these spreads the later property wins, so their
 * order is part of the result. Everything except the two functions at the end is computed while
 * the module loads, so the device has to be known before the first import.
 */
import { StyleSheet, type TextInputProps, type TextStyle, type ViewStyle } from 'react-native';
import { cssLength } from 'platform/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { BLACK_10, BLACK_15, PRIMARY, PRIMARY_DARK, TEXT_BLACK_HINT_DISABLE, TEXT_WHITE_HINT_DISABLE } from './colors';
import {
  BORDER_RADIUS_MEDIUM,
  BOTTOM_BAR_HEIGHT,
  MARGIN_H,
  NAVIGATION_BAR_HEIGHT,
  PADDING_H,
  PADDING_V,
  STATUS_BAR_HEIGHT,
  TABLET_GAP_H,
} from './dimensions';

const { hasNotch, isAndroid, isIos, isTablet } = DeviceInfo;

/**
 * Each list is tried from left to right, so a browser without the named family falls back to
 * System, and the numeric weight then has to make the difference.
 */
const SYSTEM = 'System';
const THIN = 'sans-serif-thin, System';
const LIGHT = 'sans-serif-light, System';
const MEDIUM = 'sans-serif-medium, System';

/** Android phones have a font family for each weight. Other browsers that claim to be Android use the number. */
function fontWeight(weight: NonNullable<TextStyle['fontWeight']>, androidFamily: string): TextStyle {
  // On an iPhone the style has no fontFamily at all, so merging it leaves the family of the other
  // style in place. On other devices it replaces that family.
  const style: TextStyle = isIos ? { fontWeight: weight } : { fontFamily: androidFamily, fontWeight: weight };
  // The result is spread into the italic and text styles below, so it has to remain an object with
  // readable properties.
  return StyleSheet.create({ style }).style;
}

/**
 * Spread after a weight, it adds the slant and keeps the family and the number of that weight.
 */
const ITALIC: TextStyle = { fontStyle: 'italic' };

/**
 * 100 and 200 name the same family, so on Android only the number tells them apart.
 */
export const FONT_WEIGHT_100_STYLE = fontWeight('100', THIN);
export const FONT_WEIGHT_100_ITALIC_STYLE: TextStyle = { ...FONT_WEIGHT_100_STYLE, ...ITALIC };
export const FONT_WEIGHT_200_STYLE = fontWeight('200', THIN);
export const FONT_WEIGHT_300_STYLE = fontWeight('300', LIGHT);
export const FONT_WEIGHT_300_ITALIC_STYLE: TextStyle = { ...FONT_WEIGHT_300_STYLE, ...ITALIC };
export const FONT_WEIGHT_400_STYLE = fontWeight('400', SYSTEM);
export const FONT_WEIGHT_400_ITALIC_STYLE: TextStyle = { ...FONT_WEIGHT_400_STYLE, ...ITALIC };
export const FONT_WEIGHT_500_STYLE = fontWeight('500', MEDIUM);
export const FONT_WEIGHT_600_STYLE = fontWeight('600', MEDIUM);
export const FONT_WEIGHT_700_STYLE = fontWeight('700', SYSTEM);
export const FONT_WEIGHT_800_STYLE = fontWeight('800', MEDIUM);
export const FONT_WEIGHT_900_STYLE = fontWeight('900', MEDIUM);
export const FONT_WEIGHT_BOLD_STYLE = fontWeight('bold', SYSTEM);
export const FONT_WEIGHT_BOLD_ITALIC_STYLE: TextStyle = { ...FONT_WEIGHT_BOLD_STYLE, ...ITALIC };

/**
 * The weight comes last and brings the family along, if there is one. text(12, 0.4,
 * FONT_WEIGHT_300_STYLE) gives size 12, spacing 0.4 and weight 300 on an iPhone, and also the
 * light family on Android.
 */
function text(fontSize: number, letterSpacing: number, weight: TextStyle): TextStyle {
  return { fontSize, letterSpacing, ...weight };
}

/**
 * Derives the whole shadow from one number. A depth of 5 moves it 5 to the right and 5 down and
 * blurs it with a radius of 10. The opacity stays at 1, so the strength comes from the colour
 * alone. CARD_SHADOW_CONTAINER spreads the result and then replaces the offset, radius and
 * elevation on tablets.
 */
function shadow(depth: number): ViewStyle {
  return {
    shadowColor: BLACK_15,
    shadowOffset: { height: depth, width: depth },
    shadowOpacity: 1,
    shadowRadius: 2 * depth,
    elevation: depth,
  };
}

/**
 * "as const" keeps the literal types. As plain strings, the values wouldn't fit the style types
 * where these objects are spread.
 */
const CENTER_ALL = { alignItems: 'center', justifyContent: 'center' } as const;
/**
 * Stretches an element over its parent by fixing all four edges. Styles that spread it can move
 * single edges afterwards, as the title of the top bar does.
 */
const FILL = { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 } as const;

/** Plain objects that can be merged with other styles. */
export const FLATTEN_STYLES = {
  h1Text: text(96, -1.5, FONT_WEIGHT_200_STYLE),
  h2Text: text(60, -0.5, FONT_WEIGHT_200_STYLE),
  h3Text: text(48, 0, FONT_WEIGHT_300_STYLE),
  h4Text: text(34, 0.25, FONT_WEIGHT_300_STYLE),
  h5Text: text(24, 0, FONT_WEIGHT_300_STYLE),
  h6Text: text(20, 0.15, FONT_WEIGHT_400_STYLE),
  subtitle1Text: text(16, 0.15, FONT_WEIGHT_300_STYLE),
  subtitle2Text: text(14, 0.1, FONT_WEIGHT_400_STYLE),
  body1Text: text(16, 0.5, FONT_WEIGHT_300_STYLE),
  body2Text: text(14, 0.25, FONT_WEIGHT_300_STYLE),
  buttonText: text(14, 0.75, FONT_WEIGHT_400_STYLE),
  captionText: text(12, 0.4, FONT_WEIGHT_300_STYLE),
  overlineText: text(10, 1.5, FONT_WEIGHT_300_STYLE),
  italic1Text: text(16, 0.5, FONT_WEIGHT_300_ITALIC_STYLE),
  italic2Text: text(14, 0.25, FONT_WEIGHT_300_ITALIC_STYLE),
  shadow3: shadow(3),
  shadow5: shadow(5),
  shadow10: shadow(10),
  fullFlex: { flex: 1 },
  fullFlexWhiteBackground: { flex: 1, backgroundColor: 'white' },
  fullFlexCenterAll: { flex: 1, ...CENTER_ALL },
  fullFlexStretchItemCenterContent: { flex: 1, alignItems: 'stretch', justifyContent: 'center' },
  fillFull: FILL,
  fillFullCenterAll: { ...FILL, ...CENTER_ALL },
  centerAllContainer: CENTER_ALL,
  rowContainer: { flexDirection: 'row' },
  rowCenterAllContainer: { flexDirection: 'row', ...CENTER_ALL },
} as const satisfies Record<string, TextStyle>;
// lets the browser use CSS classes if they aren't merged
StyleSheet.create(FLATTEN_STYLES);

/**
 * Offers the entries of FLATTEN_STYLES as separate constants. A new entry has to be named here too
 * before it can be imported in this way.
 */
export const {
  h1Text: H1_TEXT,
  h2Text: H2_TEXT,
  h3Text: H3_TEXT,
  h4Text: H4_TEXT,
  h5Text: H5_TEXT,
  h6Text: H6_TEXT,
  subtitle1Text: SUBTITLE1_TEXT,
  subtitle2Text: SUBTITLE2_TEXT,
  body1Text: BODY1_TEXT,
  body2Text: BODY2_TEXT,
  buttonText: BUTTON_TEXT,
  captionText: CAPTION_TEXT,
  overlineText: OVERLINE_TEXT,
  italic1Text: ITALIC1_TEXT,
  italic2Text: ITALIC2_TEXT,
  shadow3: SHADOW_3,
  shadow5: SHADOW_5,
  shadow10: SHADOW_10,
  fullFlex: FULL_FLEX,
  fullFlexWhiteBackground: FULL_FLEX_WHITE_BACKGROUND,
  fullFlexCenterAll: FULL_FLEX_CENTER_ALL,
  fullFlexStretchItemCenterContent: FULL_FLEX_STRETCH_ITEM_CENTER_CONTENT,
  fillFull: FILL_FULL,
  fillFullCenterAll: FILL_FULL_CENTER_ALL,
  centerAllContainer: CENTER_ALL_CONTAINER,
  rowContainer: ROW_CONTAINER,
  rowCenterAllContainer: ROW_CENTER_ALL_CONTAINER,
} = StyleSheet.create(FLATTEN_STYLES);

/** A card on the app's background. */
export const CARD_SHADOW_CONTAINER: ViewStyle = {
  backgroundColor: 'white',
  borderRadius: BORDER_RADIUS_MEDIUM,
  ...shadow(5),
  ...(isTablet && { shadowOffset: { height: 2, width: 2 }, shadowRadius: 3, elevation: 2 }),
};

/** Breaks a short centred text into lines of similar length. */
export const BALANCED: TextStyle = { textWrap: 'balance' };

/** Limits the width of posts, and so the size of their pictures, on wide screens. */
export const { POST_COLUMN } = StyleSheet.create({
  POST_COLUMN: { marginHorizontal: cssLength(`max(${isTablet ? TABLET_GAP_H : 0}px, (100% - 560px) / 2)`) },
});

/** Height of the gesture area at the bottom of an iPhone's screen, unless there are tabs below. */
export const SCREEN_END_HEIGHT = isIos ? 'var(--bottom-inset, env(safe-area-inset-bottom, 0px))' : '0px';

/** Hides the browser's focus ring around a text field. */
export const NO_OUTLINE = { outlineStyle: 'none' } as unknown as TextStyle;

/** For pages with a picture in the background. */
export const OVER_PICTURE = { '--note-color': 'white', '--card-color': 'white' } as ViewStyle;

/** For a bar at the end of the page, above scrolling content. */
export const BOTTOM_BAR_SHADOW: ViewStyle = {
  shadowColor: BLACK_10,
  shadowOffset: { width: 0, height: -5 },
  shadowOpacity: 1,
  shadowRadius: 12,
};

/**
 * Put this after the other styles of a single-line text. Otherwise its upper edge is cut off, and Ế loses its accent.
 */
export const { ONE_LINE_TEXT } = StyleSheet.create({
  ONE_LINE_TEXT: { overflowX: 'clip', overflowY: 'visible' },
});

export const BODY1_TEXT_INPUT = BODY1_TEXT;

/**
 * The edges of 44 come after FILL and replace its zeros. They match the space of a button, which
 * is MARGIN_H (8) plus its minimum width (36), so a centred title doesn't run below buttons of
 * that size.
 */
const title: ViewStyle = { ...FILL, left: 44, right: 44, ...CENTER_ALL };
/**
 * Top and bottom stretch the button over the bar's height, and justifyContent centres its content
 * vertically. The width is only a minimum, so a longer label can grow beyond the 44 that the title
 * leaves free.
 */
const button: ViewStyle = { position: 'absolute', top: 0, bottom: 0, minWidth: 36, justifyContent: 'center' };
const leftButton: ViewStyle = { ...button, left: MARGIN_H, alignItems: 'flex-start' };
const rightButton: ViewStyle = { ...button, right: MARGIN_H, alignItems: 'flex-end' };
/**
 * Has to be spread after a title or button, because it replaces their top of 0. With a status bar
 * of 47 and a bar of 44 on an iPhone, the container is 91 high and the title is centred between 47
 * and 91.
 */
const belowStatusBar: ViewStyle = { top: STATUS_BAR_HEIGHT };

/**
 * Styles for a top bar that a screen draws itself. The NO_SAFE ones are for bars that already start below the status
 * bar.
 */
export const {
  NAV_BAR_CONTAINER,
  NAV_BAR_NO_SAFE_CONTAINER,
  TOP_BAR_BUTTON_CONTAINER,
  TOP_BAR_TITLE_CONTAINER,
  NAV_BAR_WHITE_TITLE,
  NAV_BAR_TITLE_CONTAINER,
  NAV_BAR_TITLE_NO_SAFE_CONTAINER,
  NAV_BAR_LEFT_BUTTON_CONTAINER,
  NAV_BAR_LEFT_BUTTON_NO_SAFE_CONTAINER,
  NAV_BAR_RIGHT_BUTTON_CONTAINER,
  NAV_BAR_RIGHT_BUTTON_NO_SAFE_CONTAINER,
  NAV_BAR_WHITE_ACTIVE_BUTTON_TITLE,
  NAV_BAR_WHITE_DISABLED_BUTTON_TITLE,
  BOTTOM_BAR_TRANSPARENT,
} = StyleSheet.create({
  NAV_BAR_CONTAINER: {
    flexDirection: 'row',
    height: NAVIGATION_BAR_HEIGHT + STATUS_BAR_HEIGHT,
    paddingTop: STATUS_BAR_HEIGHT,
    alignItems: 'center',
  },
  NAV_BAR_NO_SAFE_CONTAINER: { flexDirection: 'row', height: NAVIGATION_BAR_HEIGHT, alignItems: 'center' },
  TOP_BAR_BUTTON_CONTAINER: { ...CENTER_ALL, paddingHorizontal: isAndroid ? PADDING_H : 0 },
  TOP_BAR_TITLE_CONTAINER: { alignItems: 'center', flexDirection: 'row', justifyContent: 'flex-start' },
  NAV_BAR_WHITE_TITLE: { color: 'white', fontSize: 24, textAlign: 'center', ...FONT_WEIGHT_500_STYLE },
  NAV_BAR_TITLE_CONTAINER: { ...title, ...belowStatusBar },
  NAV_BAR_TITLE_NO_SAFE_CONTAINER: { ...title, backgroundColor: 'transparent' },
  NAV_BAR_LEFT_BUTTON_CONTAINER: { ...leftButton, ...belowStatusBar },
  NAV_BAR_LEFT_BUTTON_NO_SAFE_CONTAINER: leftButton,
  NAV_BAR_RIGHT_BUTTON_CONTAINER: { ...rightButton, ...belowStatusBar },
  NAV_BAR_RIGHT_BUTTON_NO_SAFE_CONTAINER: rightButton,
  NAV_BAR_WHITE_ACTIVE_BUTTON_TITLE: { color: 'white', fontSize: 16, fontWeight: 'bold' },
  NAV_BAR_WHITE_DISABLED_BUTTON_TITLE: { color: TEXT_WHITE_HINT_DISABLE, fontSize: 16, ...FONT_WEIGHT_200_STYLE },
  BOTTOM_BAR_TRANSPARENT: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: BOTTOM_BAR_HEIGHT,
    paddingBottom: isIos && hasNotch ? PADDING_V : 0,
  },
});

/**
 * Props to spread into a text field, before the field's own props if those should win. The checked
 * type names showsVerticalScrollIndicator separately, since it isn't among TextInputProps.
 */
export const TEXT_INPUT_DEFAULT_PROPS = {
  underlineColorAndroid: 'transparent',
  autoCapitalize: 'sentences',
  selectionColor: PRIMARY_DARK,
  keyboardType: 'default',
  clearTextOnFocus: false,
  autoCorrect: false,
  spellCheck: false,
  showsVerticalScrollIndicator: false,
  placeholderTextColor: TEXT_BLACK_HINT_DISABLE,
} satisfies TextInputProps & { showsVerticalScrollIndicator: boolean };

/**
 * For names: the spread comes first, so "words" replaces "sentences", while the other defaults,
 * such as no automatic correction, stay.
 */
export const TEXT_INPUT_NAME_PROPS = {
  ...TEXT_INPUT_DEFAULT_PROPS,
  autoCapitalize: 'words',
  returnKeyType: 'done',
} satisfies TextInputProps;

/**
 * Icon and text share one colour in each state, so a tab changes both together when it is
 * selected. Each call returns a new object, so a caller that changes its copy doesn't affect other
 * callers.
 */
export function getCommonBottomTabStyle() {
  return {
    iconColor: TEXT_BLACK_HINT_DISABLE,
    selectedIconColor: PRIMARY_DARK,
    textColor: TEXT_BLACK_HINT_DISABLE,
    selectedTextColor: PRIMARY_DARK,
  };
}

/**
 * Buttons and the back button are white because they lie on the primary colour. The tests of the
 * theme demand a contrast of at least 4.5 between the two.
 */
export function getCommonTopBarStyle() {
  return {
    background: { color: PRIMARY },
    backButton: { color: 'white', showTitle: false },
    buttonColor: 'white',
  };
}
