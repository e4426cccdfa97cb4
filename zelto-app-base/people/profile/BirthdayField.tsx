/*
 * Shows the date of birth and lets the user choose another in a calendar, no later than the
 * minimum age allows. The chosen date is not kept here: it goes to onDateChange, and the text
 * changes once the parent passes it back as birthday. Opening the calendar also starts a timer,
 * after which the section is measured and its position reported.
 */
import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { currentTime } from 'platform/clock';
import { DatePicker } from 'platform/dialogs/DatePicker';
import { measure, type Measured } from 'platform/layout';
import { MIN_AGE_REQUIRED } from 'zelto-app-base/model/appConstants';
import { hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { FIELD_BOX, FieldText, ProfileSection } from './ProfileSection';

/** The latest allowed date of birth: exactly the minimum age today. */
function findLatest(): Date {
  const date = new Date(currentTime());
  date.setFullYear(date.getFullYear() - MIN_AGE_REQUIRED);
  return date;
}

/**
 * Compares with undefined because 0 is a valid time in 1970. Months count from 0, so 1 June 1970
 * becomes 1-6-1970.
 */
function describe(time?: number): string | undefined {
  if (time === undefined) return undefined;
  const date = new Date(time);
  return `${date.getDate()}-${date.getMonth() + 1}-${date.getFullYear()}`;
}

/** Time for the layout to settle after the calendar has opened, in ms. */
const LAYOUT_TIME = 100;

export interface BirthdayFieldProps {
  /** Start of the day, in ms. */
  birthday?: number;
  /**
   * Receives at most the start of the latest allowed day. If that limit is 5 May at 14:30 and the
   * picker returns the same moment, the parent gets 5 May at 0:00.
   */
  onDateChange(birthday: number): void;
  /** Receives the position of the section after the calendar has opened. */
  onComponentFocus?(place: Measured): void;
}

export function BirthdayField({ birthday, onDateChange, onComponentFocus }: BirthdayFieldProps) {
  const section = useRef<View>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  // Computed at each render, so the limit moves on when the app stays open past midnight.
  const latest = findLatest();
  const text = describe(birthday);

  async function tellPlace() {
    const place = await measure(section.current);
    if (place) onComponentFocus?.(place);
  }
  return (
    <ProfileSection ref={section} label={commonLabels.birthday}>
      <View style={FIELD_BOX}>
        <FieldText text={text} placeholder={hints.setupBirthday} />
        <DatePicker
          label={text ? commonLabels.birthday : `${commonLabels.birthday}. ${hints.setupBirthday}`}
          value={new Date(birthday ?? latest)}
          maximum={latest}
          onOpen={() => {
            // Reopening within 100 ms restarts the wait, so the position is reported once.
            clearTimeout(timer.current);
            timer.current = setTimeout(() => void tellPlace(), LAYOUT_TIME);
          }}
          onChange={(date) => onDateChange(Math.min(date.getTime(), new Date(latest).setHours(0, 0, 0, 0)))}
        />
      </View>
    </ProfileSection>
  );
}
