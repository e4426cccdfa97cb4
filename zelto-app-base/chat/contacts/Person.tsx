/*
 * Holds the parts that contact rows are built from. `PersonRow` sets the height, spacing and
 * divider, and `Person` fills in the avatar, badge and name. `PassingPerson` stands in for both
 * during fast scrolling, and takes its name from the same `selectName`, so the text doesn't change
 * when the full row replaces it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { PassingRow } from 'common-components/people/PassingContact';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { BORDER, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_CONVERSATION, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { getPhoneBookNameFromContact } from 'zelto-app-base/model/names';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Leaves 8 above and 8 below the centred avatar. `LoadedPeople` gives this number to the list as a
 * fixed size, so a row must not grow with its content.
 */
export const ROW_HEIGHT = AVATAR_SIZE_CONVERSATION + 16;

/** Unlike in other lists, blocked people keep their names here. */
const selectName = (state: RootState, contact: Contact | undefined): string =>
  toInlineText(getPhoneBookNameFromContact(contact, selectPhoneBook(state))) || commonLabels.zeltoUser;

/** A person's picture and name. Blocked people are shown too. */
export function Person({ contact, badge }: { contact: Contact; badge: ReactNode }) {
  const token = useSelector(selectToken);
  // The selector returns a string, so a change of the phone book renders this person again only if
  // the resulting name differs.
  const name = useSelector((state: RootState) => selectName(state, contact));
  return (
    <>
      <View>
        <UserAvatar userId={contact.id} token={token} changeKey={contact.revision} size={AVATAR_SIZE_CONVERSATION} />
        <View style={styles.badge}>{badge}</View>
      </View>
      <Text numberOfLines={2} ellipsizeMode="middle" style={styles.name}>
        {name}
      </Text>
    </>
  );
}

/** Layout of a row with a person and its buttons. */
export function PersonRow({ children }: { children: ReactNode }) {
  // The divider is positioned absolutely, so it takes up neither height nor a gap beside the last
  // button.
  return (
    <View style={styles.row}>
      {children}
      <View style={styles.divider} />
    </View>
  );
}

/** Simple placeholder for a row while the list scrolls fast. */
export function PassingPerson({ id }: { id: string }) {
  // Reads the state once instead of subscribing, which keeps the placeholder cheap. A later change
  // of the name doesn't update it.
  const state = useStore<RootState>().getState();
  const name = selectName(state, selectContacts(state)?.get(id));
  return <PassingRow title={name} avatarSize={AVATAR_SIZE_CONVERSATION} style={styles.row} />;
}

/**
 * The divider starts below the name, after padding, avatar and gap: with an avatar of 48 and
 * margins of 12, at 12 + 48 + 12 = 72.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, height: ROW_HEIGHT, paddingHorizontal: MARGIN_H },
  badge: { position: 'absolute', right: 0, bottom: 0 },
  name: { ...FLATTEN_STYLES.subtitle1Text, flex: 1, color: TEXT_BLACK_PRIMARY },
  divider: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: AVATAR_SIZE_CONVERSATION + 2 * MARGIN_H,
    height: StyleSheet.hairlineWidth,
    backgroundColor: BORDER,
  },
});
