/*
 * Puts the profile form under a heading in a scrolling card.
 */
import { ScrollView } from 'platform/lists';
import { ProfileForm } from 'zelto-app-base/people/profile/ProfileForm';
import { commonLabels } from 'zelto-app-base/strings/common';
import { CardHeader, CardPage, type HomeCardProps } from './CardPage';

/** Lets the user complete their profile on the card. */
export function AccountInfoCard({ style }: HomeCardProps) {
  // With taps persisting, a button in the form reacts to the first touch even while the keyboard
  // is open.
  return (
    <CardPage style={style}>
      <ScrollView keyboardShouldPersistTaps="always">
        <CardHeader text={commonLabels.updateProfile} />
        <ProfileForm />
      </ScrollView>
    </CardPage>
  );
}
