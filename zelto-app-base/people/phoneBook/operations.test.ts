/*
 * Runs the phone book operations against the app's store and a test service, with action sheets,
 * links and the form for new contacts replaced by mocks. A test fills the shared phone object,
 * brings the permission into the store with allow, dispatches an operation, and then compares the
 * recorded requests and the state. One store serves the whole run and is not reset between tests
 * here, so a test that needs a fresh session dispatches resetGlobal itself.
 */
import type { ActionSheet } from 'platform/dialogs';
import type { PhoneBookRecord } from 'platform/phoneBook';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getForm } from 'zelto-app-base/forms/selectors';
import { updatePermissions } from 'zelto-app-base/permissions/operations';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession, updateProfile } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { updateContacts, updatePhoneBookContacts } from '../state';
import { showPhoneNumberOptions, syncContacts } from './operations';

/**
 * Hoisted above the imports, because the mock factories use these functions and
 * globalThis.phoneTest has to exist before the imported modules are evaluated.
 */
const { phone, actionSheet, open, newContact } = vi.hoisted(() => {
  const permission: Record<string, 'granted' | 'denied' | 'blocked'> = {};
  // The check record holds what the phone reports now, the request record what the user will
  // answer when asked. Tests set them separately.
  const phone = { permissions: { check: permission, request: {} as typeof permission }, phoneBook: [] as object[] };
  globalThis.phoneTest = phone as PhoneTest;
  return {
    phone,
    actionSheet: vi.fn<(sheet: ActionSheet) => Promise<number | undefined>>(),
    open: vi.fn<(address: string) => Promise<void>>(),
    newContact: vi.fn<(person: object) => void>(),
  };
});
vi.mock('platform/dialogs', () => ({ actionSheet }));
// Spreads the real module and replaces one function, so the other exports keep working. The mock
// of the dialogs above has no export but actionSheet.
vi.mock('platform/links', async (load) => ({ ...(await load<object>()), open }));
vi.mock('platform/phoneBook', async (load) => ({ ...(await load<object>()), newContact }));

const service = await startServiceForLan();
const { dispatch, getState } = store;
const isLoading = () => getForm('FORM_LOADING', getState).syncContactLoading;

/**
 * Sets the phone's answer and then copies it into the store. Both matter: syncContacts decides by
 * the store, while syncPhoneBook asks the phone again before it reads anything.
 */
async function allow(answer: 'granted' | 'denied' | 'blocked'): Promise<void> {
  phone.permissions.check.WRITE_CONTACTS = answer;
  await dispatch(updatePermissions());
}

// The own number supplies the country for numbers written without a code, and listEntries finds
// nothing without it. Resetting the mocks also removes the implementations that the previous test
// gave them.
beforeEach(() => {
  setLanguage('en');
  vi.resetAllMocks();
  dispatch(updateProfile({ id: 'lan', phoneNumber: '+84900000001' }));
});

