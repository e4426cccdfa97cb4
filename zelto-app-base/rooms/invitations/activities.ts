/*
 * Describes the look of the invitation types as data: a label, a color, a glyph with the icon set
 * it comes from, and a function from diameter to glyph size. The caller renders Icons itself with
 * these values. The Record type makes the compiler demand an entry for any type added to
 * InvitationType.
 */
import { Entypo, Ionicons, MaterialCommunityIcons } from 'common-components/icons/iconSets';
import {
  ANGRY_COLOR,
  GIF_ICON_COLOR,
  LIKE_COLOR,
  LOVE_COLOR,
  MAD_COLOR,
  SORROW_COLOR,
} from 'common-components/theme/colors';
import type { IconComponent } from 'platform/icons';
import * as types from './state';

interface Activity {
  label: string;
  color: string;
  Icons: IconComponent;
  /**
   * Must exist in the set held by Icons; as a plain string it isn't checked by the compiler.
   */
  glyph: string;
  /** Not implemented yet. */
  glyphSize(diameter: number): number;
}

/**
 * Builds a sizing function for a fixed fraction, without rounding: share(0.8)(50) gives 40.
 */
const share = (part: number) => (diameter: number) => part * diameter;

/** In the order they are offered. */
export const ACTIVITIES: Readonly<Record<types.InvitationType, Activity>> = {
  [types.INVITATION_TYPE_BEER]: {
    label: 'Đi nhậu',
    color: MAD_COLOR,
    Icons: Ionicons,
    glyph: 'ios-beer',
    glyphSize: share(0.8),
  },
  [types.INVITATION_TYPE_COFFEE]: {
    label: 'Đi cafe',
    color: SORROW_COLOR,
    Icons: MaterialCommunityIcons,
    glyph: 'coffee',
    glyphSize: share(0.7),
  },
  [types.INVITATION_TYPE_EAT]: {
    label: 'Đi ăn',
    color: ANGRY_COLOR,
    Icons: MaterialCommunityIcons,
    glyph: 'food',
    glyphSize: share(0.8),
  },
  [types.INVITATION_TYPE_DRINK]: {
    label: 'Đi trà sữa',
    color: LIKE_COLOR,
    Icons: Entypo,
    glyph: 'drink',
    glyphSize: share(0.6),
  },
  [types.INVITATION_TYPE_RELAX]: {
    label: 'Đi xem film',
    color: LOVE_COLOR,
    Icons: MaterialCommunityIcons,
    glyph: 'music',
    glyphSize: share(0.7),
  },
  [types.INVITATION_TYPE_SPORT]: {
    label: 'Đi chơi thể thao',
    color: GIF_ICON_COLOR,
    Icons: Ionicons,
    glyph: 'ios-football',
    // A fixed margin instead of a fraction: 40 gives 32, but 24 gives 16, and 8 or less leaves no
    // size.
    glyphSize: (diameter) => diameter - 8,
  },
};
