/*
 * Draws a picked contact as a chip with avatar and name, and hands the contact's id back when the
 * chip is pressed. The name comes from the contact passed in, while the session token and the
 * avatar's revision are read from the store.
 */
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_LARGE, PADDING_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

interface ChosenContactProps {
  contact: Contact;
  onPress(id: string): void;
}

export function ChosenContact({ contact: { id, name }, onPress }: ChosenContactProps) {
  const token = useSelector(selectToken);
  // The contact in the props may have been kept since it was picked, so its own revision could be
  // outdated. Undefined while the store has no such contact.
  const changeKey = useSelector((state: RootState) => selectContacts(state)?.get(id)?.revision);
  return (
    <Touchable hitSlop={null} style={styles.chip} data={id} onPress={onPress}>
      <UserAvatar userId={id} token={token} size={AVATAR_SIZE_LARGE} changeKey={changeKey} />
      <UserName userId={id} name={name} numberOfLines={1} ellipsizeMode="tail" disabled style={styles.name} />
    </Touchable>
  );
}

/**
 * The width doesn't depend on the name, so all chips are equally wide and a longer name ends in an
 * ellipsis.
 */
const styles = StyleSheet.create({
  // wide enough for three short words, like many Vietnamese names
  chip: { width: AVATAR_SIZE_LARGE + 2 * PADDING_H, alignItems: 'center', gap: 4 },
  name: { ...FLATTEN_STYLES.captionText, maxWidth: '100%', color: TEXT_BLACK_SECONDARY },
});
