/*
 * Draws a phone number as bold, pressable text and adds the owner's name in brackets once it is
 * found. The number as written is first turned into international format, asynchronously, because
 * the phone book is looked up by that format. The result leads to a user id, then to a name, and a
 * press hands over all that is known by then.
 */
import { useEffect, useState } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { BODY1_TEXT, FONT_WEIGHT_BOLD_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { parse } from 'platform/phoneNumbers';
import { getPhoneBookName, getPhoneBookNameByPhoneNumber } from 'zelto-app-base/model/names';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';

interface PhoneNumberSpanProps {
  /** As written in the text. */
  phoneNumber?: string;
  style?: StyleProp<TextStyle>;
  disabled?: boolean;
}

/**
 * The number in international format, read as a number of the user's own country. Undefined while it is being parsed
 * and if it isn't valid.
 */
function useInternationalNumber(phoneNumber: string | undefined): string | undefined {
  const ownNumber = useSelector((state: RootState) => state.authenState.phoneNumber);
  const [international, setInternational] = useState<string>();
  useEffect(() => {
    // Belongs to one run of the effect. If the number changes while parsing goes on, the cleanup
    // clears it, so a late answer for the old number can't replace the newer one.
    let isCurrent = true;
    const read = async () => {
      if (!ownNumber || !phoneNumber) return undefined;
      // Local numbers lack a country, so the user's own number supplies it. With calling code 84
      // and national number 901234567, the result is +84901234567.
      const country = (await parse(ownNumber))?.country;
      const number = await parse(phoneNumber, country);
      return number?.valid ? `+${number.callingCode}${number.nationalNumber}` : undefined;
    };
    const show = (number?: string) => {
      if (isCurrent) setInternational(number);
    };
    // A failed parse counts as an invalid number and clears the state.
    read().then(show, () => show());
    return () => {
      isCurrent = false;
    };
  }, [ownNumber, phoneNumber]);
  return international;
}

/** A phone number, with its owner's name if it is in the phone book. */
export function PhoneNumberSpan({ phoneNumber, style, disabled }: PhoneNumberSpanProps) {
  const formalizedPhoneNumber = useInternationalNumber(phoneNumber);
  const userId = useSelector((state: RootState) =>
    formalizedPhoneNumber ? selectPhoneBook(state)?.get(formalizedPhoneNumber)?.id : undefined,
  );
  // With a user id, the name can also draw on the contacts; without one, only the phone book is
  // asked.
  const ownerName = useSelector((state: RootState) =>
    userId
      ? getPhoneBookName(userId, selectContacts(state), selectPhoneBook(state))
      : getPhoneBookNameByPhoneNumber(formalizedPhoneNumber, selectPhoneBook(state)),
  );
  const showOptions = useOperation('onShowPhoneNumberOptions');
  // Stands below the hooks, which React needs to be called in the same order on each draw.
  if (!phoneNumber) return null;
  // `formalizedPhoneNumber` and `userId` are undefined if the press comes before parsing is done,
  // or if the number is invalid.
  const press = () => void showOptions({ phoneNumber, formalizedPhoneNumber, userId });
  return (
    <PressableText style={[BODY1_TEXT, style, FONT_WEIGHT_BOLD_STYLE]} hasLongPress onPress={disabled ? undefined : press}>
      {ownerName ? `${phoneNumber} (${toInlineText(ownerName)})` : phoneNumber}
    </PressableText>
  );
}
