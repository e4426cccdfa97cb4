import { whenIdle } from 'platform/idle';
import type { PhoneBookRecord } from 'platform/phoneBook';
import { parse } from 'platform/phoneNumbers';
import { isBlankOrNull } from 'zelto-app-base/model/text';
import type { SyncContactEntry } from 'zelto-app-base/people/state';

/** Shorter numbers belong to services. */
const LEAST_NUMBER_LENGTH = 9;
/** How many numbers are parsed before the browser can draw again. */
const NUMBERS_AT_ONCE = 40;

const nameOf = (name?: string) => (isBlankOrNull(name) ? undefined : name);

function timeOf({ day, month, year = 1970 }: NonNullable<PhoneBookRecord['birthday']>): number | undefined {
  return day && month ? new Date().setFullYear(year, month - 1, day) : undefined;
}

function describe(phoneNumber: string, record: PhoneBookRecord): SyncContactEntry {
  const { givenName, middleName, familyName, company, birthday, emailAddresses } = record;
  return {
    phoneNumber,
    emails: emailAddresses && [...emailAddresses],
    birthDate: birthday && timeOf(birthday),
    firstName: nameOf(givenName),
    middleName: nameOf(middleName),
    lastName: nameOf(familyName),
    company: company || undefined,
  };
}

/**
 * Converts the phone numbers of a phone book into the international format, without duplicates. Numbers without a
 * country code are assumed to be from the user's country. Returns nothing if the user's own number is unknown.
 */
export async function listEntries(records: readonly PhoneBookRecord[], ownNumber = ''): Promise<SyncContactEntry[]> {
  const country = (await parse(ownNumber))?.country;
  if (!country) return [];
  const entries = new Map<string, SyncContactEntry>();
  let count = 0;
  for (const record of records) {
    for (const text of record.phoneNumbers ?? []) {
      if (text.length < LEAST_NUMBER_LENGTH) continue;
      count += 1;
      if (count % NUMBERS_AT_ONCE === 0) await new Promise<void>((resolve) => void whenIdle(resolve));
      const number = await parse(text, country);
      if (!number?.valid) continue;
      const phoneNumber = `+${number.callingCode}${number.nationalNumber}`;
      if (phoneNumber !== ownNumber) entries.set(phoneNumber, describe(phoneNumber, record));
    }
  }
  return [...entries.values()];
}
