import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FULL_FLEX } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import type { Options } from 'platform/navigation';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { ProfileForm } from 'zelto-app-base/people/profile/ProfileForm';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { NextBar } from './NextBar';
import { openSetupContactScreen } from './openers';

/** Whether the service knows all that others need to know. */
function isComplete(state: RootState): boolean {
  const own = selectContacts(state)?.get(selectUserId(state) ?? '');
  return Boolean(own?.avatarInfo && own.nameInfo && own.sex && own.interests);
}

function Next() {
  return <NextBar disabled={!useSelector(isComplete)} onPress={openSetupContactScreen} />;
}

/** The first step of somebody who is new. */
export class SetupProfilePage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: tutorials.navigationTitle.setupProfile } } },
    },
  });

  override render() {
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

const styles = StyleSheet.create({
  content: { padding: MARGIN_H },
  card: { ...CARD_SHADOW_CONTAINER, overflow: 'hidden' },
});
