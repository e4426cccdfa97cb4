import { ActivityIndicator, StyleSheet } from 'react-native';
import { PRIMARY } from 'common-components/theme/colors';
import { BALANCED, FLATTEN_STYLES, FONT_WEIGHT_700_STYLE } from 'common-components/theme/styles';
import type { TouchableProps } from 'common-components/touch/Touchable';
import { BorderedButton } from './BorderedButton';

export interface PrimaryButtonProps<Data> extends Omit<TouchableProps<Data>, 'children'> {
  text: string;
  /** Shows a spinner instead of the text and ignores presses. */
  isBusy?: boolean;
}

/** Button for the main action of a screen. Use `BorderedButton` for others. */
export function PrimaryButton<Data>({ text, isBusy = false, disabled = false, style, ...rest }: PrimaryButtonProps<Data>) {
  return (
    <BorderedButton
      accessibilityLabel={text}
      {...rest}
      text={isBusy ? undefined : text.toUpperCase()}
      // because capitals limit the text to one line
      upperText={false}
      disabled={disabled || isBusy}
      textColor="white"
      textStyle={styles.text}
      backgroundColor={PRIMARY}
      style={[styles.button, disabled && styles.disabled, style]}
    >
      {isBusy && <ActivityIndicator color="white" />}
    </BorderedButton>
  );
}

const styles = StyleSheet.create({
  button: { maxWidth: '100%', minHeight: 48, paddingHorizontal: 24 },
  disabled: { opacity: 0.4 },
  text: { ...FLATTEN_STYLES.subtitle1Text, ...FONT_WEIGHT_700_STYLE, ...BALANCED },
});
