/*
 * Lays out a selectable option: an icon, its label, and a touch area around both. It decides
 * nothing about the selection; the caller passes the state, the matching icon and the colour. The
 * role and the checked state also go to screen readers, which can't tell them from the icon.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import type { IconName } from 'platform/icons';

/**
 * `data` and `onPress` are left out because the button's own `onPress` takes no arguments.
 */
export interface ChoiceLook extends Omit<TouchableProps<undefined>, 'data' | 'onPress'> {
  iconSize?: number;
  iconStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  /** Side of the icon. */
  direction?: 'left' | 'right';
}

interface ChoiceButtonProps extends ChoiceLook {
  role: 'checkbox' | 'radio';
  isChecked: boolean;
  /**
   * Without an icon its square stays empty but keeps its size, so the label doesn't move.
   */
  icon?: IconName<typeof MaterialCommunityIcons>;
  color: string;
  onPress(): void;
}

/** An icon that shows whether an option is selected, beside its label. */
export function ChoiceButton({
  role,
  isChecked,
  icon,
  color,
  iconSize = 20,
  iconStyle,
  contentStyle,
  direction = 'left',
  style,
  children,
  ...touchable
}: ChoiceButtonProps) {
  const row = direction === 'left' ? styles.row : styles.reversedRow;
  // The caller's touch properties come first, so they can't replace the role or a checked state
  // that must agree with the icon.
  return (
    <Touchable
      {...touchable}
      accessibilityRole={role}
      accessibilityState={{ checked: isChecked }}
      // a check box is always a row; others can override it
      style={role === 'checkbox' ? [style, row] : [row, style]}
    >
      <View style={iconStyle}>
        <View style={{ width: iconSize, height: iconSize }}>
          {icon ? <MaterialCommunityIcons name={icon} size={iconSize} color={color} /> : null}
        </View>
      </View>
      <View style={[styles.content, contentStyle]}>{children}</View>
    </Touchable>
  );
}

/**
 * Shared by both directions. `row-reverse` moves the icon to the right without changing the order
 * of the elements.
 */
const ROW = { ...FLATTEN_STYLES.rowContainer, alignItems: 'center', gap: MARGIN_H } as const;

/**
 * Shrinking lets a long label wrap beside the icon instead of running out of the row.
 */
const styles = StyleSheet.create({
  row: ROW,
  reversedRow: { ...ROW, flexDirection: 'row-reverse' },
  content: { flexShrink: 1 },
});
