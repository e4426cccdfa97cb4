/*
 * Supplies the placeholders shown in place of empty lists, each a picture with a message and in
 * some cases a button. Most of them are fixed; the one for contacts depends on the contact
 * permission in the store, which decides between asking for access, opening the settings and
 * leading to the rooms.
 */
import { useDispatch, useSelector } from 'react-redux';
import { Ionicons } from 'common-components/icons/iconSets';
import { Offer, OfferButton } from 'common-components/offers/Offer';
import { PRIMARY } from 'common-components/theme/colors';
import { screenSize } from 'platform/device';
import type { IconName } from 'platform/icons';
import { ROOM_LIST_PAGE } from 'zelto-app-base/model/screenNames';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { getTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { openPermissionSettings, requestPermission } from 'zelto-app-base/permissions/operations';
import { selectContactPermission } from 'zelto-app-base/permissions/selectors';
import {
  PERMISSION_AUTHORIZED,
  PERMISSION_UNAVAILABLE,
  PERMISSION_UNDETERMINED,
  PermissionTypes,
} from 'zelto-app-base/permissions/state';
import type { Dispatch } from 'zelto-app-base/store/types';
import { hints } from 'zelto-app-base/strings/app';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';

/**
 * A third of the screen width, but at most 120: a width of 300 gives 100, and a width of 450 gives
 * 120 instead of 150. The size is read on each render.
 */
const picture = (name: IconName<typeof Ionicons>) => (
  <Ionicons name={name} size={Math.min(screenSize().width / 3, 120)} color={PRIMARY} />
);

/** Leads to the rooms, where users meet new people. */
function FindNewFriends() {
  const dispatch = useDispatch<Dispatch>();
  // The tab index is looked up on press, not on render, so it fits the tabs as they are at that
  // moment.
  return <OfferButton text={commonLabels.findNewFriends} onPress={() => dispatch(changeTab(getTabIndex(ROOM_LIST_PAGE)))} />;
}

export function NoConversations() {
  return (
    <Offer picture={picture('ios-chatboxes')} message={hints.noConversation}>
      <FindNewFriends />
    </Offer>
  );
}

export function NoMentions() {
  return <Offer picture={picture('ios-chatboxes')} message={commonHints.mentionedMessageList} />;
}

/** Lets the user look for friends in the phone book. Asks for access first if needed. */
export function NoContacts() {
  const dispatch = useDispatch<Dispatch>();
  const permission = useSelector(selectContactPermission);
  // Asking is pointless in both cases: access is already granted, or the permission is
  // unavailable. The offer then leads to the rooms instead.
  const isSettled = permission === PERMISSION_AUTHORIZED || permission === PERMISSION_UNAVAILABLE;
  // Only an undetermined permission can be requested here. Any other state that gets this far,
  // such as a refusal, opens the settings, where the user can change it.
  const allow = () =>
    void dispatch(
      permission === PERMISSION_UNDETERMINED ? requestPermission(PermissionTypes.contacts) : openPermissionSettings(),
    );
  return (
    <Offer picture={picture('ios-contacts')} message={hints.noContact}>
      {isSettled ? <FindNewFriends /> : <OfferButton text={commonLabels.findFriends} onPress={allow} />}
    </Offer>
  );
}

export function NobodyBlocked() {
  return <Offer picture={picture('ios-contacts')} message={commonHints.listIsEmpty} />;
}
