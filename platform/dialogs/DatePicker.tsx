import { useEffect, useRef, type CSSProperties } from 'react';
import { device } from 'platform/device';

export interface DatePickerProps {
  /** What the date means, for screen readers. */
  label?: string;
  value: Date;
  maximum?: Date;
  /** Called with the start of the chosen day, or with undefined if the picker was dismissed. */
  onChange(date?: Date): void;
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

/** The browser's date field. Opens the phone's calendar by itself if the browser allows it. */
export function DatePicker({ label, value, maximum, onChange }: DatePickerProps) {
  const field = useRef<HTMLInputElement>(null);
  useEffect(() => {
    field.current?.focus();
    try {
      field.current?.showPicker();
    } catch {
      // only allowed soon after a touch; otherwise the next touch on the field opens it
    }
  }, []);
  return (
    <input
      ref={field}
      type="date"
      aria-label={label}
      defaultValue={toFieldText(value)}
      max={maximum && toFieldText(maximum)}
      onChange={({ target }) => {
        // the calendar offers no later day, but one can be typed
        if (maximum && target.valueAsNumber > Date.parse(toFieldText(maximum))) target.value = toFieldText(maximum);
        const date = fromFieldText(target.value);
        if (date) onChange(date);
      }}
      // on iPhones the picker stays until the caller removes it
      onBlur={device.system === 'ios' ? undefined : () => onChange()}
      style={style}
    />
  );
}

const style: CSSProperties = {
  alignSelf: 'stretch',
  minHeight: 48,
  margin: '8px 0',
  padding: '0 16px',
  border: '1px solid rgba(0, 0, 0, 0.2)',
  borderRadius: 10,
  color: 'inherit',
  background: 'white',
  fontFamily: 'system-ui, sans-serif',
  fontSize: 17,
};
