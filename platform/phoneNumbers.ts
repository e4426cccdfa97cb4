import type { CountryCode } from 'libphonenumber-js/max';

export interface PhoneNumber {
  /** Country code with two letters. Undefined if several countries share the number range. */
  country?: string;
  /** Digits only, for example "84". */
  callingCode: string;
  nationalNumber: string;
  /** Whether the number is valid in its country. */
  valid: boolean;
}

/** Parses a phone number as written by a user. `country` is used only for numbers in national format. */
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
