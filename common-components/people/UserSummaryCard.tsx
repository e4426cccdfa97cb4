/*
 * Draws a person's card from the contact in the store and asks for a fresh profile when it
 * appears. The card looks up the contact and hands it to the portrait, the details and the
 * relation button, so an answer that reaches the store updates them together. Without a contact
 * the portrait is drawn already, with a placeholder beside it. For the signed-in user the buttons
 * and the mutual friends are left out.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { useOperation } from 'common-components/registries';
import { PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_LARGE, BUTTON_HEIGHT, MARGIN_H, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { isValidContact } from 'zelto-app-base/model/names';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectProfilePicture } from 'zelto-app-base/people/selectors';
import type { Contact } from 'zelto-app-base/people/state';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { OnlineBadge } from './OnlineBadge';
import { RelationButton } from './RelationButton';
import { UserAvatar } from './UserAvatar';
import type { ListType } from './usePeoplePages';

interface UserSummaryCardProps {
  id: string;
  /** Id of the screen that shows it. */
  componentId?: string;
  /**
   * Adds the number of friends; the line with mutual friends doesn't depend on it.
   */
  showFriendStatistic?: boolean;
  fullNameHidden?: boolean;
  chatButtonHidden?: boolean;
  nameNumberOfLines?: number;
  /**
   * Wins over onAvatarPress and also stops the default press, so the picture is no button at all.
   */
  avatarPressDisabled?: boolean;
  /** By default shows the picture in full size. */
  onAvatarPress?(id: string): void;
  /** If given, the whole card is a button. */
  onPress?(id: string): void;
  activeOpacity?: number;
  style?: StyleProp<ViewStyle>;
}

interface CountProps {
  /** Undefined until the profile was loaded. */
  count?: number;
  one: string;
  many: string;
  onPress?(): void;
}

/**
 * Zero takes the singular too, and an unknown count the plural: 0 gives 'follower', 1500 gives
 * 'followers', and undefined gives 'followers' below a dash.
 */
const labelOf = ({ count, one, many }: CountProps) => (count === 0 || count === 1 ? one : many).toLowerCase();

function Count(props: CountProps) {
  const { count, onPress } = props;
  // Without a handler the frame is a plain View, as for the number of posts, which opens no list.
  const Frame = onPress ? Touchable : View;
  return (
    <Frame style={styles.count} onPress={onPress}>
      <Text style={styles.number}>{count === undefined ? '–' : shortenNumber(count)}</Text>
      <Text style={styles.label}>{labelOf(props)}</Text>
    </Frame>
  );
}

function Portrait({ id, contact, avatarPressDisabled, onAvatarPress }: UserSummaryCardProps & { contact?: Contact }) {
  const token = useSelector(selectToken);
  const avatarChangeKey = useSelector((state: RootState) => state.mediaState.avatarChangeKey);
  const openMediaViewer = useOperation('openMediaViewer');
  const { getState } = useStore<RootState>();
  // A contact's own revision comes first; avatarChangeKey from the store steps in when the contact
  // or its revision is undefined. A change of the value in use gives the avatar a new key and so
  // reloads the picture.
  const { revision = avatarChangeKey, onlineStatus, connect, isFriend } = contact ?? {};

  // Reads the store at the moment of the press, so the viewer gets the current picture and the
  // portrait needn't subscribe to it.
  const showPicture = () => void openMediaViewer([selectProfilePicture(getState(), id)], { initIndex: 0 });
  const press = onAvatarPress ? () => onAvatarPress(id) : showPicture;
  return (
    <View style={styles.portrait}>
      <UserAvatar
        userId={id}
        token={token}
        size={AVATAR_SIZE_LARGE}
        changeKey={revision}
        onPress={avatarPressDisabled || !id ? undefined : press}
      />
      {onlineStatus ? (
        <OnlineBadge {...onlineStatus} {...{ connect, isFriend }} height={18} borderThick={3} style={styles.badge} />
      ) : null}
    </View>
  );
}

/**
 * contact is required here, because the details are drawn only once there is one.
 */
interface DetailsProps extends UserSummaryCardProps {
  contact: Contact;
  isOwn: boolean;
}

