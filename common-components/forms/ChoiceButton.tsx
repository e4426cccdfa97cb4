import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';

export interface ChoiceLook {
  iconSize?: number;
  iconStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  /** Where the icon stands. */
  direction?: 'left' | 'right';
  accessibilityLabel?: string;
  activeOpacity?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

interface ChoiceButtonProps extends ChoiceLook {
  role: 'checkbox' | 'radio';
  isChecked: boolean;
  icon?: string;
  color: string;
  onPress(): void;
}

/** An icon that tells whether something is chosen, beside what that is. */
export function ChoiceButton(props: ChoiceButtonProps) {
  const { role, isChecked, icon, color, iconSize = 20, iconStyle, contentStyle, direction = 'left', style } = props;
  return (
    <Touchable
      accessibilityRole={role}
      accessibilityState={{ checked: isChecked }}
      accessibilityLabel={props.accessibilityLabel}
      activeOpacity={props.activeOpacity}
      style={[style, styles.row, direction === 'left' ? null : styles.reversed]}
      onPress={props.onPress}
    >
      <View style={iconStyle}>
        {icon ? <MaterialCommunityIcons name={icon} size={iconSize} color={color} /> : null}
      </View>
      <View style={contentStyle}>{props.children}</View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { ...FLATTEN_STYLES.rowContainer, alignItems: 'center', gap: MARGIN_H },
  reversed: { flexDirection: 'row-reverse' },
});
