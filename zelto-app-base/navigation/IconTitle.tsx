/*
 * Renders a level-one heading for a top bar, holding either the home page label or a font icon. It
 * can be tapped only if a press handler is passed.
 */
import { memo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { APP_LOGO_TEXT_ICON_NAME, AppIcon } from 'common-components/icons/AppIcon';
import { FONT_WEIGHT_600_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { IconComponent } from 'platform/icons';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { commonLabels } from 'zelto-app-base/strings/common';

interface IconTitleProps {
  style?: StyleProp<ViewStyle>;
  size?: number;
  color?: string;
  name?: string;
  FontProvider?: IconComponent<string>;
  onPress?(): void;
}

/**
 * On a screen 360 wide this is 108. It comes last in the style lists below, so a caller's `style`
 * can't widen the title.
 */
const MAX_WIDTH: ViewStyle = { maxWidth: 0.3 * DeviceInfo.screenWidth };

/** The app's logo or name in the top bar. */
export const IconTitle = memo(function IconTitle(props: IconTitleProps) {
  const { style, size = 28, color = 'black', name = APP_LOGO_TEXT_ICON_NAME, onPress } = props;
  // The cast lets `name` be any string, so the compiler doesn't check that the icon set has it.
  const { FontProvider = AppIcon as IconComponent<string> } = props;
  // The text variant ignores `name` and `FontProvider`, but still follows `size` and `color`.
  const content =
    APP_LOGO_TEXT_ICON_NAME === 'vek-text' ? (
      <Text style={[styles.name, { color, fontSize: size }]}>{commonLabels.homePage}</Text>
    ) : (
      <FontProvider name={name} size={size} color={color} />
    );
  return (
    <View role="heading" aria-level={1}>
      {onPress ? (
        <Touchable
          accessibilityLabel={commonLabels.homePage}
          style={[styles.button, style, MAX_WIDTH]}
          hitSlop={null}
          activeOpacity={1}
          onPress={onPress}
        >
          {content}
        </Touchable>
      ) : (
        <View style={[style, MAX_WIDTH]}>{content}</View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  button: { justifyContent: 'center', minHeight: 44 },
  name: { ...FONT_WEIGHT_600_STYLE, whiteSpace: 'nowrap' },
});
