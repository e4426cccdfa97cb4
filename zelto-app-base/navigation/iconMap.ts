/*
 * Draws a fixed list of font icons as images and stores them by name in one shared object. All
 * drawings run in parallel and are stored together, so a single failure rejects the loading and
 * stores none.
 */
import {
  APP_LOGO_ICON_NAME,
  APP_LOGO_OUTLINE_ICON_NAME,
  APP_LOGO_TEXT_ICON_NAME,
  AppIcon,
} from 'common-components/icons/AppIcon';
import { AntDesign, Feather, Ionicons, MaterialIcons } from 'common-components/icons/iconSets';
import { NAVIGATION_BAR_BUTTON_COLOR, PRIMARY } from 'common-components/theme/colors';
import type { IconComponent, ImageSource } from 'platform/icons';

const SIZE = 25;

/**
 * The generic `Name` and `as const` keep each name as a literal type, from which `BarIcon` is
 * built.
 */
const draw = <Name extends string>(set: IconComponent<Name>, names: Name[], color = NAVIGATION_BAR_BUTTON_COLOR) =>
  names.map(async (name) => [name, await set.getImageSource(name, SIZE, color)] as const);

/**
 * Names must differ across the icon sets, because a later picture would replace an earlier one
 * with the same name.
 */
const drawAll = () =>
  Promise.all([
    ...draw(AppIcon, [APP_LOGO_ICON_NAME, 'wumbix', 'dating', 'notification', 'grid-more', 'home', 'vops'], PRIMARY),
    ...draw(AppIcon, [APP_LOGO_OUTLINE_ICON_NAME, APP_LOGO_TEXT_ICON_NAME, 'wumbix-outline', 'dating-outline']),
    ...draw(AppIcon, ['notification-outline', 'grid-more-outline', 'home-outline', 'vops-outline']),
    ...draw(AppIcon, ['chatroom', 'chatroom-outline', 'user-edit', 'search', 'video', 'chatcam']),
    ...draw(AntDesign, ['close', 'closecircleo', 'closecircle', 'edit']),
    ...draw(Feather, ['chevron-left', 'more-vertical', 'more-horizontal']),
    ...draw(Ionicons, ['people']),
    ...draw(MaterialIcons, ['arrow-back']),
  ]);

export type BarIcon = Awaited<ReturnType<typeof drawAll>>[number][0];

/** Pictures for tabs and top bar buttons, by icon name. Empty until the app has started. */
export const zeltoIconMap: Partial<Record<BarIcon, ImageSource>> = {};

export async function loadZeltoIcons(): Promise<true> {
  // Fills the existing object, so modules that imported it earlier see the pictures too.
  Object.assign(zeltoIconMap, Object.fromEntries(await drawAll()));
  return true;
}
