/*
 * Draws one option of a group as a choice button with the radio role. It keeps no selection of its
 * own: the caller passes the group's current value, and a press hands back this option's value.
 */
import { memo } from 'react';
import { ChoiceButton, type ChoiceLook } from './ChoiceButton';

interface RadioButtonProps<Value extends string | number> extends ChoiceLook {
  /** The selected value of the group. */
  current?: string | number | null;
  value: Value;
  iconColor_checked?: string;
  iconColor_unchecked?: string;
  /** Also called if the value is already selected. */
  onPress(value: Value): void;
}

function RadioButtonView<Value extends string | number>({
  current,
  value,
  iconColor_checked = 'black',
  iconColor_unchecked = 'black',
  onPress,
  ...look
}: RadioButtonProps<Value>) {
  // Strict equality: a current of '1' doesn't check the option with the value 1, and null or
  // undefined checks none.
  const isChecked = current === value;
  return (
    <ChoiceButton
      {...look}
      role="radio"
      isChecked={isChecked}
      icon={isChecked ? 'circle-slice-8' : 'circle-outline'}
      color={isChecked ? iconColor_checked : iconColor_unchecked}
      onPress={() => onPress(value)}
    />
  );
}

/**
 * memo loses the type parameter, so the cast keeps Value inferred from the props.
 */
export const RadioButton = memo(RadioButtonView) as typeof RadioButtonView;
