import { AppIcon } from 'common-components/icons/AppIcon';
import { AntDesign, Feather, Ionicons, MaterialIcons } from 'common-components/icons/iconSets';
import { NAVIGATION_BAR_BUTTON_COLOR, PRIMARY } from 'common-components/theme/colors';
import { build } from 'platform/device';
import type { IconComponent, ImageSource } from 'platform/icons';

export const APP_LOGO_TEXT_ICON_NAME = build.APP_LOGO_TEXT_ICON_NAME ?? 'zelto-text';

const SIZE = 25;

const ICONS: readonly [name: string, color: string, set?: IconComponent][] = [
  [build.APP_LOGO_ICON_NAME ?? 'zelto-logo', PRIMARY],
  [build.APP_LOGO_OUTLINE_ICON_NAME ?? 'zelto-logo-outline', NAVIGATION_BAR_BUTTON_COLOR],
  [APP_LOGO_TEXT_ICON_NAME, NAVIGATION_BAR_BUTTON_COLOR],
  ['wumbix', PRIMARY],
  ['wumbix-outline', NAVIGATION_BAR_BUTTON_COLOR],
  ['dating', PRIMARY],
  ['dating-outline', NAVIGATION_BAR_BUTTON_COLOR],
  ['notification', PRIMARY],
  ['notification-outline', NAVIGATION_BAR_BUTTON_COLOR],
  ['grid-more', PRIMARY],
  ['grid-more-outline', NAVIGATION_BAR_BUTTON_COLOR],
  ['home', PRIMARY],
  ['home-outline', NAVIGATION_BAR_BUTTON_COLOR],
  ['vops', PRIMARY],
  ['vops-outline', NAVIGATION_BAR_BUTTON_COLOR],
  ['arrow-back', NAVIGATION_BAR_BUTTON_COLOR, MaterialIcons],
  ['chevron-left', NAVIGATION_BAR_BUTTON_COLOR, Feather],
  ['close', NAVIGATION_BAR_BUTTON_COLOR, AntDesign],
  ['closecircleo', NAVIGATION_BAR_BUTTON_COLOR, AntDesign],
  ['closecircle', NAVIGATION_BAR_BUTTON_COLOR, AntDesign],
  ['more-vertical', NAVIGATION_BAR_BUTTON_COLOR, Feather],
  ['more-horizontal', NAVIGATION_BAR_BUTTON_COLOR, Feather],
  ['user-edit', NAVIGATION_BAR_BUTTON_COLOR],
  ['search', NAVIGATION_BAR_BUTTON_COLOR],
  ['video', NAVIGATION_BAR_BUTTON_COLOR],
  ['chatcam', NAVIGATION_BAR_BUTTON_COLOR],
  ['people', NAVIGATION_BAR_BUTTON_COLOR, Ionicons],
  ['chatroom-outline', NAVIGATION_BAR_BUTTON_COLOR],
  ['chatroom', NAVIGATION_BAR_BUTTON_COLOR],
  ['edit', NAVIGATION_BAR_BUTTON_COLOR, AntDesign],
];

/** Pictures for tabs and top bar buttons, by icon name. Empty until the app has started. */
export const zeltoIconMap: Record<string, ImageSource | undefined> = {};

export async function loadZeltoIcons(): Promise<true> {
  const images = await Promise.all(
    ICONS.map(([name, color, set = AppIcon]) => set.getImageSource(name, SIZE, color)),
  );
  images.forEach((image, index) => (zeltoIconMap[ICONS[index]![0]] = image));
  return true;
}
