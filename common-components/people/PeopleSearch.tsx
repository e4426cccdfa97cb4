/*
 * Filters loaded people by name and provides the field for typing the text. The names are
 * simplified once per list and phone book, and each new text is then only compared with them.
 * Profile and phone book name are joined into one string, so the words of a search may be spread
 * over both.
 */
import { useMemo } from 'react';
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { INPUT_BACKGROUND, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { NO_OUTLINE, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { getPhoneBookNameByPhoneNumber } from 'zelto-app-base/model/names';
import { isBlank, toVnNoSign } from 'zelto-app-base/model/text';
import { selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { Profile } from 'zelto-app-base/people/state';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Has to be applied to the names and to the sought text alike, or accents and capitals would
 * prevent a match.
 */
const simplify = (text: string) => toVnNoSign(text).toLowerCase();

/** People whose profile name or phone book name contains all words of the text, ignoring accents. */
export function usePeopleCalled(text: string, people: readonly Profile[]): readonly Profile[] {
  const phoneBook = useSelector(selectPhoneBook);
  const isSought = !isBlank(text);
  // Kept apart from the filter, so that another letter doesn't simplify every name again. Without
  // a search the work is skipped.
  const names = useMemo(
    () =>
      isSought
        ? people.map(({ name = '', phoneNumber }) =>
            simplify(`${name} ${getPhoneBookNameByPhoneNumber(phoneNumber, phoneBook) ?? ''}`),
          )
        : [],
    [isSought, people, phoneBook],
  );
  return useMemo(() => {
    // Returns the same array, so the list sees no new data when there is no search.
    if (!isSought) return people;
    // A blank at the end of the text yields an empty last word, which every name contains, so "an
    // " finds the same people as "an".
    const words = simplify(text).split(/\s+/);
    // The names have the same order and length as the people, which makes the index valid. Words
    // match anywhere in a name and in any order: "an" also finds "Lan".
    return people.filter((_, index) => words.every((word) => names[index]!.includes(word)));
  }, [isSought, people, names, text]);
}

/** Search field for a long list of people. */
export function PeopleSearchField(props: TextInputProps) {
  // The caller's props come after the defaults, so they can replace the placeholder or input mode
  // but not the placeholder colour or the style.
  return (
    <View style={styles.pill}>
      <AppIcon name="search" size={18} color={TEXT_BLACK_SECONDARY} />
      <TextInput
        {...TEXT_INPUT_DEFAULT_PROPS}
        inputMode="search"
        placeholder={commonLabels.findFriends}
        {...props}
        placeholderTextColor={TEXT_BLACK_SECONDARY}
        style={styles.field}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H,
    height: 44,
    marginHorizontal: MARGIN_H_MEDIUM,
    marginVertical: MARGIN_V,
    paddingHorizontal: 12,
    borderRadius: 22,
    backgroundColor: INPUT_BACKGROUND,
  },
  // the surrounding box already has a border
  field: {
    flex: 1,
    minWidth: 0,
    height: '100%',
    fontSize: 16,
    color: TEXT_BLACK_PRIMARY,
    ...NO_OUTLINE,
  },
});
