import { useState } from 'react';
import { Touchable } from 'common-components/touch/Touchable';
import { DatePicker } from 'platform/dialogs/DatePicker';
import { animateNextLayout } from 'platform/layout';
import { MIN_AGE_REQUIRED } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { FIELD_BOX, FieldText, ProfileSection } from './ProfileSection';

/** The day on which somebody was born who is just old enough today. */
function findLatest(): Date {
  const date = new Date();
  date.setFullYear(date.getFullYear() - MIN_AGE_REQUIRED);
  return date;
}

function describe(time?: number): string | undefined {
  if (time === undefined) return undefined;
  const date = new Date(time);
  return `${date.getDate()}-${date.getMonth() + 1}-${date.getFullYear()}`;
}

interface BirthdayFieldProps {
  /** The start of the day, in ms. */
  birthday?: number;
  onDateChange(birthday: number): void;
}

export function BirthdayField({ birthday, onDateChange }: BirthdayFieldProps) {
  const [isOpen, setOpen] = useState(false);
  const latest = findLatest();

  function toggle() {
    animateNextLayout();
    setOpen(!isOpen);
  }
  function change(date?: Date) {
    if (!date || DeviceInfo.isAndroid) setOpen(false);
    if (date) onDateChange(Math.min(date.getTime(), new Date(latest).setHours(0, 0, 0, 0)));
  }

  return (
    <ProfileSection label={commonLabels.birthday}>
      <Touchable accessibilityState={{ expanded: isOpen }} hitSlop={null} style={FIELD_BOX} onPress={toggle}>
        <FieldText text={describe(birthday)} placeholder={hints.setupBirthday} />
      </Touchable>
      {isOpen ? <DatePicker value={new Date(birthday ?? latest)} maximum={latest} onChange={change} /> : null}
    </ProfileSection>
  );
}
