/*
 * Draws one member of a room at a fixed height: portrait with gender and role, name, short
 * profile, followers, live badge and a menu for managers. The parent gives the id and the roles;
 * the row asks for the profile through getUserProfiles and selects it from the store by id. Age,
 * gender and interests are left out while they aren't known. A simpler passing row shares the
 * outer style, so both have the height that the list counts on.
 */
import { memo, useEffect } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome } from 'common-components/icons/iconSets';
import { StreamStatusBadge } from 'common-components/live/StreamStatusBadge';
import { PassingContact } from 'common-components/people/PassingContact';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { useOfferedOperation, useOperation } from 'common-components/registries';
import {
  FEMALE_COLOR,
  MALE_COLOR,
  TEXT_BLACK_HINT_DISABLE,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { AVATAR_SIZE_CONVERSATION, MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { GENDER_FEMALE, GENDER_MALE } from 'zelto-app-base/model/domain';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import { getSexString } from 'zelto-app-base/strings/wording';
import { RoleTag } from './RoleTag';

interface RoomMemberRowProps {
  id: string;
  roomId: string;
  isAdmin?: boolean;
  isMod?: boolean;
  /** Whether to hide the menu for managers. */
  managerButtonHidden?: boolean;
  /**
   * Without it the member's part of the row is a plain view that can't be pressed.
   */
  onPress?(id: string): void;
  style?: StyleProp<ViewStyle>;
}

/**
 * Serves as the height in the row style, as the size given to the list and as the scroll offset
 * from which the list holds its rows, so the three change together.
 */
export const ROOM_MEMBER_ROW_HEIGHT = 92;

/**
 * The sizes are meant for the disc on the avatar. Interests takes just name and color and sets a
 * size of 14 for both marks.
 */
const GENDER_MARKS = {
  [GENDER_FEMALE]: { name: 'symbol-female', size: 12, color: FEMALE_COLOR },
  [GENDER_MALE]: { name: 'symbol-male', size: 10, color: MALE_COLOR },
} as const;

/**
 * Placed absolutely in the corner of a view that wraps just the avatar, so the role tag below
 * doesn't shift it. The check keeps values without a mark away from the lookup.
 */
function GenderDisc({ sex }: { sex?: string }) {
  if (sex !== GENDER_FEMALE && sex !== GENDER_MALE) return null;
  return (
    <View role="img" aria-label={getSexString(sex) ?? undefined} style={styles.disc}>
      <AppIcon {...GENDER_MARKS[sex]} />
    </View>
  );
}

/** The genders of people that the member would like to meet. */
function Interests({ genders }: { genders: readonly string[] }) {
  return (
    <View style={styles.line}>
      <Text style={styles.caption}>{commonLabels.findFriends}:</Text>
      {genders.map((gender) => {
        // Values other than GENDER_FEMALE take the male mark, so the lookup finds an entry for
        // each of them.
        const { name, color } = GENDER_MARKS[gender === GENDER_FEMALE ? GENDER_FEMALE : GENDER_MALE];
        return (
          <View key={gender} role="img" aria-label={getSexString(gender) ?? undefined}>
            <AppIcon name={name} size={14} color={color} />
          </View>
        );
      })}
    </View>
  );
}

/** A member of a room with a short profile. */
export const RoomMemberRow = memo(function RoomMemberRow(props: RoomMemberRowProps) {
  // managerButtonHidden has no default on purpose of the check below: the menu needs an explicit
  // false, so leaving the prop out hides it.
  const { id, roomId, isAdmin = false, isMod = false, managerButtonHidden, onPress, style } = props;
  // Selected here rather than passed in, so a changed profile redraws this row without new props
  // from the list.
  const contact = useSelector((state: RootState) => selectContacts(state)?.get(id));
  const token = useSelector(selectToken);
  // May be undefined; the menu is then left out even for managers.
  const showRoomAdminOptions = useOfferedOperation('showRoomAdminOptions');
  const getUserProfiles = useOperation('getUserProfiles');
  // the phone may know only the name of a member from elsewhere
  useEffect(() => void getUserProfiles({ ids: [id] }), [id, getUserProfiles]);
  // An unknown contact counts as age 0 without interests, which drops the line of facts. The
  // conditions below end in null because a bare 0 from interests.length would be drawn outside a
  // Text, which React Native rejects.
  const { age = 0, interests = [] } = contact ?? {};
  // The badge and the menu stay outside this frame, so they aren't part of the area that opens a
  // chat. The press props are spread in only along with Touchable, as a plain View has no onPress.
  const Frame = onPress ? Touchable : View;
  return (
    <View style={[styles.row, style]}>
      <Frame style={styles.member} {...(onPress && { hitSlop: null, onPress: () => onPress(id) })}>
        <View style={styles.portrait}>
          <View>
            <UserAvatar userId={id} token={token} size={AVATAR_SIZE_CONVERSATION} changeKey={contact?.revision} />
            <GenderDisc sex={contact?.sex} />
          </View>
          <RoleTag isAdmin={isAdmin} isMod={isMod} />
        </View>
        <View style={styles.texts}>
          <UserName userId={id} numberOfLines={1} disabled style={styles.name} />
          {age > 0 || interests.length ? (
            <View style={[styles.line, styles.facts]}>
              {age > 0 ? (
                <Text style={styles.caption}>
                  {age} {commonLabels.ages}
                </Text>
              ) : null}
              {interests.length ? <Interests genders={interests} /> : null}
            </View>
          ) : null}
          <View style={styles.line}>
            <FontAwesome name="heart" size={16} color={TEXT_BLACK_HINT_DISABLE} />
            <Text style={styles.caption}>{shortenNumber(contact?.followerStat?.totalCount)}</Text>
          </View>
        </View>
      </Frame>
      <StreamStatusBadge streamerId={id} style={styles.live} />
      {managerButtonHidden === false && showRoomAdminOptions ? (
        <Touchable
          accessibilityLabel={spokenLabels.options}
          hapticFeedbackEnable
          soundEnabled
          hitSlop={null}
          style={styles.menu}
          onPress={() => void showRoomAdminOptions({ conversationId: roomId, userId: id })}
        >
          <AppIcon name="more-vertical" size={16} color={TEXT_BLACK_HINT_DISABLE} />
        </Touchable>
      ) : null}
    </View>
  );
});

/**
 * Defined outside the components, so the list gets the same function in each render. It needs just
 * the id and selects nothing from the store itself.
 */
export const renderPassingMember = ({ id }: { id: string }) => (
  <PassingContact id={id} avatarSize={AVATAR_SIZE_CONVERSATION} titleStyle={styles.passingName} style={styles.row} />
);

/**
 * Shared by the full and the passing row, so the name looks the same in both. It has to stand
 * above styles, which spreads it while the module loads.
 */
const NAME: TextStyle = { ...FLATTEN_STYLES.h6Text, color: TEXT_BLACK_PRIMARY };

/**
 * minWidth of 0 lets a long name be cut instead of pushing the badge and the menu out. Where line
 * and facts are combined, the wider gap of facts wins because it comes later in the array.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: ROOM_MEMBER_ROW_HEIGHT, paddingHorizontal: MARGIN_H },
  member: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: MARGIN_H },
  portrait: { alignItems: 'center' },
  disc: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 20,
    height: 20,
    borderRadius: 10,
    backgroundColor: 'white',
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: NAME,
  // leaves space for the short profile below
  passingName: { ...NAME, paddingBottom: 18 },
  line: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H / 2 },
  facts: { gap: 1.5 * MARGIN_H },
  caption: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
  live: { marginHorizontal: 9 },
  menu: { ...FLATTEN_STYLES.centerAllContainer, width: 44, height: 44 },
});
