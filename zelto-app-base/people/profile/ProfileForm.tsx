import { debounce } from 'es-toolkit';
import { useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ButtonCaption } from 'common-components/buttons/ButtonCaption';
import { MediaPickerButton, type PickedMedia } from 'common-components/composer/MediaPickerButton';
import { CheckBox } from 'common-components/forms/CheckBox';
import { RadioButton } from 'common-components/forms/RadioButton';
import { TextInputDialog } from 'common-components/forms/TextInputDialog';
import { AppIcon } from 'common-components/icons/AppIcon';
import { UserAvatar } from 'common-components/people/UserAvatar';
import {
  FEMALE_COLOR,
  MALE_COLOR,
  PRIMARY,
  PRIMARY_DARK,
  TEXT_BLACK_HINT_DISABLE,
  TEXT_BLACK_SECONDARY,
  WHITE_60,
} from 'common-components/theme/colors';
import { AVATAR_SIZE_LARGE, MARGIN_H_LARGE, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { alert } from 'platform/dialogs';
import { detectFaces } from 'platform/mediaLibrary';
import { msFromIsoDate, toIsoDate } from 'zelto-app-base/model/dates';
import { GENDER_FEMALE, GENDER_MALE, TIME_SEC, type Gender } from 'zelto-app-base/model/domain';
import { isBlank } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { alertStrings, hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { BirthdayField } from './BirthdayField';
import { updateAccountInfo } from './operations';
import { FIELD_BOX, FieldText, ProfileSection } from './ProfileSection';

const GENDERS = [
  { gender: GENDER_MALE, label: 'sexMale', color: MALE_COLOR },
  { gender: GENDER_FEMALE, label: 'sexFemale', color: FEMALE_COLOR },
] as const;

const ICON_SIZE = 25;
const AVATAR_SIZE = 2 * AVATAR_SIZE_LARGE;
/** Whoever turns the calendar's wheels passes many days. */
const BIRTHDAY_PAUSE = 5 * TIME_SEC;

/** The picture, changed for one in which a face is found. */
function AvatarField({ contact }: { contact?: Contact }) {
  const userId = useSelector(selectUserId);
  const token = useSelector(selectToken);
  const dispatch = useDispatch<Dispatch>();
  /** On its way to the service. */
  const [picked, setPicked] = useState<PickedMedia>();

  async function change([avatarFile]: PickedMedia[]) {
    if (!avatarFile?.url) return;
    setPicked(avatarFile);
    const found = await detectFaces(avatarFile.url).catch(() => undefined);
    if (found?.faces.length) {
      await dispatch(updateAccountInfo({ avatarFile }));
    } else {
      const { invalidAvatar, avatarDescription } = alertStrings;
      alert({ title: invalidAvatar, message: avatarDescription, buttons: [{ text: commonLabels.close }] });
    }
    setPicked(undefined);
  }

  return (
    <View style={styles.avatarField}>
      <MediaPickerButton
        cropping
        circleCropping
        accessibilityLabel={hints.setupAvatar}
        style={styles.avatarButton}
        onPickMedias={(medias) => void change(medias)}
      >
        <View>
          <UserAvatar uri={picked?.url} userId={userId} token={token} changeKey={contact?.revision} size={AVATAR_SIZE} />
          {picked ? (
            <View style={styles.busy}>
              <ActivityIndicator color={PRIMARY} size="large" />
            </View>
          ) : null}
        </View>
        <ButtonCaption text={commonLabels.change} color={PRIMARY_DARK} />
      </MediaPickerButton>
      <Text style={styles.hint}>{hints.changeAvatar}</Text>
    </View>
  );
}

/** What the user has chosen here. Until then the fields show what the service has told. */
type Chosen = Partial<Pick<Contact, 'name' | 'sex' | 'interests'>> & { birthday?: number };

const toFlags = (interests: readonly string[]): Record<Gender, 0 | 1> => ({
  male: interests.includes(GENDER_MALE) ? 1 : 0,
  female: interests.includes(GENDER_FEMALE) ? 1 : 0,
});

/** Sends a birthday once it stands still, and at the latest when the form goes. */
function useBirthdaySender() {
  const dispatch = useDispatch<Dispatch>();
  const send = useMemo(
    () =>
      debounce((birthday: number) => {
        void dispatch(updateAccountInfo({ dateOfBirth: toIsoDate(birthday) ?? undefined }));
      }, BIRTHDAY_PAUSE),
    [dispatch],
  );
  useEffect(() => () => send.flush(), [send]);
  return send;
}

interface ProfileFormProps {
  backgroundColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** The user's own profile. Each change is sent at once. */
export function ProfileForm({ backgroundColor = 'white', style }: ProfileFormProps) {
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(selectUserId(state) ?? ''));
  const dispatch = useDispatch<Dispatch>();
  const [chosen, setChosen] = useState<Chosen>({});
  const sendBirthday = useBirthdaySender();
  const { name, sex, interests = [], birthday } = {
    name: contact?.name,
    sex: contact?.sex,
    interests: contact?.interests,
    birthday: contact?.dateOfBirth ? msFromIsoDate(contact.dateOfBirth) : undefined,
    ...chosen,
  };
  const choose = (choice: Chosen) => setChosen({ ...chosen, ...choice });

  function changeName(text: string) {
    if (isBlank(text)) return;
    void dispatch(updateAccountInfo({ name: text }));
    choose({ name: text });
  }
  function changeSex(gender: Gender) {
    void dispatch(updateAccountInfo({ sex: gender }));
    choose({ sex: gender });
  }
  function changeInterests(genders: readonly string[]) {
    void dispatch(updateAccountInfo({ interests: toFlags(genders) }));
    choose({ interests: [...genders] });
  }
  function changeBirthday(time: number) {
    sendBirthday(time);
    choose({ birthday: time });
  }

  return (
    <View style={[styles.form, { backgroundColor }, style]}>
      <AvatarField contact={contact} />
      <ProfileSection label={commonLabels.name}>
        <TextInputDialog
          titleDialog={commonLabels.editName}
          initText={name}
          titleButtonRight={commonLabels.done}
          textInputProps={{ autoCapitalize: 'words', placeholder: commonLabels.enterName }}
          hitSlop={null}
          style={FIELD_BOX}
          onGetText={changeName}
        >
          <FieldText text={name} placeholder={commonLabels.enterName} />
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
              onPress={changeSex}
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
              onPress={changeInterests}
            >
              <AppIcon
                name={gender}
                size={ICON_SIZE}
                color={interests.includes(gender) ? color : TEXT_BLACK_HINT_DISABLE}
              />
            </CheckBox>
          ))}
        </View>
      </ProfileSection>
      <BirthdayField birthday={birthday} onDateChange={changeBirthday} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: MARGIN_H_LARGE, padding: MARGIN_H_MEDIUM },
  avatarField: { alignItems: 'center', gap: MARGIN_V },
  avatarButton: { alignItems: 'center', gap: MARGIN_V },
  busy: {
    ...FLATTEN_STYLES.fillFullCenterAll,
    borderRadius: AVATAR_SIZE,
    backgroundColor: WHITE_60,
  },
  hint: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  choices: { flexDirection: 'row', gap: 2 * MARGIN_H_LARGE, paddingVertical: MARGIN_V },
});
