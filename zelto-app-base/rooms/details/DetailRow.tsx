/*
 * Supplies the common look of the rows on the details page: an icon column of fixed width, a title
 * with an optional value below it, and a touchable row around both. The face and the row style are
 * also exported separately for rows that get their touch handling elsewhere, such as the contact
 * picker in AddMemberRow.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_MEDIUM, MARGIN_H, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';

/** The icon at the start of a row. */
export function DetailIcon({ children }: { children: ReactNode }) {
  return <View style={styles.icon}>{children}</View>;
}

interface DetailFaceProps {
  icon: ReactNode;
  title: string;
  /** The current setting. */
  value?: string;
}

/** The icon and texts of a row. */
export function DetailFace({ icon, title, value }: DetailFaceProps) {
  // Icon and texts come without a container, so the parent has to lay them out side by side, as
  // DETAIL_ROW does. A missing or empty value leaves the title alone.
  return (
    <>
      <DetailIcon>{icon}</DetailIcon>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {value ? <Text style={styles.value}>{value}</Text> : null}
      </View>
    </>
  );
}

interface DetailRowProps extends DetailFaceProps {
  disabled?: boolean;
  onPress(): void;
}

export function DetailRow({ disabled, onPress, ...face }: DetailRowProps) {
  return (
    <Touchable disabled={disabled} hitSlop={null} style={DETAIL_ROW} onPress={onPress}>
      <DetailFace {...face} />
    </Touchable>
  );
}

/**
 * A minimum height lets a row grow with its text. The member list uses the same 52 as its
 * estimated row height, so change both together.
 */
export const { DETAIL_ROW } = StyleSheet.create({
  DETAIL_ROW: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: MARGIN_V / 2,
    backgroundColor: 'white',
  },
});

const styles = StyleSheet.create({
  // aligns the texts of all rows
  icon: { ...FLATTEN_STYLES.centerAllContainer, width: AVATAR_SIZE_MEDIUM, marginRight: MARGIN_H },
  texts: { flex: 1 },
  title: { ...FLATTEN_STYLES.subtitle1Text, color: TEXT_BLACK_PRIMARY },
  value: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
});