function Details({ id, contact, isOwn, showFriendStatistic, fullNameHidden, nameNumberOfLines = 2 }: DetailsProps) {
  const openPeopleList = useOperation('openPeopleList');
  // Returns a handler for one kind of list, so the numbers and the mutual friends share the same
  // call.
  const opener = (listType: ListType) => () => void openPeopleList({ userId: id, listType });
  const { friend, friends, follower, followers, feed, feeds, mutualFriend, mutualFriends } = commonLabels;
  const { name, friendStat, followerStat, feedStat } = contact;
  // A known total is used as it is, 0 included. If it is missing, a valid contact counts as 0,
  // while any other gives undefined, which is shown as a dash.
  const countOf = (stat?: { totalCount?: number }) => stat?.totalCount ?? (isValidContact(contact) ? 0 : undefined);
  // A missing number becomes 0 here, which hides the line, unlike the totals above, where unknown
  // is shown.
  const mutual = { count: friendStat?.mutualCount ?? 0, one: mutualFriend, many: mutualFriends };
  return (
    <View style={styles.details}>
      {fullNameHidden ? null : (
        <Text style={styles.name} numberOfLines={nameNumberOfLines}>
          {toInlineText(name ?? '')}
        </Text>
      )}
      <View style={styles.counts}>
        {showFriendStatistic ? (
          <Count count={countOf(friendStat)} one={friend} many={friends} onPress={opener('friends')} />
        ) : null}
        <Count count={countOf(followerStat)} one={follower} many={followers} onPress={opener('followers')} />
        <Count count={countOf(feedStat)} one={feed} many={feeds} />
      </View>
      {mutual.count > 0 && !isOwn ? (
        <Touchable hitSlop={{ top: 8, bottom: 16 }} onPress={opener('mutuals')}>
          <Text style={styles.label}>
            {shortenNumber(mutual.count)} {labelOf(mutual)}
          </Text>
        </Touchable>
      ) : null}
    </View>
  );
}

/** Summary of a person: picture, name, numbers of people and posts, and buttons for the relation. */
export function UserSummaryCard(props: UserSummaryCardProps) {
  const { id, componentId, chatButtonHidden, activeOpacity = 0.7, onPress, style } = props;
  // Undefined both before the contacts exist and for an unknown id; either way the placeholder is
  // shown.
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(id));
  const isOwn = useSelector((state: RootState) => selectUserId(state) === id);
  const requestChat = useOperation('requestChat');
  const getUserProfiles = useOperation('getUserProfiles');
  // Asks even if the contact is already there, as its numbers and relation may be old. It runs
  // again for another id, and void keeps the effect from returning something React would take for
  // a cleanup.
  useEffect(() => void getUserProfiles({ ids: [id], refresh: true }), [id, getUserProfiles]);

  // Built once for both frames below: a plain View, or a button if onPress is given.
  const content = (
    <>
      <View style={styles.row}>
        <Portrait {...props} contact={contact} />
        {contact ? <Details {...props} contact={contact} isOwn={isOwn} /> : <LoadingPlaceholder style={styles.loading} />}
      </View>
      {contact && !isOwn ? (
        <View style={styles.buttons}>
          {chatButtonHidden ? null : (
            <BorderedButton
              text={commonLabels.chat}
              textColor="white"
              backgroundColor={PRIMARY}
              style={styles.chat}
              onPress={() => void requestChat({ id, componentId })}
            />
          )}
          <RelationButton contact={contact} />
        </View>
      ) : null}
    </>
  );
  if (!onPress) return <View style={[styles.card, style]}>{content}</View>;
  return (
    <Touchable activeOpacity={activeOpacity} hitSlop={null} style={[styles.card, style]} data={id} onPress={onPress}>
      {content}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: { gap: MARGIN_H_MEDIUM },
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H_MEDIUM },
  portrait: { width: AVATAR_SIZE_LARGE },
  badge: { position: 'absolute', right: 0, bottom: 0 },
  loading: { flex: 1, minHeight: 1.5 * AVATAR_SIZE_LARGE },
  details: { flex: 1, alignItems: 'center', gap: MARGIN_V },
  name: { ...FLATTEN_STYLES.h6Text, ...FONT_WEIGHT_500_STYLE, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  counts: { flexDirection: 'row', alignSelf: 'stretch' },
  count: { flex: 1, alignItems: 'center' },
  number: { ...FLATTEN_STYLES.h6Text, color: TEXT_BLACK_PRIMARY },
  label: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  // reserves space, because the relation may be loaded later
  buttons: { flexDirection: 'row', gap: MARGIN_H, minHeight: BUTTON_HEIGHT },
  chat: { flex: 1 },
});
