/*
 * Shows a person's name as pressable text and asks for the profile if the name is missing. One
 * selector gathers id, name and both flags from the store; the request and the text are driven by
 * its result. A blocked person gets no press handler, and an empty name is replaced by the general
 * label.
 */
import { memo } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { ONE_LINE_TEXT } from 'common-components/theme/styles';
import { toInlineText } from 'zelto-app-base/model/text';
import { isBlocked, selectPersonName } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { isProfileMissing, useProfileRequest } from './useMissingProfile';

interface UserNameProps {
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

/**
 * Returns a new object on each call, so it has to be compared with shallowEqual; by identity the
 * text would be drawn again after every change in the store.
 */
function selectNamed(state: RootState, userId: string | undefined, sentName: string | null | undefined) {
  const id = userId ?? selectUserId(state);
  return {
    id,
    name: selectPersonName(state, id, sentName),
    isHidden: isBlocked(state, id),
    isMissing: isProfileMissing(state, id),
  };
}

export const UserName = memo(function UserName(props: UserNameProps) {
  const { userId, name, numberOfLines, ellipsizeMode = 'middle', disabled = false, style, onPress } = props;
  const named = useSelector((state: RootState) => selectNamed(state, userId, name), shallowEqual);
  useProfileRequest(named.id, named.isMissing);
  const openUserPage = useOperation('openUserPage');

  // The handler gets the userId prop as it was given, which is undefined if the name stands for
  // the signed-in user by default.
  const press = onPress ?? ((pressed) => void openUserPage({ id: pressed }));
  return (
    <Text
      style={[style, numberOfLines === 1 && ONE_LINE_TEXT]}
      numberOfLines={numberOfLines}
      ellipsizeMode={ellipsizeMode}
      onPress={disabled || named.isHidden ? undefined : () => press(userId)}
    >
      {toInlineText(named.name) || commonLabels.zeltoUser}
    </Text>
  );
});