describe('finding friends in the phone book', () => {
  const keepBook = (...records: PhoneBookRecord[]) => void (phone.phoneBook = records);
  let uploads: { contacts: object[] }[];
  let refreshes: unknown[];

  // Recording starts anew before each test, so the lengths compared below count the requests of
  // that test alone.
  beforeEach(() => {
    uploads = service.record(paths.syncContacts) as typeof uploads;
    refreshes = service.record(paths.getFriends);
  });

  it('uploads each number once in international format, with the owner’s name in the phone book', async () => {
    // The blank middle name, the family name 'NULL' and the empty company must all be missing from
    // the upload. Thu's first number equals that of 'Ai đó' once both are +84912345678, and the
    // later record wins. Of the others, 0900 000 001 is the user's own, '1900 545' has 8
    // characters where 9 are needed, and '0000 000 000' is long enough but not valid.
    const thu = { givenName: 'Thu', middleName: ' ', familyName: 'NULL', company: '' };
    keepBook(
      { givenName: 'Ai đó', phoneNumbers: ['0912 345 678'] },
      { ...thu, emailAddresses: ['thu@vek.vn'], phoneNumbers: ['091-234-5678', '+1 (213) 373-4253'] },
      { givenName: 'Tôi', phoneNumbers: ['0900 000 001'] },
      { givenName: 'Taxi', phoneNumbers: ['1900 545', '0000 000 000'] },
      { givenName: 'Không số' },
      { givenName: 'An', birthday: { day: 29, month: 2, year: 2000 }, phoneNumbers: ['0987654321'] },
      { givenName: 'Bé', birthday: { day: 1, month: 6 }, phoneNumbers: ['0987654322'] },
      { givenName: 'Cô', birthday: { month: 6, year: 1980 }, phoneNumbers: ['0987654323'] },
    );
    await allow('granted');
    await dispatch(syncContacts());
    const found = uploads[0]!.contacts as { birthDate?: number }[];
    // Compares days and not milliseconds, because timeOf keeps the current time of day in the
    // birth date.
    const dayOf = (time: number) => new Date(time).toDateString();
    const tell = ({ birthDate, ...entry }: (typeof found)[number]) => ({
      ...entry,
      ...(birthDate && { born: dayOf(birthDate) }),
    });
    // A birthday without a year falls in 1970, as for Bé, and one without a day is left out, as
    // for Cô.
    expect(found.map(tell)).toEqual([
      { phoneNumber: '+84912345678', firstName: 'Thu', emails: ['thu@vek.vn'] },
      { phoneNumber: '+12133734253', firstName: 'Thu', emails: ['thu@vek.vn'] },
      { phoneNumber: '+84987654321', firstName: 'An', born: 'Tue Feb 29 2000' },
      { phoneNumber: '+84987654322', firstName: 'Bé', born: 'Mon Jun 01 1970' },
      { phoneNumber: '+84987654323', firstName: 'Cô' },
    ]);
    expect(getState().contactState.phoneBook.get('+84987654321')).toMatchObject({ firstName: 'An' });
    expect([refreshes.length, isLoading()]).toEqual([1, false]);
  });

  it('loads friend suggestions after the first upload only', async () => {
    dispatch(resetGlobal());
    dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
    dispatch(updateProfile({ id: 'lan', phoneNumber: '+84900000001' }));
    const suggested = service.record(paths.getFriendSuggestions);
    keepBook({ phoneNumbers: ['0912345678'] });
    await allow('granted');
    const start = Date.now();
    // Steps of an hour exceed the 30 minutes of SYNC_INTERVAL, so each round uploads. The phone
    // book is empty in the store only in the first round, hence three uploads but one request for
    // suggestions.
    for (const hours of [0, 1, 2]) {
      vi.spyOn(Date, 'now').mockReturnValue(start + hours * TIME_HOUR);
      await dispatch(syncContacts());
    }
    expect([uploads.length, suggested.length]).toEqual([3, 1]);
  });

  it.each(['denied', 'blocked'] as const)('uploads nothing while access is %s', async (answer) => {
    keepBook({ phoneNumbers: ['0912345678'] });
    await allow(answer);
    // With false, the user is not asked even if the permission is still undetermined, so the call
    // goes straight to getFriends.
    await dispatch(syncContacts(false));
    expect([uploads.length, refreshes.length]).toEqual([0, 1]);
    // access was removed since the app last checked
    await allow('granted');
    // Now the store says granted and the phone does not. syncPhoneBook returns at its own check,
    // before any request, so both counts stay as they were.
    phone.permissions.check.WRITE_CONTACTS = answer;
    await dispatch(syncContacts());
    expect([uploads.length, refreshes.length]).toEqual([0, 1]);
  });

  it('starts once as soon as the user allows access', async () => {
    keepBook({ phoneNumbers: ['+84900000009'] });
    await allow('denied');
    phone.permissions.request.WRITE_CONTACTS = 'granted';
    await dispatch(syncContacts());
    const isFound = () => getState().contactState.contacts.some(({ phoneNumber }) => phoneNumber === '+84900000009');
    // The upload follows from the granted permission and may outlast the dispatch, so the test
    // waits until the friend found by the service has arrived in the store.
    await vi.waitFor(() => expect(isFound()).toBe(true));
    expect(uploads).toEqual([{ contacts: [{ phoneNumber: '+84900000009' }] }]);
  });

  it('drops the phone book if another user signs in while it is read', async () => {
    // listEntries pauses at every 40th number, so 400 numbers give ten pauses in which the user
    // can change.
    keepBook({ phoneNumbers: Array.from({ length: 400 }, (_, index) => `0912345${100 + index}`) });
    await allow('granted');
    const syncing = dispatch(syncContacts());
    // One turn of the event loop is enough to raise the loading flag but leaves the numbers
    // unfinished, so the new session begins in the middle of the work.
    await new Promise((resolve) => setTimeout(resolve));
    expect(isLoading()).toBe(true);
    dispatch(resetGlobal());
    dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
    await syncing;
    expect([uploads.length, getState().contactState.phoneBook.size]).toEqual([0, 0]);
  });

  it('loads the known friends when the upload fails, and for users without a number', async () => {
    keepBook({ phoneNumbers: ['0912345678'] });
    await allow('granted');
    service.fault({ path: paths.syncContacts, status: 400 });
    await dispatch(syncContacts());
    expect([uploads.length, refreshes.length, isLoading()]).toEqual([1, 1, false]);
    // Without an own number, listEntries returns an empty list and syncPhoneBook takes the branch
    // with getFriends: the refreshes rise to 2 and the uploads stay at 1.
    dispatch(updateProfile({ id: 'lan', phoneNumber: '' }));
    await dispatch(syncContacts());
    expect([uploads.length, refreshes.length, isLoading()]).toEqual([1, 2, false]);
  });
});

