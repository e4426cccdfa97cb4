import { currentTime } from 'platform/clock';
import { permissions } from 'platform/permissions';
import { newContact, readAll } from 'platform/phoneBook';
import { showActionSheet } from 'zelto-app-base/alerts/actionSheet';
import { FORM_LOADING } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { makePhoneCall, openSmsComposer } from 'zelto-app-base/links/external';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import { isBlank, isBlankOrNull, toInlineText } from 'zelto-app-base/model/text';
import { openUserPage } from 'zelto-app-base/people/openers';
import { getFriends, getFriendSuggestions, syncContacts as uploadContacts } from 'zelto-app-base/people/operations';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { updatePhoneBookContacts } from 'zelto-app-base/people/state';
import { requestPermission, updatePermissions } from 'zelto-app-base/permissions/operations';
import { selectContactPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED, PERMISSION_UNDETERMINED, PermissionTypes } from 'zelto-app-base/permissions/state';
import { selectAccountPhoneNumber, selectPerson } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { listEntries } from './entries';

/** How long the uploaded phone book counts as current, in ms. */
const SYNC_INTERVAL = 30 * TIME_MIN;

/** Uploads all contacts that the user has allowed, and loads the friends that the service finds. */
const syncPhoneBook: Operation = async (dispatch, getState) => {
  if ((await permissions.check(PermissionTypes.contacts)) !== 'granted') return;
  dispatch(changeValue(FORM_LOADING, 'syncContactLoading', true));
  try {
    const { lastSyncTime } = getState().contactState;
    const person = selectPerson(getState());
    const people = await readAll(person ?? '');
    // the picked contacts belong to another user, so ask for access again
    if (!people.length) await dispatch(updatePermissions());
    const entries = await listEntries(people, selectAccountPhoneNumber(getState()) ?? undefined);
    // the phone book must not reach the account of a user who has signed in meanwhile
    if (selectPerson(getState()) !== person) return;
    if (entries.length && currentTime() - lastSyncTime >= SYNC_INTERVAL) {
      const isKnown = Boolean(selectPhoneBook(getState())?.size);
      dispatch(updatePhoneBookContacts(entries));
      await dispatch(uploadContacts(entries));
      // only the first time, because it would shorten a list that the user may be reading
      if (!isKnown) await dispatch(getFriendSuggestions(20, true));
    } else {
      await dispatch(getFriends());
    }
  } finally {
    dispatch(changeValue(FORM_LOADING, 'syncContactLoading', false));
  }
};

/** Looks for friends in the phone book. Without access, it loads the known friends again. */
export function syncContacts(askPermission = true): Operation {
  return async (dispatch, getState) => {
    const permission = selectContactPermission(getState());
    if (permission === PERMISSION_AUTHORIZED) await dispatch(syncPhoneBook);
    // granting access starts the upload
    else if (askPermission && permission === PERMISSION_UNDETERMINED) await dispatch(requestPermission(PermissionTypes.contacts));
    else await dispatch(getFriends());
  };
}

/** Splits a name into the fields of the phone's form for new contacts. */
function splitName(name = '') {
  const [givenName, middleName, ...rest] = name.split(' ').filter((word) => !isBlank(word));
  return { givenName, middleName, familyName: rest.join(' ') || undefined };
}

interface WrittenNumber {
  /** The number as written in the text. */
  phoneNumber?: string;
  /** In international format, if possible. */
  formalizedPhoneNumber?: string;
  /** The owner of the number. */
  userId?: string;
}

/** Shows the options for a phone number in a text. */
export function showPhoneNumberOptions({ phoneNumber, formalizedPhoneNumber, userId }: WrittenNumber): ThunkAction<void> {
  return (dispatch, getState) => {
    if (isBlankOrNull(phoneNumber)) return;
    const contacts = selectContacts(getState());
    const phoneBook = selectPhoneBook(getState());
    const ownerName = getPhoneBookName(userId, contacts, phoneBook);
    const isKnown = Boolean(formalizedPhoneNumber && phoneBook?.has(formalizedPhoneNumber));
    const number = formalizedPhoneNumber ?? phoneNumber;
    const addToPhoneBook = () => newContact({ ...splitName(userId && contacts?.get(userId)?.name), phoneNumber });
    const options = [
      ...(isKnown ? [] : [{ label: commonSentences.addToPhoneBook, onPress: addToPhoneBook }]),
      ...(userId ? [{ label: commonLabels.viewProfile, onPress: () => dispatch(openUserPage({ id: userId })) }] : []),
      { label: commonLabels.call, onPress: () => makePhoneCall(number) },
      { label: commonLabels.sendSms, onPress: () => openSmsComposer(number) },
      { label: commonLabels.close },
    ];
    showActionSheet({
      ...(ownerName ? { title: toInlineText(ownerName), message: phoneNumber } : { title: phoneNumber }),
      options,
      cancelButtonIndex: options.length - 1,
    });
  };
}
