/*
 * Leads from the permission for contacts to the list of friends. The first sync takes precedence
 * and shows a placeholder; after that the permission chooses between the friend list and an offer.
 * The offer's button dispatches an operation, and the card moves on when the permission in the
 * store changes.
 */
import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome } from 'common-components/icons/iconSets';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { Offer, OFFER_ICON_SIZE, OfferButton, OfferMark } from 'common-components/offers/Offer';
import { PeopleList } from 'common-components/people/PeopleList';
import { BORDER, PRIMARY, PRIMARY_DARK, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import { ROOM_LIST_PAGE } from 'zelto-app-base/model/screenNames';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { getTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { useFirstSync } from 'zelto-app-base/people/phoneBook/useFirstSync';
import { openPermissionSettings, requestPermission } from 'zelto-app-base/permissions/operations';
import { selectContactPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED, PERMISSION_UNDETERMINED, PermissionTypes } from 'zelto-app-base/permissions/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { CardPage, type HomeCardProps } from './CardPage';

/**
 * Heads the list. It draws nothing for 0, uses the singular for 1 and the plural from 2 on.
 */
function FriendCount({ size }: { size: number }) {
  if (!size) return null;
  return (
    <Text style={styles.count}>
      {shortenNumber(size)} {size > 1 ? commonLabels.friends : commonLabels.friend}
    </Text>
  );
}

/**
 * Stands in for an empty list and sends the user to the tab of the room list to find people there.
 */
function NoFriends() {
  const dispatch = useDispatch<Dispatch>();
  const findNewFriends = () => void dispatch(changeTab(getTabIndex(ROOM_LIST_PAGE)));
  // The icon takes half the screen's width but at most 200: 195 on a screen 390 wide, 200 on one
  // of 800.
  return (
    <Offer
      picture={<FontAwesome name="address-book" size={Math.min(screenSize().width / 2, 200)} color={PRIMARY} />}
      message={tutorials.turnOnContactTutorial.noFriendOnZelto}
    >
      <OfferButton text={commonLabels.findNewFriends} onPress={findNewFriends} />
    </Offer>
  );
}

/** Asks for access to the phone book to find friends there, then shows them. */
export function ContactSettingCard({ style }: HomeCardProps) {
  const permission = useSelector(selectContactPermission);
  // The selector may give null, while the list's prop expects undefined for a missing user.
  const userId = useSelector(selectUserId) ?? undefined;
  const dispatch = useDispatch<Dispatch>();
  const isSyncing = useFirstSync();
  // Only an undetermined permission can still be requested here. In the other states without
  // access the same button opens the settings, where the user can change the answer.
  const canAsk = permission === PERMISSION_UNDETERMINED;
  const { title, message } = tutorials.turnOnContactTutorial;
  // Checked before the permission, so that a list still being filled isn't taken for an empty one.
  if (isSyncing) {
    return (
      <CardPage style={style}>
        <LoadingPlaceholder style={FULL_FLEX} />
      </CardPage>
    );
  }
  // The key gives another user a new list, so nothing such as a scroll position carries over from
  // the previous one.
  return (
    <CardPage style={style}>
      {permission === PERMISSION_AUTHORIZED ? (
        <PeopleList
          key={userId}
          userId={userId}
          headerHeight={56}
          ListHeaderComponent={FriendCount}
          ListEmptyComponent={() => <NoFriends />}
        />
      ) : (
        <Offer
          picture={
            <OfferMark>
              <AppIcon name="contacts" size={OFFER_ICON_SIZE} color={PRIMARY_DARK} />
            </OfferMark>
          }
          title={title}
          message={message}
        >
          <OfferButton
            text={canAsk ? commonLabels.findFriends : commonLabels.openSettings}
            onPress={() => dispatch(canAsk ? requestPermission(PermissionTypes.contacts) : openPermissionSettings())}
          />
        </Offer>
      )}
    </CardPage>
  );
}

/**
 * The vertical padding takes 32 of the 56 that the list is told as its header height, which leaves
 * 24 for the text. Change the two together.
 */
const styles = StyleSheet.create({
  count: {
    ...FLATTEN_STYLES.subtitle1Text,
    paddingVertical: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    color: TEXT_BLACK_PRIMARY,
    textAlign: 'center',
  },
});
