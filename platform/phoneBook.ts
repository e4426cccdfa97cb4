import { get, set } from 'idb-keyval';
import { phoneTest } from './phoneTest';
import { saveFile } from './saveFile';

export interface PersonName {
  givenName?: string;
  middleName?: string;
  familyName?: string;
}

export interface PhoneBookRecord extends PersonName {
  company?: string;
  /** The month counts from 1. */
  birthday?: { day?: number; month?: number; year?: number };
  emailAddresses?: readonly string[];
  phoneNumbers?: readonly string[];
}

declare global {
  interface PhoneTest {
    phoneBook?: PhoneBookRecord[];
  }
}

/** What the browser hands out of somebody: names as they are shown, never in parts. */
interface PickedPerson {
  name?: string[];
  email?: string[];
  tel?: string[];
}

const KEY = 'phoneBook';

/** Also for where nothing can be stored. */
let picks: PhoneBookRecord[] | undefined;

/** Has the user choose people from the phone book, and keeps them. Gives whether there are any. */
export async function pickPeople(): Promise<boolean> {
  const { contacts } = navigator as Navigator & {
    contacts?: { select(fields: string[], options: { multiple: boolean }): Promise<PickedPerson[]> };
  };
  const people = (await contacts?.select(['name', 'email', 'tel'], { multiple: true })) ?? [];
  if (!people.length) return false;
  picks = people.map(({ name, email, tel }) => ({ givenName: name?.[0], emailAddresses: email, phoneNumbers: tel }));
  await set(KEY, picks).catch(() => undefined);
  return true;
}

/** No browser opens the whole phone book: these are the people whom the user has picked. */
export async function readAll(): Promise<readonly PhoneBookRecord[]> {
  if (phoneTest?.phoneBook) return phoneTest.phoneBook;
  picks ??= await get<PhoneBookRecord[]>(KEY).catch(() => undefined);
  return picks ?? [];
}

const escape = (text = '') => text.replace(/[\\,;]/g, '\\$&').replace(/\s+/g, ' ');

/** Hands the phone a card with a mobile number, which it offers to add to the phone book. */
export function newContact({ givenName, middleName, familyName, phoneNumber }: PersonName & { phoneNumber: string }): void {
  const name = [givenName, middleName, familyName].filter(Boolean).join(' ') || phoneNumber;
  const card = [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `N:${[familyName, givenName, middleName, '', ''].map(escape).join(';')}`,
    `FN:${escape(name)}`,
    `TEL;TYPE=CELL:${escape(phoneNumber)}`,
    'END:VCARD',
    '',
  ];
  saveFile(new Blob([card.join('\r\n')], { type: 'text/vcard' }), `${name.replace(/[\s\\/:*?"<>|]+/g, ' ')}.vcf`);
}
