/*
 * Draws one pressable row of the menu, with an icon, a title and an optional badge.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BADGE_COLOR, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { Badge } from 'platform/kit';
import { TIME_SEC } from 'zelto-app-base/model/domain';

interface MenuRowProps {
  icon: ReactNode;
  title: string;
  /**
   * No badge is drawn if this is undefined or empty.
   */
  badge?: string;
  /**
   * The result is ignored, so callers may pass a function that returns what `dispatch` returns.
   */
  onPress(): void;
}

/** Look of the icons in the menu. */
export const MENU_ICON = { size: 32, color: TEXT_BLACK_SECONDARY };

export function MenuRow({ icon, title, badge, onPress }: MenuRowProps) {
  return (
    <Touchable soundEnabled intervalPress={TIME_SEC} hitSlop={null} style={styles.row} onPress={onPress}>
      <View style={styles.icon}>{icon}</View>
      <Text style={styles.title}>{title}</Text>
      {badge ? <Badge label={badge} backgroundColor={BADGE_COLOR} style={styles.badge} /> : null}
    </Touchable>
  );
}

/**
 * The icon column is 36 wide for icons of size 32, so the titles of all rows start at the same
 * place. The title takes the remaining width, which pushes the badge to the end.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H_MEDIUM, minHeight: 56, paddingVertical: MARGIN_V },
  icon: { width: 36, alignItems: 'center' },
  title: { ...FLATTEN_STYLES.h6Text, flex: 1, color: TEXT_BLACK_PRIMARY },
  badge: { alignSelf: 'center' },
});
