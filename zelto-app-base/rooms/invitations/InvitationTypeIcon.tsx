/*
 * Draws an invitation type as two nested discs, the outer one showing as a ring around the
 * coloured inner one. Colour and picture come from `ACTIVITIES`; a type not found there gets a
 * plain disc in `LIKE_COLOR`.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { LIKE_COLOR } from 'common-components/theme/colors';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { ACTIVITIES } from './activities';
import type { InvitationType } from './state';

interface InvitationTypeIconProps {
  type: InvitationType;
  size?: number;
  outerColor?: string;
  outerThick?: number;
}

function Disc({ size, color, children }: { size: number; color: string; children?: ReactNode }) {
  const disc = { width: size, height: size, borderRadius: size / 2, backgroundColor: color };
  return <View style={[CENTER_ALL_CONTAINER, disc]}>{children}</View>;
}

/** Badge for the type of an invitation. */
export function InvitationTypeIcon({ type, size = 36, outerColor = 'white', outerThick = 2 }: InvitationTypeIconProps) {
  const activity = lookUp(ACTIVITIES, type);
  // The ring takes its thickness from both sides: 36 with a ring of 2 leaves 32, which is also the
  // size given to the picture.
  const innerSize = size - 2 * outerThick;
  return (
    <Disc size={size} color={outerColor}>
      <Disc size={innerSize} color={activity?.color ?? LIKE_COLOR}>
        {activity?.draw(innerSize)}
      </Disc>
    </Disc>
  );
}
