import { memo } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { ONE_LINE_TEXT } from 'common-components/theme/styles';
import { getPhoneBookNameFromContact } from 'zelto-app-base/model/names';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { useMissingProfile } from './useMissingProfile';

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

export const UserName = memo(function UserName(props: UserNameProps) {
  const { userId, name, numberOfLines, ellipsizeMode = 'middle', disabled = false, style, onPress } = props;
  const { id, knownName, isBlocked } = useSelector((state: RootState) => {
    const shownId = userId ?? selectUserId(state);
    const contact = shownId ? selectContacts(state)?.get(shownId) : undefined;
    return {
      id: shownId,
      knownName: getPhoneBookNameFromContact(contact, selectPhoneBook(state)),
      isBlocked: Boolean(contact?.blocking || contact?.blocked),
    };
  }, shallowEqual);
  useMissingProfile(id);
  const openUserPage = useOperation('openUserPage');

  const shownName = [knownName, name].find((candidate) => !isBlank(candidate));
  const press = onPress ?? ((pressed) => void openUserPage({ id: pressed }));
  return (
    <Text
      style={[style, numberOfLines === 1 && ONE_LINE_TEXT]}
      numberOfLines={numberOfLines}
      ellipsizeMode={ellipsizeMode}
      onPress={disabled || isBlocked ? undefined : () => press(userId)}
    >
      {isBlocked || !shownName ? commonLabels.zeltoUser : toInlineText(shownName)}
    </Text>
  );
});
