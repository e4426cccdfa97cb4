import { del, get, set } from 'idb-keyval';
import { phoneTest } from './phoneTest';
import { saveFile } from './saveFile';

interface PersonName {
  givenName?: string;
  middleName?: string;
  familyName?: string;
}

export interface PhoneBookRecord extends PersonName {
  company?: string;
  /** `month` starts at 1. */
  birthday?: { day?: number; month?: number; year?: number };
  emailAddresses?: readonly string[];
  phoneNumbers?: readonly string[];
}

declare global {
  interface PhoneTest {
    phoneBook?: PhoneBookRecord[];
  }
}

/** Data from the browser's contact picker. It contains only full names. */
interface PickedPerson {
  name?: string[];
  email?: string[];
  tel?: string[];
}

const KEY = 'phoneBook';

interface Picks {
  people: PhoneBookRecord[];
  /** The user for whom they were first read. */
  owner?: string;
}

/** Kept in memory as well, in case storage is blocked. */
let picks: Picks | undefined;

async function keep(next: Picks | undefined): Promise<void> {
  picks = next;
  await (next ? set(KEY, next) : del(KEY)).catch(() => undefined);
}

async function load(): Promise<Picks | undefined> {
  picks ??= await get<Picks>(KEY).catch(() => undefined);
  return picks;
}

/** Lets the user pick people from the phone book and stores them. Resolves to whether any were picked. */
export async function pickPeople(): Promise<boolean> {
  const { contacts } = navigator as Navigator & {
    contacts?: { select(fields: string[], options: { multiple: boolean }): Promise<PickedPerson[]> };
  };
  const people = (await contacts?.select(['name', 'email', 'tel'], { multiple: true })) ?? [];
  if (!people.length) return false;
  await keep({
    people: people.map(({ name, email, tel }) => ({ givenName: name?.[0], emailAddresses: email, phoneNumbers: tel })),
  });
  return true;
}

export const hasPeople = async () => Boolean((await load())?.people);

/**
 * Browsers can't read the whole phone book, so these are the people that the user has picked. Another user of the phone
 * doesn't get them and has to pick their own.
 */
export async function readAll(owner: string): Promise<readonly PhoneBookRecord[]> {
  if (phoneTest?.phoneBook) return phoneTest.phoneBook;
  const held = await load();
  if (!held?.people) return [];
  if (held.owner === owner) return held.people;
  await keep(held.owner === undefined ? { ...held, owner } : undefined);
  return picks?.people ?? [];
}

const escape = (text = '') => text.replace(/[\\,;]/g, '\\$&').replace(/\s+/g, ' ');

/** Creates a contact card with a mobile number, which the phone offers to add to the phone book. */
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
