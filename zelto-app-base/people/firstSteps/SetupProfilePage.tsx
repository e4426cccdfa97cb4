/*
 * Shows the profile form and holds the user back until picture, name, sex and interests are filled
 * in. The form and the bar below it aren't connected directly: `Next` reads the user's own contact
 * from the store and is enabled when the data there is complete. It then opens the contact step
 * or, on a device without a phone book, goes straight to the notification step.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { INPUT_BACKGROUND, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import type { Options } from 'platform/navigation';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { ProfileForm } from 'zelto-app-base/people/profile/ProfileForm';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectContactPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_UNAVAILABLE } from 'zelto-app-base/permissions/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { hints, tutorials } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { NextBar } from './NextBar';
import { openSetupContactScreen, openSetupNotificationScreen } from './openers';

/** Lists what is missing in the profile. */
function listMissing(own?: Contact): string[] {
  const { profilePicture, name, sex, interests } = commonLabels;
  // Each entry is the label if the value is missing and false if it is there; the filter removes
  // the false ones. With just name and sex missing, the result is those two labels in this order.
  // Without a contact all four are listed.
  return [!own?.avatarInfo && profilePicture, !own?.nameInfo && name, !own?.sex && sex, !own?.interests && interests].filter(
    (label) => label !== false,
  );
}

function Next() {
  const dispatch = useDispatch<Dispatch>();
  // The selector returns the contact itself and the list is built outside it. A new array from the
  // selector would differ each time and render this component after every store change.
  const missing = listMissing(useSelector((state: RootState) => selectContacts(state)?.get(selectUserId(state) ?? '')));
  const hasPhoneBook = useSelector(selectContactPermission) !== PERMISSION_UNAVAILABLE;
  // While something is missing, the labels are named in one line above the disabled bar, so the
  // user can see why it doesn't react.
  return (
    <>
      {missing.length ? (
        <Text role="status" style={styles.missing}>
          {hints.formatString(hints.stillMissing, missing.join(', ').toLowerCase())}
        </Text>
      ) : null}
      <NextBar
        disabled={missing.length > 0}
        onPress={() => dispatch(hasPhoneBook ? openSetupContactScreen() : openSetupNotificationScreen())}
      />
    </>
  );
}

/** First set-up step for new users. */
export class SetupProfilePage extends BaseScreen {
  /**
   * Unlike the later steps, this one has no button in the top bar, so it can't be skipped there.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: {
        component: { name: 'TextTitle', alignment: 'center', passProps: { text: tutorials.navigationTitle.setupProfile } },
      },
    },
  });

  override render() {
    // `Next` is outside the scroll view and stays in sight however long the form is. Taps persist,
    // so a button in the form reacts at the first touch even with the keyboard open.
    return (
      <View style={FULL_FLEX}>
        <ScrollView keyboardShouldPersistTaps="always" contentContainerStyle={styles.content}>
          <View style={styles.card}>
            <ProfileForm />
          </View>
        </ScrollView>
        <Next />
      </View>
    );
  }
}

/**
 * `overflow: 'hidden'` cuts the form off at the edge of its card.
 */
const styles = StyleSheet.create({
  content: { padding: MARGIN_H },
  card: { ...CARD_SHADOW_CONTAINER, overflow: 'hidden' },
  missing: {
    ...FLATTEN_STYLES.body2Text,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: 12,
    backgroundColor: INPUT_BACKGROUND,
    color: TEXT_BLACK_PRIMARY,
    textAlign: 'center',
  },
});
