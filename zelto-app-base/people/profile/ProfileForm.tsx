/*
 * Lets the user edit the own profile and sends each change at once. The form starts with the
 * changes that have not reached the service yet, and fills the gaps from the contact in the store
 * while rendering. A choice goes to the sender and into the held fields. If the service refuses
 * it, the sender's callback takes it out again, and the next render puts the contact's value in
 * its place.
 */
import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { shallowEqual, useSelector, useStore } from 'react-redux';
import { CheckBox } from 'common-components/forms/CheckBox';
import { RadioButton } from 'common-components/forms/RadioButton';
import { TextInputDialog } from 'common-components/forms/TextInputDialog';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FEMALE_COLOR, MALE_COLOR, PRIMARY, TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BOTTOM_GAP, MARGIN_H_LARGE, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { msFromIsoDate, toIsoDate } from 'zelto-app-base/model/dates';
import { GENDER_FEMALE, GENDER_MALE, type Gender } from 'zelto-app-base/model/domain';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { AvatarField } from './AvatarField';
import { BirthdayField, type BirthdayFieldProps } from './BirthdayField';
import { FIELD_BOX, FieldText, ProfileSection } from './ProfileSection';
import { leaveOut, type ProfileFields, selectUnsent } from './unsent';
import { useProfileSender } from './useProfileSender';

/**
 * Serves both the radio buttons and the check boxes. The gender is the value, the React key and
 * the icon name at once, and the label is a key of commonLabels.
 */
const GENDERS = [
  { gender: GENDER_MALE, label: 'sexMale', color: MALE_COLOR },
  { gender: GENDER_FEMALE, label: 'sexFemale', color: FEMALE_COLOR },
] as const;

const ICON_SIZE = 25;

/** Fills empty fields with data from the service. Never overwrites what the user has chosen. */
function fillFields(fields: ProfileFields, { name, sex, interests, dateOfBirth }: Partial<Contact> = {}): ProfileFields {
  // An empty name, sex or date counts as not filled in, hence the || operator. The interests need
  // ?? because an empty list is a choice too: a user who has unticked both boxes must not get the
  // old ones back.
  const filled: ProfileFields = {
    name: fields.name || name,
    sex: fields.sex || sex,
    interests: fields.interests ?? interests,
    dateOfBirth: fields.dateOfBirth || dateOfBirth,
  };
  // Returns the same object if nothing was added, since the caller sets the state whenever it gets
  // another one and would otherwise render without end. An object with only a name still differs
  // from the filled one with four keys, which costs one more pass and then settles.
  return shallowEqual(filled, fields) ? fields : filled;
}

interface ProfileFormProps extends Pick<BirthdayFieldProps, 'onComponentFocus'> {
  backgroundColor?: string;
  style?: StyleProp<ViewStyle>;
}

