/*
 * Draws a dialog card with a title, a text field, optional extra content and two buttons. The text
 * belongs to the caller, who controls it through `field` and learns of the buttons through
 * `onClose` and `onConfirm`. `disabled` and `isBusy` both block confirming, but look different.
 * The card draws no background; the exported style is for the screen around it.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, TextInput, View, type TextInputProps } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BUTTON_ROW, ROW_BUTTON } from 'common-components/buttons/buttonRow';
import { ButtonText } from 'common-components/buttons/ButtonText';
import {
  BLACK_50,
  BORDER,
  PRIMARY,
  TEXT_BLACK_HINT_DISABLE,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { commonLabels } from 'zelto-app-base/strings/common';

interface FieldCardProps {
  title?: string;
  upperCase?: boolean;
  /** Uses the title as label unless another is given. */
  field: TextInputProps;
  leftLabel?: string;
  rightLabel: string;
  /** Whether there is nothing to confirm. */
  disabled?: boolean;
  /** Whether the confirmed text is being sent. */
  isBusy?: boolean;
  /**
   * Can be called even while the text is being sent, because the left button is never disabled.
   */
  onClose(): void;
  onConfirm(): void;
  /** Shown below the field. */
  children?: ReactNode;
}

/** A dialog card that asks for a text. */
export function FieldCard(props: FieldCardProps) {
  const { title, upperCase = false, field, leftLabel = commonLabels.close, rightLabel, disabled = false, isBusy = false } = props;
  // In the field, `field` overrides the defaults and the label, but a style in it is lost because
  // the card sets its own last. While busy, the confirm button swaps its text for a spinner and
  // keeps its name through `accessibilityLabel`. It turns grey only when `disabled`.
  return (
    <View role="dialog" aria-label={title} style={styles.card}>
      <ButtonText text={title} upperCase={upperCase} color={TEXT_BLACK_SECONDARY} style={styles.title} />
      <TextInput {...TEXT_INPUT_DEFAULT_PROPS} accessibilityLabel={title} {...field} style={styles.field} />
      {props.children}
      <View style={BUTTON_ROW}>
        <BorderedButton
          text={leftLabel}
          textColor={TEXT_BLACK_SECONDARY}
          borderColor={BORDER}
          style={BUTTON_STYLE}
          onPress={props.onClose}
        />
        <BorderedButton
          accessibilityLabel={rightLabel}
          text={isBusy ? undefined : rightLabel}
          textColor="white"
          borderColor="transparent"
          backgroundColor={disabled ? TEXT_BLACK_HINT_DISABLE : PRIMARY}
          disabled={disabled || isBusy}
          style={BUTTON_STYLE}
          onPress={props.onConfirm}
        >
          {isBusy ? <ActivityIndicator size="small" color="white" /> : null}
        </BorderedButton>
      </View>
    </View>
  );
}

/**
 * The card fills its parent up to 400: it is 320 wide in a parent of 320, but 400 and centred in
 * one of 1000. The field grows with its text up to a third of the screen, so 300 on a screen 900
 * high. That height is read once, when the module loads, and doesn't follow a later rotation.
 */
const styles = StyleSheet.create({
  card: {
    ...FLATTEN_STYLES.shadow10,
    alignSelf: 'center',
    gap: MARGIN_H_MEDIUM,
    width: '100%',
    maxWidth: 400,
    padding: MARGIN_H_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: 'white',
  },
  title: { textAlign: 'center' },
  field: {
    ...FLATTEN_STYLES.body1Text,
    minHeight: 44,
    maxHeight: DeviceInfo.screenHeight / 3,
    padding: MARGIN_H,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
    color: TEXT_BLACK_PRIMARY,
  },
  button: { minHeight: 44 },
});

/**
 * Created once, so both buttons get the same array in every render. It has to stand below
 * `styles`, which it reads immediately.
 */
const BUTTON_STYLE = [ROW_BUTTON, styles.button];

/** The dimmed background behind the card. */
export const { DIMMED_SCREEN } = StyleSheet.create({
  DIMMED_SCREEN: { flex: 1, justifyContent: 'center', paddingHorizontal: 3 * MARGIN_H, backgroundColor: BLACK_50 },
});
