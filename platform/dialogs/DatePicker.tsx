import type { MouseEvent } from 'react';
import './datePicker.css';

interface DatePickerProps {
  /** What the date means, for screen readers. */
  label?: string;
  value: Date;
  maximum?: Date;
  onOpen?(): void;
  /** Called with the start of the chosen day. */
  onChange(date: Date): void;
}

/** While a year is being typed, its first digits are a valid but very early year. */
const FIRST_YEAR = 1000;

/** The day in the format of date fields, in the phone's time zone. */
function toFieldText(date: Date): string {
  const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return `${String(year).padStart(4, '0')}-${String(month).padStart(2, '0')}-${String(day).padStart(2, '0')}`;
}

function fromFieldText(text: string): Date | undefined {
  const [year = 0, month = 1, day = 1] = text.split('-').map(Number);
  return year < FIRST_YEAR ? undefined : new Date(year, month - 1, day);
}

function openCalendar({ currentTarget }: MouseEvent<HTMLInputElement>) {
  try {
    currentTarget.showPicker();
  } catch {
    // browsers without it open the calendar by themselves
  }
}

/**
 * An invisible date field that fills the box around it, which shows the date. A touch opens the phone's calendar. The
 * field always stays mounted, since browsers don't report when the calendar is closed without a choice.
 */
export function DatePicker({ label, value, maximum, onOpen, onChange }: DatePickerProps) {
  return (
    <input
      type="date"
      aria-label={label}
      className="date-picker"
      defaultValue={toFieldText(value)}
      max={maximum && toFieldText(maximum)}
      onClick={openCalendar}
      onFocus={({ target }) => {
        target.value = toFieldText(value);
        onOpen?.();
      }}
      onChange={({ target }) => {
        // the calendar offers no later day, but one can be typed
        if (maximum && target.valueAsNumber > Date.parse(toFieldText(maximum))) target.value = toFieldText(maximum);
        const date = fromFieldText(target.value);
        if (date) onChange(date);
      }}
    />
  );
}
