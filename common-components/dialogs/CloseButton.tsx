import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { AntDesign } from 'common-components/icons/iconSets';
import { NAVIGATION_BAR_TINT_COLOR } from 'common-components/theme/colors';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { commonLabels } from 'zelto-app-base/strings/common';

const GLYPHS = {
  icon: 'close',
  'icon-outline': 'closecircleo',
  'icon-background': 'closecircle',
  'icon-border': 'closecircle',
};

export interface CloseButtonProps<Data> extends Pick<TouchableProps<Data>, 'hitSlop' | 'data' | 'onPress'> {
  appearanceType?: keyof typeof GLYPHS | 'text';
  tintColor?: string;
  /** Of the glyph. */
  size?: number;
  style?: StyleProp<ViewStyle>;
}

function CloseButtonView<Data>({
  appearanceType = 'icon-outline',
  tintColor = NAVIGATION_BAR_TINT_COLOR,
  size = 24,
  style,
  ...rest
}: CloseButtonProps<Data>) {
  const glyph = appearanceType === 'text' ? undefined : GLYPHS[appearanceType];
  return (
    <Touchable
      accessibilityRole="button"
      accessibilityLabel={commonLabels.close}
      {...rest}
      style={[CENTER_ALL_CONTAINER, style]}
      soundEnabled
      intervalPress={2000}
    >
      {glyph ? (
        <AntDesign name={glyph} size={size} color={tintColor} />
      ) : (
        <ButtonText text={commonLabels.close} color={tintColor} />
      )}
    </Touchable>
  );
}

export const CloseButton = memo(CloseButtonView) as typeof CloseButtonView;
