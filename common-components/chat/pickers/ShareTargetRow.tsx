/*
 * Draws one share target as a full row, as a simplified row for fast scrolling, or as an avatar
 * alone. All three first work out whether a single person is behind the target, since people are
 * shown by user id and groups and rooms by their own title and picture. The full versions
 * subscribe to the store, while the simplified one reads it just once per render.
 */
import { memo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { GroupAvatar } from 'common-components/chat/GroupAvatar';
import { PassingRow } from 'common-components/people/PassingContact';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { selectPartnerId } from 'zelto-app-base/chat/conversations/selectors';
import { CONVERSATION_TYPE_USER_ROOMS } from 'zelto-app-base/model/domain';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectShownName } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { ChoiceMark, WITHOUT_MARK } from './ChoiceMark';
import type { ShareTarget } from './shareTargets';

/** The person behind the target, if it is a single person. */
function selectPersonId(state: RootState, { type, data }: ShareTarget): string | undefined {
  // A contact's id is the user's id, so no lookup is needed.
  if (type === 'contact') return data.id;
  // Only a conversation can have a partner. Rooms give undefined even if they belong to one user,
  // so they keep their own title.
  return type === 'conversation' ? selectPartnerId(state, data.id) : undefined;
}

const usePersonId = (target: ShareTarget) => useSelector((state: RootState) => selectPersonId(state, target));

/**
 * Title for targets that aren't shown by user id. A room with a blank title becomes the chatRoom
 * label, and a conversation the chatGroup label.
 */
const titleOf = ({ type, data }: ShareTarget): string => {
  const title = type === 'contact' ? data.name : data.title;
  // Turned into inline text because the rows have just one line for it.
  if (!isBlank(title)) return toInlineText(title);
  return type === 'room' ? commonLabels.chatRoom : commonLabels.chatGroup;
};

interface TargetAvatarProps {
  target: ShareTarget;
  size: number;
  onPress?(): void;
}

/**
 * Shows a user's picture if the target has an owner or partner, and a group picture otherwise.
 * Without onPress it is only part of a row.
 */
export function TargetAvatar({ target, size, onPress }: TargetAvatarProps) {
  const { type, data } = target;
  const personId = usePersonId(target);
  // a user's own room has their picture
  const ownerId = type === 'room' && data.conversationType === CONVERSATION_TYPE_USER_ROOMS ? data.id : personId;
  const token = useSelector(selectToken);
  // Passed on as changeKey for the user's picture; undefined if the person isn't among the
  // contacts.
  const revision = useSelector((state: RootState) => selectContacts(state)?.get(ownerId ?? '')?.revision);
  // Contacts always end here, so the data further down belongs to a conversation or room and has
  // an avatarUrl.
  if (ownerId || type === 'contact') {
    return <UserAvatar userId={ownerId} token={token} changeKey={revision} size={size} onPress={onPress} />;
  }
  return (
    <GroupAvatar
      groupId={data.id}
      changeKey={data.avatarUrl}
      name={titleOf(target)}
      token={token}
      size={size}
      groupIconHidden={type === 'room'}
      onPress={onPress}
    />
  );
}

/**
 * Also used by ShareTargetList as the item size, so a change here reaches both. The centered
 * avatar of 48 leaves (60 - 48) / 2 = 6 above and below.
 */
export const TARGET_ROW_HEIGHT = 60;
const AVATAR_SIZE = 48;

interface ShareTargetRowProps {
  target: ShareTarget;
  isChosen: boolean;
  /** Whether to show a check mark. */
  multiple: boolean;
  onPress(target: ShareTarget): void;
}

/**
 * Memoized, so a row is drawn again by its parent only if one of these props changes. Pass the
 * same target object and handler where possible.
 */
export const ShareTargetRow = memo(function ShareTargetRow({ target, isChosen, multiple, onPress }: ShareTargetRowProps) {
  // A user's own room has no person here although its avatar shows the owner, so the row keeps the
  // room's title.
  const personId = usePersonId(target);
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityState={{ checked: isChosen }}
      hitSlop={null}
      style={styles.row}
      data={target}
      onPress={onPress}
    >
      {multiple ? <ChoiceMark isChosen={isChosen} /> : null}
      <TargetAvatar target={target} size={AVATAR_SIZE} />
      {personId ? (
        <UserName userId={personId} numberOfLines={1} ellipsizeMode="tail" disabled style={styles.title} />
      ) : (
        <Text numberOfLines={1} style={[styles.title, ONE_LINE_TEXT]}>
          {titleOf(target)}
        </Text>
      )}
    </Touchable>
  );
});

/** Simplified version of the row for fast scrolling. */
export function PassingTarget({ target, multiple }: Pick<ShareTargetRowProps, 'target' | 'multiple'>) {
  // Reads the state without subscribing, which keeps the row cheap while many pass by. It doesn't
  // follow later store changes until it is rendered again.
  const state = useStore<RootState>().getState();
  const personId = selectPersonId(state, target);
  return (
    <PassingRow
      title={personId ? selectShownName(state, personId) : titleOf(target)}
      avatarSize={AVATAR_SIZE}
      style={[styles.row, multiple && styles.withoutMark]}
    />
  );
}

/**
 * withoutMark sets paddingLeft, which wins over paddingHorizontal. It equals margin, mark and gap
 * of the full row, so the avatar doesn't jump when one replaces the other.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H_MEDIUM,
    height: TARGET_ROW_HEIGHT,
    paddingHorizontal: MARGIN_H_MEDIUM,
  },
  withoutMark: WITHOUT_MARK,
  title: { ...FLATTEN_STYLES.subtitle1Text, flex: 1, color: TEXT_BLACK_PRIMARY },
});
