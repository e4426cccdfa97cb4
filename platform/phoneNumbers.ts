import type { CountryCode } from 'libphonenumber-js/max';

export interface PhoneNumber {
  /** Two letters; absent where several countries share the numbers. */
  country?: string;
  /** Digits only, as "84". */
  callingCode: string;
  nationalNumber: string;
  /** Whether the numbering plan of its country has such a number. */
  valid: boolean;
}

/** Reads a phone number as people write them. An international number needs no country; a national one is taken as of `country`. */
export async function parse(text: string, country?: string): Promise<PhoneNumber | undefined> {
  const { parsePhoneNumberFromString } = await import('libphonenumber-js/max');
  const number = parsePhoneNumberFromString(text, country as CountryCode | undefined);
  return (
    number && {
      country: number.country,
      callingCode: number.countryCallingCode,
      nationalNumber: number.nationalNumber,
      valid: number.isValid(),
    }
  );
}
