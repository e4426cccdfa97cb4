/*
 * Draws a mentioned person's name as pressable text. The outer component draws nothing without a
 * tag, so the hooks of the inner one run only with a tag at hand. The inner one reads name and
 * relation from the store, has a missing profile looked up by id, and derives colour, weight and
 * press action from what it found. When the contact arrives in the store, the selector gives a new
 * result and the span redraws itself.
 */
import { memo } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { useMissingProfile } from 'common-components/people/useMissingProfile';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BODY1_TEXT, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { PeopleTag } from 'zelto-app-base/model/peopleTags';
import { toInlineText } from 'zelto-app-base/model/text';
import { isBlocked, selectContacts, selectPersonName } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

interface PeopleTagSpanProps {
  tagInfo?: Partial<PeopleTag>;
  style?: StyleProp<TextStyle>;
  peopleTagStyle?: StyleProp<TextStyle>;
  /** Used for people who are neither the user nor a friend. */
  color?: string;
  meTagColor?: string;
  /** Used for friends. */
  peopleTagColor?: string;
  numberOfLines?: number;
  disabled?: boolean;
  /** Opens the person's page by default. */
  onPress?(tagInfo: Partial<PeopleTag>): void;
}

const PROFILE_CHECK_INTERVAL = 3 * TIME_SEC;

/** The name to show, and the person's relation to the user. */
function selectPerson(state: RootState, { id, name = '' }: Partial<PeopleTag>) {
  // A tag without an id, or with one that isn't among the contacts, keeps its own name and gets no
  // relation, so it ends up in the plain `color`. If the tag has no name either, the span is empty
  // until the contact is known.
  const contact = id ? selectContacts(state)?.get(id) : undefined;
  if (!contact) return { name };
  const { isMe, isFriend } = contact;
  return { name: selectPersonName(state, id, name) || commonLabels.zeltoUser, isHidden: isBlocked(state, id), isMe, isFriend };
}

function PeopleTagText({ tagInfo = {}, color = TEXT_BLACK_PRIMARY, ...props }: PeopleTagSpanProps) {
  const { meTagColor, peopleTagColor, style, peopleTagStyle, numberOfLines, disabled, onPress } = props;
  const { id } = tagInfo;
  // `selectPerson` builds a new object on each call. Without `shallowEqual`, each change of the
  // store would redraw the mention.
  const { name, isHidden, isMe, isFriend } = useSelector((state: RootState) => selectPerson(state, tagInfo), shallowEqual);
  useMissingProfile(id, PROFILE_CHECK_INTERVAL);
  const openUserPage = useOperation('openUserPage');

  // The user comes before friends. A colour that wasn't given falls through: a friend without
  // `peopleTagColor` gets `color`.
  const relationColor = (isMe && meTagColor) || (isFriend && peopleTagColor) || color;
  const look = isHidden ? { color } : [{ color: relationColor }, FONT_WEIGHT_500_STYLE];
  const openPage = id ? () => void openUserPage({ id }) : undefined;
  // A given `onPress` replaces the page and works even for tags without an id. The default needs
  // an id; without one there is nothing to press.
  const press = onPress ? () => onPress(tagInfo) : openPage;
  return (
    <PressableText
      style={[BODY1_TEXT, look, style, peopleTagStyle]}
      numberOfLines={numberOfLines}
      onPress={disabled || isHidden ? undefined : press}
    >
      {toInlineText(name)}
    </PressableText>
  );
}

/** A mention of a person, with the name from the user's phone book if there is one. */
export const PeopleTagSpan = memo(function PeopleTagSpan(props: PeopleTagSpanProps) {
  return props.tagInfo ? <PeopleTagText {...props} /> : null;
});
