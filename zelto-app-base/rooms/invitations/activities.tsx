/*
 * Describes the look of the invitation types: a label, a color and a function that draws the icon
 * for a given diameter. The icon set, glyph name and scale stay inside draw, so callers handle
 * just a finished element. The Record type makes the compiler demand an entry for any type added
 * to InvitationType.
 */
import type { ReactNode } from 'react';
import { Entypo, Ionicons, MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { ANGRY_COLOR, GIF_ICON_COLOR, LIKE_COLOR, LOVE_COLOR, MAD_COLOR, SORROW_COLOR } from 'common-components/theme/colors';
import * as types from './state';

interface Activity {
  label: string;
  color: string;
  /**
   * Returns a white icon and ignores color, so the caller has to apply color around it.
   */
  draw(diameter: number): ReactNode;
}

/** In the order they are offered. */
export const ACTIVITIES: Readonly<Record<types.InvitationType, Activity>> = {
  [types.INVITATION_TYPE_BEER]: {
    label: 'Đi nhậu',
    color: MAD_COLOR,
    // Scales with the diameter: 50 gives an icon of size 40.
    draw: (diameter) => <Ionicons name="ios-beer" size={0.8 * diameter} color="white" />,
  },
  [types.INVITATION_TYPE_COFFEE]: {
    label: 'Đi cafe',
    color: SORROW_COLOR,
    draw: (diameter) => <MaterialCommunityIcons name="coffee" size={0.7 * diameter} color="white" />,
  },
  [types.INVITATION_TYPE_EAT]: {
    label: 'Đi ăn',
    color: ANGRY_COLOR,
    draw: (diameter) => <MaterialCommunityIcons name="food" size={0.8 * diameter} color="white" />,
  },
  [types.INVITATION_TYPE_DRINK]: {
    label: 'Đi trà sữa',
    color: LIKE_COLOR,
    draw: (diameter) => <Entypo name="drink" size={0.6 * diameter} color="white" />,
  },
  [types.INVITATION_TYPE_RELAX]: {
    label: 'Đi xem film',
    color: LOVE_COLOR,
    draw: (diameter) => <MaterialCommunityIcons name="music" size={0.7 * diameter} color="white" />,
  },
  [types.INVITATION_TYPE_SPORT]: {
    label: 'Đi chơi thể thao',
    color: GIF_ICON_COLOR,
    // Keeps a fixed margin of 8 instead of scaling: 40 gives 32, and 24 gives 16.
    draw: (diameter) => <Ionicons name="ios-football" size={diameter - 8} color="white" />,
  },
};
