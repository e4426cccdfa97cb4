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
import { isProfileMissing, useProfileRequest } from './useMissingProfile';

export interface UserNameProps {
  /** Defaults to the signed-in user. */
  userId?: string;
  /** Fallback if the phone doesn't know the person. */
  name?: string | null;
  numberOfLines?: number;
  ellipsizeMode?: 'head' | 'middle' | 'tail' | 'clip';
  disabled?: boolean;
  style?: StyleProp<TextStyle>;
  /** By default opens the person's page. */
  onPress?(userId: string | undefined): void;
}

function selectNamed(state: RootState, userId: string | undefined) {
  const id = userId ?? selectUserId(state);
  const contact = id ? selectContacts(state)?.get(id) : undefined;
  return {
    id,
    knownName: getPhoneBookNameFromContact(contact, selectPhoneBook(state)),
    isBlocked: Boolean(contact?.blocking || contact?.blocked),
    isMissing: isProfileMissing(state, id),
  };
}

function wordName({ knownName, isBlocked }: Pick<ReturnType<typeof selectNamed>, 'knownName' | 'isBlocked'>, name?: string | null) {
  const shownName = [knownName, name].find((candidate) => !isBlank(candidate));
  return isBlocked || !shownName ? commonLabels.zeltoUser : toInlineText(shownName);
}

/** The displayed name, for simplified rows that don't use this component. */
export const selectShownName = (state: RootState, userId: string | undefined, name?: string | null): string =>
  wordName(selectNamed(state, userId), name);

export const UserName = memo(function UserName(props: UserNameProps) {
  const { userId, name, numberOfLines, ellipsizeMode = 'middle', disabled = false, style, onPress } = props;
  const named = useSelector((state: RootState) => selectNamed(state, userId), shallowEqual);
  useProfileRequest(named.id, named.isMissing);
  const openUserPage = useOperation('openUserPage');

  const press = onPress ?? ((pressed) => void openUserPage({ id: pressed }));
  return (
    <Text
      style={[style, numberOfLines === 1 && ONE_LINE_TEXT]}
      numberOfLines={numberOfLines}
      ellipsizeMode={ellipsizeMode}
      onPress={disabled || named.isBlocked ? undefined : () => press(userId)}
    >
      {wordName(named, name)}
    </Text>
  );
});
