/*
 * Pairs glyph maps with their fonts, one icon set for each family. Map and font of a set belong
 * together, because the code points in the map select the characters of the font. The no-inline
 * suffix makes Vite keep a font as a separate file instead of embedding it in the script.
 */
import { iconSet } from 'platform/icons';
import antDesign from './fonts/AntDesign.json';
import antDesignFont from './fonts/AntDesign.woff2?no-inline';
import entypo from './fonts/Entypo.json';
import entypoFont from './fonts/Entypo.woff2?no-inline';
import feather from './fonts/Feather.json';
import featherFont from './fonts/Feather.woff2?no-inline';
import fontAwesome from './fonts/FontAwesome.json';
import fontAwesomeFont from './fonts/FontAwesome.woff2?no-inline';
import ionicons from './fonts/Ionicons.json';
import ioniconsFont from './fonts/Ionicons.woff2?no-inline';
import materialCommunityIcons from './fonts/MaterialCommunityIcons.json';
import materialCommunityIconsFont from './fonts/MaterialCommunityIcons.woff2?no-inline';
import materialIcons from './fonts/MaterialIcons.json';
import materialIconsFont from './fonts/MaterialIcons.woff2?no-inline';

// The fonts contain only the icons listed in scripts/icons/iconSets.json. Add new ones there.
export const AntDesign = iconSet(antDesign, antDesignFont);
export const Entypo = iconSet(entypo, entypoFont);
export const Feather = iconSet(feather, featherFont);
export const FontAwesome = iconSet(fontAwesome, fontAwesomeFont);
/**
 * The fixture for the icon test draws 'people' from this set, and the test expects its width.
 */
export const Ionicons = iconSet(ionicons, ioniconsFont);
export const MaterialCommunityIcons = iconSet(materialCommunityIcons, materialCommunityIconsFont);
/**
 * The gallery test reads 'pause' and 'play-arrow' from the same glyph map to recognise the state
 * of a voice bar.
 */
export const MaterialIcons = iconSet(materialIcons, materialIconsFont);
