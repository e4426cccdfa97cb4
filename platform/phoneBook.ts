import { del, get, set } from 'idb-keyval';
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

interface Picks {
  people: PhoneBookRecord[];
  /** For whom they were first read. */
  owner?: string;
}

/** Also for where nothing can be stored. */
let picks: Picks | undefined;

async function keep(next: Picks | undefined): Promise<void> {
  picks = next;
  await (next ? set(KEY, next) : del(KEY)).catch(() => undefined);
}

async function load(): Promise<Picks | undefined> {
  picks ??= await get<Picks>(KEY).catch(() => undefined);
  return picks;
}

/** Has the user choose people from the phone book, and keeps them. Gives whether there are any. */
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
 * No browser opens the whole phone book: these are the people whom the user has picked. Another user of the phone doesn't
 * get them, and has to pick their own.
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
