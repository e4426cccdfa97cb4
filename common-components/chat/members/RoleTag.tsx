/*
 * Draws a small coloured label for an admin or a moderator of a room, and nothing for others.
 */
import { StyleSheet, Text } from 'react-native';
import { ADMIN_COLOR, MOD_COLOR } from 'common-components/theme/colors';
import { BORDER_RADIUS_SMALL, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_400_STYLE, FONT_WEIGHT_BOLD_STYLE } from 'common-components/theme/styles';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import { commonLabels } from 'zelto-app-base/strings/common';

/** A member's role in a room. Empty for normal members. */
export function RoleTag({ isAdmin, isMod }: { isAdmin?: boolean; isMod?: boolean }) {
  if (!isAdmin && !isMod) return null;
  // Admin wins when both flags are set, here as well as in the font weight and the wording.
  const backgroundColor = isAdmin ? ADMIN_COLOR : MOD_COLOR;
  // Derived from the background, so the text follows a change of either role colour.
  const color = getOpositeColor(backgroundColor, 'white', 'black');
  return (
    <Text numberOfLines={1} style={[styles.tag, isAdmin && FONT_WEIGHT_BOLD_STYLE, { backgroundColor, color }]}>
      {isAdmin ? commonLabels.admin : commonLabels.moderator}
    </Text>
  );
}

const styles = StyleSheet.create({
  tag: {
    ...FLATTEN_STYLES.captionText,
    ...FONT_WEIGHT_400_STYLE,
    paddingHorizontal: MARGIN_H / 2,
    borderRadius: BORDER_RADIUS_SMALL,
  },
});
