/*
 * Draws the icon of three dots inside a `Touchable` and passes on the remaining touch props.
 * Children are drawn after the icon, within the same touch area.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { NAV_BAR_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { spokenLabels } from 'zelto-app-base/strings/common';

interface MoreButtonProps<Data> extends TouchableProps<Data> {
  /** Shows the dots side by side instead of one above another. */
  horizontal?: boolean;
  size?: number;
  color?: string;
}

function MoreButtonView<Data>({
  horizontal = false,
  size = NAV_BAR_BUTTON_SIZE,
  color = TEXT_BLACK_PRIMARY,
  disabled = false,
  style,
  children,
  ...rest
}: MoreButtonProps<Data>) {
  // The spoken label stands before the spread props, so a caller can replace it with a more
  // precise one. `disabled` was taken out of them to choose the icon's colour and must be handed
  // on here, otherwise the button would look disabled but still react.
  return (
    <Touchable accessibilityLabel={spokenLabels.options} {...rest} disabled={disabled} style={[styles.button, style]}>
      <MaterialIcons
        name={horizontal ? 'more-horiz' : 'more-vert'}
        size={size}
        color={disabled ? TEXT_BLACK_HINT_DISABLE : color}
      />
      {children}
    </Touchable>
  );
}

/** Button with three dots that opens a menu. */
export const MoreButton = memo(MoreButtonView) as typeof MoreButtonView;

const styles = StyleSheet.create({ button: FLATTEN_STYLES.rowCenterAllContainer });
