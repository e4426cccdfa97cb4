/*
 * Shows one option of a selection as a check box. `readCheck` derives from the selection both the
 * present state and the selection after a press, and `ChoiceButton` draws it. A press only reports
 * the new selection, so the box changes once the caller passes that back as `current`.
 */
import { memo } from 'react';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { readCheck, type CheckValue } from './choice';
import { ChoiceButton, type ChoiceLook } from './ChoiceButton';

/**
 * The checked icon comes first in each pair; the index in the render relies on this order.
 */
const ICONS = {
  circle: ['checkbox-marked-circle', 'circle-outline'],
  square: ['checkbox-marked', 'checkbox-blank-outline'],
  toggle: ['toggle-switch', 'toggle-switch-off'],
} as const;

interface CheckBoxProps<Value extends CheckValue> extends ChoiceLook {
  /** The current selection, owned by the caller. */
  current?: Value | null;
  /** The part of the selection that this box belongs to. */
  value?: string;
  iconShape?: keyof typeof ICONS;
  colorIcon_checked?: string;
  colorIcon_unchecked?: string;
  /** Receives the selection after the press. */
  onPress(next: Value): void;
}

function CheckBoxView<Value extends CheckValue>({
  current,
  value,
  iconShape = 'circle',
  colorIcon_checked = 'black',
  colorIcon_unchecked = 'black',
  onPress,
  ...look
}: CheckBoxProps<Value>) {
  // `next` is computed in the render, so two presses before the next render report the same
  // selection.
  const { isChecked, next } = readCheck(current, value);
  return (
    <ChoiceButton
      {...look}
      role="checkbox"
      isChecked={isChecked}
      icon={lookUp(ICONS, iconShape)?.[isChecked ? 0 : 1]}
      color={isChecked ? colorIcon_checked : colorIcon_unchecked}
      onPress={() => onPress(next as Value)}
    />
  );
}

export const CheckBox = memo(CheckBoxView) as typeof CheckBoxView;
