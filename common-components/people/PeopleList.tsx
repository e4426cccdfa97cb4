/*
 * Shows a paged list of people with a count above it, a relation button in each row and, for long
 * lists, a search field. Pages come from usePeoplePages and pass through usePeopleCalled, which
 * filters the loaded profiles by the search text; the rows then prefer the stored contact to the
 * loaded profile. Reaching the end calls load, and the same function serves the retry after a
 * failure. Until a first profile is loaded, one of several placeholders replaces the whole list.
 */
import { type ReactNode, useCallback, useRef, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { Ionicons } from 'common-components/icons/iconSets';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { useOperation } from 'common-components/registries';
import { INPUT_BACKGROUND, TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_CONVERSATION, MARGIN_H_MEDIUM, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX, FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import { List, type ListHandle } from 'platform/lists';
import { madeOnce } from 'platform/styles';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { isBlank } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { Profile } from 'zelto-app-base/people/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { ContactRow } from './ContactRow';
import { FollowButton, FriendsLabel } from './FollowButton';
import { OnlineBadge } from './OnlineBadge';
import { PassingContact } from './PassingContact';
import { PeopleSearchField, usePeopleCalled } from './PeopleSearch';
import { type ListType, ListTypes, PAGE_SIZE, usePeoplePages } from './usePeoplePages';

/** Singular and plural for each list. */
const LABELS = {
  friends: ['friend', 'friends'],
  mutuals: ['mutualFriend', 'mutualFriends'],
  followers: ['follower', 'followers'],
  followings: ['following', 'followings'],
} as const satisfies Record<ListType, readonly [keyof typeof commonLabels, keyof typeof commonLabels]>;

/**
 * Used both for an empty list and for a search without a match.
 */
const NOBODY = {
  friends: 'friendNotFound',
  mutuals: 'mutualFriendNotFound',
  followers: 'followerNotFound',
  followings: 'followingNotFound',
} as const satisfies Record<ListType, keyof typeof commonSentences>;

/**
 * Singular for 0 and 1, plural from 2. The whole text is put in lower case, including whatever
 * shortenNumber returns.
 */
const countOf = (count: number, type: ListType) =>
  `${shortenNumber(count)} ${commonLabels[LABELS[type][count > 1 ? 1 : 0]]}`.toLowerCase();

const describeHidden = (count: number) => commonSentences.formatString(commonSentences.hideOthers, shortenNumber(count));

/**
 * A minimum instead of a fixed height, so that a row can grow when its button wraps below the
 * name. Full and simplified rows share it, which keeps their heights close while scrolling.
 */
const rowStyle = (height: number) => [styles.row, madeOnce({ minHeight: height })];

interface PersonProps {
  /** The profile from the list's response. */
  profile: Profile;
  type: ListType;
  isOwnList: boolean;
  componentId?: string;
  disabled: boolean;
  height: number;
}

/**
 * One full row. It reads the store by itself, so a change to one contact doesn't need a new list
 * from the parent.
 */
function Person({ profile, type, isOwnList, componentId, disabled, height }: PersonProps) {
  const { id = '' } = profile;
  // The stored contact is preferred because it can change after the page was loaded, for instance
  // through the follow button. The profile serves people who aren't in the store.
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(id)) ?? profile;
  const isOwn = useSelector((state: RootState) => selectUserId(state) === id);
  const openUserPage = useOperation('openUserPage');
  const { isFriend, following, connect, onlineStatus, friendStat } = contact;
  const mutualCount = friendStat?.mutualCount ?? 0;
  // Friends get the follow button among mutual friends and in the user's own friend list;
  // elsewhere, such as among followers, they get the plain label. People who aren't friends get
  // the button in every list.
  const canFollow = !isFriend || type === ListTypes.MUTUALS || (type === ListTypes.FRIENDS && isOwnList);
  const relation = canFollow ? <FollowButton {...{ id, following, connect }} /> : <FriendsLabel />;
  // The user's own row has null as its child, so ContactRow can make the whole row one button.
  // Other rows have a relation button, which has to lie beside the pressable part.
  return (
    <ContactRow
      id={id}
      name={profile.name}
      avatarSize={AVATAR_SIZE_CONVERSATION}
      avatarBadge={
        onlineStatus ? <OnlineBadge {...onlineStatus} {...{ connect, isFriend }} height={18} limitOfflineTime={TIME_DAY} /> : null
      }
      nameNumberOfLines={2}
      renderBelow={() => (mutualCount > 0 ? <Text style={styles.caption}>{countOf(mutualCount, ListTypes.MUTUALS)}</Text> : null)}
      disabled={disabled}
      onPress={() => void openUserPage({ id, componentId })}
      style={rowStyle(height)}
    >
      {isOwn ? null : relation}
    </ContactRow>
  );
}

/** Simplified row for fast scrolling. */
function PassingPerson({ profile, height }: Pick<PersonProps, 'profile' | 'height'>) {
  // The row has no caption, but the title gets padding below it if the full row would show a
  // mutual friend count. This keeps the name from jumping when the full row replaces it.
  return (
    <PassingContact
      id={profile.id ?? ''}
      name={profile.name}
      avatarSize={AVATAR_SIZE_CONVERSATION}
      titleStyle={profile.friendStat?.mutualCount ? styles.aboveCaption : undefined}
      style={rowStyle(height)}
    />
  );
}

export interface PeopleListProps {
  /** Owner of the list; by default the signed-in user. */
  userId?: string;
  type?: ListType;
  /** Id of the screen that shows the list. */
  componentId?: string;
  viewProfileDisabled?: boolean;
  /** Whether to show a search field for long lists. */
  searchable?: boolean;
  headerHeight?: number;
  rowHeight?: number;
  showsVerticalScrollIndicator?: boolean;
  /** Replaces the text with the number of people. */
  ListHeaderComponent?(list: { size: number; type: ListType }): ReactNode;
  /** Replaces the text for an empty list. */
  ListEmptyComponent?(): ReactNode;
  style?: StyleProp<ViewStyle>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  footerStyle?: StyleProp<ViewStyle>;
}

/** A person's friends, mutual friends, followers or followed people. */
export function PeopleList(props: PeopleListProps) {
  const { userId, type = ListTypes.FRIENDS, componentId, viewProfileDisabled = false, rowHeight = 72 } = props;
  const { headerHeight = 36, ListHeaderComponent, ListEmptyComponent, style, footerStyle } = props;
  // Compares with the userId prop as given, before any default for the owner is applied.
  const isOwnList = useSelector((state: RootState) => selectUserId(state) === userId);
  const list = useRef<ListHandle>(null);
  const [text, setText] = useState('');
  // Text made of blanks doesn't count as a search, so the header and the full list stay.
  const isSearched = !isBlank(text);
  const { profiles, size, isEnd, hasFailed, hasToken, load } = usePeoplePages(type, userId, isSearched);
  const shown = usePeopleCalled(text, profiles);
  // Goes back to the top, because the old position means nothing in a list with other rows.
  function search(next: string) {
    setText(next);
    list.current?.scrollToOffset({ offset: 0 });
  }
  // Keeps its identity while these values stay the same, so typing in the search field doesn't
  // hand the list a new row renderer.
  const renderItem = useCallback(
    (profile: Profile) => (
      <Person {...{ profile, type, isOwnList, componentId }} disabled={viewProfileDisabled} height={rowHeight} />
    ),
    [type, isOwnList, componentId, viewProfileDisabled, rowHeight],
  );
  const renderPassing = useCallback((profile: Profile) => <PassingPerson profile={profile} height={rowHeight} />, [rowHeight]);

  // Tests the loaded profiles and not the filtered ones. A search without a match therefore keeps
  // the list and its field mounted, and the footer reports the result. The order of the checks
  // matters: a failure comes first, so that its retry isn't covered by a loading placeholder.
  if (!profiles.length) {
    if (hasFailed) return <LoadFailure load={load} style={[FULL_FLEX, style]} />;
    if (hasToken && !isEnd) return <LoadingPlaceholder style={[FULL_FLEX, style]} />;
    // A caller's own empty view needs a size of 0. If the size says 5 but no profile came, the
    // code goes on to the text about hidden people.
    if (!size && ListEmptyComponent) return <View style={[FULL_FLEX, style]}>{ListEmptyComponent()}</View>;
    // Reached without a token while the end is still open: the space stays blank, as it isn't
    // known yet whether the list is empty.
    if (!isEnd) return <View style={[FULL_FLEX, style]} />;
    return (
      <View style={[FULL_FLEX_CENTER_ALL, style]}>
        <Ionicons name="ios-people" size={screenSize().width / 3} color={TEXT_BLACK_HINT_DISABLE} />
        <Text style={styles.nobody}>{size > 0 ? describeHidden(size) : commonSentences[NOBODY[type]]}</Text>
      </View>
    );
  }

  // The footer follows the same order as the placeholders above: failure, loading, then the
  // result. A search reports that nobody was found only once the end is reached, since a later
  // page could still hold a match.
  function renderFooter() {
    if (hasFailed) return <LoadFailure load={load} />;
    if (!isEnd) return <LoadingPlaceholder />;
    if (isSearched) return shown.length ? null : <Text style={styles.nobody}>{commonSentences[NOBODY[type]]}</Text>;
    // People who are counted but not delivered: a size of 50 with 47 profiles at the end leaves 3.
    // If the list has more profiles than the size says, the difference is negative and nothing is
    // shown.
    const hiddenCount = size - profiles.length;
    return hiddenCount > 0 ? <Text style={styles.caption}>{describeHidden(hiddenCount)}</Text> : null;
  }

  // False for a size of 0, in which case the list gets no header at all. A caller's own header is
  // asked for even then.
  const header = ListHeaderComponent
    ? ListHeaderComponent({ size, type })
    : size > 0 && <Text style={styles.header}>{countOf(size, type)}</Text>;
  // The field depends on the total size, not on the matches, so it doesn't disappear while the
  // user types. The header is hidden during a search, as its count describes the whole list.
  return (
    <View style={[FULL_FLEX, style]}>
      {props.searchable && size > PAGE_SIZE ? <PeopleSearchField onChangeText={search} /> : null}
      <List
        ref={list}
        data={shown}
        keyOf={({ id = '' }) => id}
        renderItem={renderItem}
        renderPassing={renderPassing}
        estimatedItemSize={rowHeight}
        showsVerticalScrollIndicator={props.showsVerticalScrollIndicator ?? false}
        keyboardShouldPersistTaps="always"
        style={FULL_FLEX}
        contentContainerStyle={props.contentContainerStyle}
        ListHeaderComponent={
          header && !isSearched ? <View style={[styles.top, { minHeight: headerHeight }]}>{header}</View> : null
        }
        ListFooterComponent={<View style={[styles.footer, footerStyle]}>{renderFooter()}</View>}
        onEndReached={load}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  top: { justifyContent: 'center' },
  header: {
    ...FLATTEN_STYLES.body2Text,
    lineHeight: 20,
    paddingVertical: PADDING_V,
    backgroundColor: INPUT_BACKGROUND,
    color: TEXT_BLACK_SECONDARY,
    textAlign: 'center',
  },
  row: {
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: PADDING_H,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: 6,
  },
  aboveCaption: { paddingBottom: 14 },
  caption: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
  nobody: { ...FLATTEN_STYLES.body1Text, padding: MARGIN_H_MEDIUM, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  footer: { alignItems: 'center', padding: PADDING_V },
});
