/*
 * Draws a profile field as a label above its content, and provides the text and the box style for
 * that content. The section knows nothing about editing; what opens an editor is passed in as
 * children.
 */
import type { ReactNode, Ref } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { BORDER, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';

interface ProfileSectionProps {
  label: string;
  role?: 'radiogroup' | 'group';
  ref?: Ref<View>;
  children: ReactNode;
}

/** A labelled field of the profile. */
export function ProfileSection({ label, role, ref, children }: ProfileSectionProps) {
  // The label is repeated as an accessible name only if there is a role, so that a group of
  // choices is announced with its label.
  return (
    <View ref={ref} role={role} aria-label={role && label} style={styles.section}>
      <Text style={styles.label}>{label}</Text>
      {children}
    </View>
  );
}

/** The value of a field, in the box that opens its editor. */
export function FieldText({ text, placeholder }: { text?: string; placeholder: string }) {
  // An empty string counts as no value, like undefined: both give the placeholder, whose style
  // comes last and so replaces the primary color.
  return <Text style={[styles.text, text ? null : styles.placeholder]}>{text || placeholder}</Text>;
}

export const FIELD_BOX: ViewStyle = {
  justifyContent: 'center',
  minHeight: 44,
  paddingHorizontal: MARGIN_H_MEDIUM,
  paddingVertical: MARGIN_V,
  borderWidth: StyleSheet.hairlineWidth,
  borderColor: BORDER,
  borderRadius: BORDER_RADIUS_MEDIUM,
};

const styles = StyleSheet.create({
  section: { gap: MARGIN_V },
  label: { ...FLATTEN_STYLES.subtitle2Text, color: TEXT_BLACK_SECONDARY },
  text: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_PRIMARY },
  placeholder: { color: TEXT_BLACK_SECONDARY },
});