describe('a phone number in a text', () => {
  const NUMBER = { phoneNumber: '0912 345 678', formalizedPhoneNumber: '+84912345678' };
  // Answers the sheet with the index of the given label, or with undefined as if it was closed
  // without a choice. Returns the sheet, so that the caller can check its title and labels.
  async function choose(number: Parameters<typeof showPhoneNumberOptions>[0], label?: string) {
    actionSheet.mockImplementation(async ({ labels }) => (label ? labels.indexOf(label) : undefined));
    dispatch(showPhoneNumberOptions(number));
    await vi.waitFor(() => expect(actionSheet).toHaveBeenCalled());
    // The mock's answer is a promise, so the chosen option runs a little later than the call that
    // waitFor has seen.
    await Promise.resolve();
    return actionSheet.mock.lastCall![0];
  }

  it('can be added to the phone book under its owner’s name', async () => {
    dispatch(updateContacts([{ id: 'thu', name: 'Nguyễn  Thị Minh Thu' }]));
    const { title, labels } = await choose({ ...NUMBER, userId: 'thu' }, 'Add to phonebook');
    expect([title, labels]).toEqual(['Nguyễn Thị Minh Thu', ['Add to phonebook', 'View Profile', 'Call', 'Send SMS', 'Close']]);
    // The double space yields an empty word, which splitName drops. The first two words become
    // given and middle name, and the rest is joined as the family name.
    const name = { givenName: 'Nguyễn', middleName: 'Thị', familyName: 'Minh Thu' };
    expect(newContact.mock.calls).toEqual([[{ ...name, phoneNumber: '0912 345 678' }]]);
  });

  it('shows the name from the phone book', async () => {
    dispatch(updateContacts([{ id: 'thu', name: 'Thu', phoneNumber: '+84912345678' }]));
    dispatch(updatePhoneBookContacts([{ phoneNumber: '+84912345678', firstName: 'Chị', lastName: 'Thu' }]));
    const sheet = await choose({ ...NUMBER, userId: 'thu' });
    // The number is in the phone book, so the option to add it is missing and the close button
    // moves from index 4 to 3.
    expect(sheet).toMatchObject({ title: 'Chị Thu', message: '0912 345 678', cancelButtonIndex: 3 });
    expect(sheet.labels).toEqual(['View Profile', 'Call', 'Send SMS', 'Close']);
  });

  it.each([
    ['Call', NUMBER, 'tel:+84912345678'],
    ['Send SMS', NUMBER, 'sms:+84912345678'],
    ['Send SMS', { phoneNumber: '1900 545' }, 'sms:1900 545'],
  ])('%s with %o opens %s', async (label, number, address) => {
    // After resetAllMocks, open would return undefined and not a promise.
    open.mockResolvedValue();
    const { title } = await choose(number, label);
    expect([title, open.mock.calls]).toEqual([number.phoneNumber, [[address]]]);
  });
});