function OwnProfile({ backgroundColor = 'white', style, onComponentFocus }: ProfileFormProps) {
  // Undefined until the contact is in the store. The fields then stay empty and are filled by a
  // later render.
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(selectUserId(state) ?? ''));
  const { getState } = useStore<RootState>();
  // Read once at mount, without a subscription, so later changes to the unsent fields in the store
  // do not reach the form this way.
  const [held, setHeld] = useState(() => selectUnsent(getState()));
  // A refusal can arrive after further edits, so it is applied to the latest fields and not to
  // those of the render that sent the change.
  const { send, sendBirthday } = useProfileSender((refused) => setHeld((latest) => leaveOut(latest, refused)));
  const fields = fillFields(held, contact);
  // Setting the state during rendering makes React start again at once, before the empty fields
  // are drawn. It also fixes the values: once a name is held, a newer one from the service does
  // not replace it.
  if (fields !== held) setHeld(fields);
  // The empty list is for display only. The held interests stay undefined, so the service's data
  // can still fill them.
  const { name, sex, interests = [], dateOfBirth } = fields;
  // Builds on the fields of this render, so a second call in the same event would undo the first.
  // Each handler therefore calls it once.
  const change = (choice: ProfileFields) => setHeld({ ...fields, ...choice });

  function onChangeName(text: string) {
    // Confirming a blank name changes nothing, and the previous name stays.
    if (isBlank(text)) return;
    send({ name: text });
    change({ name: text });
  }
  function onRadioButton(gender: Gender) {
    send({ sex: gender });
    change({ sex: gender });
  }
  function onCheckBox(genders: readonly string[]) {
    // The check box passes the whole new list and not just the box that was touched, so it can
    // replace the old list.
    send({ interests: [...genders] });
    change({ interests: [...genders] });
  }
  function onDateChange(time: number) {
    // kept as a date, because its start is on another day in other time zones
    const date = toIsoDate(time)!;
    // The same date string is sent and held. It is turned back into milliseconds only for
    // BirthdayField.
    sendBirthday(date);
    change({ dateOfBirth: date });
  }

  // The picture is not among the held fields: AvatarField sends it itself and needs only the
  // contact's revision from here.
  return (
    <View style={[styles.form, { backgroundColor }, style]}>
      <AvatarField revision={contact?.revision} />
      <ProfileSection label={commonLabels.name}>
        <TextInputDialog
          titleDialog={commonLabels.editName}
          initText={name}
          titleButtonRight={commonLabels.done}
          textInputProps={{ autoCapitalize: 'words', placeholder: commonLabels.enterName }}
          hitSlop={null}
          style={FIELD_BOX}
          onGetText={onChangeName}
        >
          <FieldText text={toInlineText(name)} placeholder={commonLabels.enterName} />
        </TextInputDialog>
      </ProfileSection>
      <ProfileSection label={commonLabels.sex} role="radiogroup">
        <View style={styles.choices}>
          {GENDERS.map(({ gender, label, color }) => (
            <RadioButton
              key={gender}
              current={sex}
              value={gender}
              accessibilityLabel={commonLabels[label]}
              iconSize={ICON_SIZE}
              iconColor_checked={PRIMARY}
              iconColor_unchecked={TEXT_BLACK_SECONDARY}
              activeOpacity={1}
              onPress={onRadioButton}
            >
              <AppIcon name={gender} size={ICON_SIZE} color={sex === gender ? color : TEXT_BLACK_HINT_DISABLE} />
            </RadioButton>
          ))}
        </View>
      </ProfileSection>
      <ProfileSection label={commonLabels.interests} role="group">
        <View style={styles.choices}>
          {GENDERS.map(({ gender, label, color }) => (
            <CheckBox<readonly string[]>
              key={gender}
              current={interests}
              value={gender}
              accessibilityLabel={commonLabels[label]}
              iconShape="square"
              iconSize={ICON_SIZE}
              colorIcon_checked={PRIMARY}
              colorIcon_unchecked={TEXT_BLACK_SECONDARY}
              activeOpacity={1}
              onPress={onCheckBox}
            >
              <AppIcon name={gender} size={ICON_SIZE} color={interests.includes(gender) ? color : TEXT_BLACK_HINT_DISABLE} />
            </CheckBox>
          ))}
        </View>
      </ProfileSection>
      <BirthdayField
        birthday={dateOfBirth ? msFromIsoDate(dateOfBirth) : undefined}
        onDateChange={onDateChange}
        onComponentFocus={onComponentFocus}
      />
    </View>
  );
}

/** Form for the user's own profile. Each change is sent at once. */
export function ProfileForm(props: ProfileFormProps) {
  // the key resets the form when another user signs in
  return <OwnProfile key={useSelector(selectUserId)} {...props} />;
}

const styles = StyleSheet.create({
  form: { gap: MARGIN_H_LARGE, padding: MARGIN_H_MEDIUM, paddingBottom: BOTTOM_GAP },
  choices: { flexDirection: 'row', gap: 2 * MARGIN_H_LARGE, paddingVertical: MARGIN_V },
});
