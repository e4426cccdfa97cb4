import { memo, useEffect } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';
import { shallowEqual, useSelector, useStore } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { ONE_LINE_TEXT } from 'common-components/theme/styles';
import { getPhoneBookNameFromContact } from 'zelto-app-base/model/names';
import { isBlank } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

export interface UserNameProps {
  /** The signed-in user without one. */
  userId?: string;
  /** For people whom the phone doesn't know. */
  name?: string | null;
  numberOfLines?: number;
  ellipsizeMode?: 'head' | 'middle' | 'tail' | 'clip';
  disabled?: boolean;
  style?: StyleProp<TextStyle>;
  /** Opens the user's page without one. */
  onPress?(userId: string | undefined): void;
}

const idOf = (state: RootState, userId: string | undefined) => userId ?? selectUserId(state);

function contactOf(state: RootState, userId: string | undefined): Contact | undefined {
  const id = idOf(state, userId);
  return id ? selectContacts(state)?.get(id) : undefined;
}

/** Asks the service for a person without a name, once for each person shown. */
function useMissingProfile(userId: string | undefined): void {
  const { getState } = useStore<RootState>();
  const getUserProfiles = useOperation('getUserProfiles');
  useEffect(() => {
    const id = idOf(getState(), userId);
    if (id && isBlank(contactOf(getState(), userId)?.name)) getUserProfiles({ ids: [id] });
  }, [userId, getState, getUserProfiles]);
}

export const UserName = memo(function UserName(props: UserNameProps) {
  const { userId, name, numberOfLines, ellipsizeMode = 'middle', disabled = false, style, onPress } = props;
  const { knownName, isBlocked } = useSelector((state: RootState) => {
    const contact = contactOf(state, userId);
    return {
      knownName: getPhoneBookNameFromContact(contact, selectPhoneBook(state)),
      isBlocked: Boolean(contact?.blocking || contact?.blocked),
    };
  }, shallowEqual);
  useMissingProfile(userId);
  const openUserPage = useOperation('openUserPage');

  const shownName = [knownName, name].find((candidate) => !isBlank(candidate));
  const press = () => (onPress ? onPress(userId) : openUserPage({ id: userId }));
  return (
    <Text
      style={[style, numberOfLines === 1 && ONE_LINE_TEXT]}
      numberOfLines={numberOfLines}
      ellipsizeMode={ellipsizeMode}
      onPress={disabled || isBlocked ? undefined : press}
    >
      {isBlocked || !shownName ? commonLabels.zeltoUser : shownName}
    </Text>
  );
});
