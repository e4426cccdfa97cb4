/*
 * Shows the inside of a contact picker: title bar, strip of chosen people, search field and list.
 * Contacts from the store and the phone book are filtered by listContacts and then narrowed by
 * searchContacts as the user types. In multiple mode a press toggles an entry in the chosen map,
 * and the done button reports the whole map; otherwise a press reports one contact at once. The
 * selection and search text live only as long as the component is mounted, so the caller has to
 * remount it to start over.
 */
import { OrderedMap } from 'immutable';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { ContactRow } from 'common-components/people/ContactRow';
import { PassingContact } from 'common-components/people/PassingContact';
import { PeopleSearchField } from 'common-components/people/PeopleSearch';
import { BUTTON_GRAY, TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import {
  AVATAR_SIZE_MEDIUM,
  BOTTOM_GAP,
  BOTTOM_SAFE_SPACE_HEIGHT,
  MARGIN_H,
  MARGIN_H_MEDIUM,
  PADDING_V,
} from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND, TEXT_INPUT_NAME_PROPS } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { List, type ListHandle } from 'platform/lists';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { type Contact, interactContacts } from 'zelto-app-base/people/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonHints, commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { ChoiceMark, WITHOUT_MARK } from './ChoiceMark';
import { ChosenContact } from './ChosenContact';
import { ChosenStrip } from './ChosenStrip';
import { type ContactFilter, type ListedContact, listContacts, searchContacts } from './contacts';
import { PickerBar } from './PickerBar';

export interface Choice {
  topBarTitle?: string;
  doneButtonTitle?: string;
  searchPlaceholder?: string;
  /** Whether several contacts can be selected. Otherwise a press selects one and closes the picker. */
  multiple?: boolean;
  /**
   * Whether the done button also closes the picker. With false, it stays open until the caller
   * closes it, for example after showing a spinner.
   */
  dismissOnSubmit?: boolean;
  /** Which contacts to list; by default all. */
  filters?: ContactFilter | readonly ContactFilter[];
  /** The contacts selected at first. */
  selections?: readonly Contact[];
  /**
   * Left out of the list. Only the ids are needed, so any objects that have one will do.
   */
  excludedContacts?: readonly { id: string }[];
  /** In the order they were selected. Only the ids match the store; the names are prepared for searching. */
  onSelectContacts?(contacts: Contact[]): void;
}

/**
 * State of the surrounding window, supplied by ContactPicker and not by its users.
 */
interface Opened {
  isOpen: boolean;
  isFirstOpening: boolean;
  onClose(): void;
}

/**
 * The list is told this height and the row style applies it, so they have to stay equal for scroll
 * positions to be right.
 */
const ROW_HEIGHT = AVATAR_SIZE_MEDIUM + 2 * PADDING_V;
const SIZES = { '': ROW_HEIGHT };

/** Keeps the old content while the window slides away. */
function useUntilClosed<Value>(value: Value, isOpen: boolean): Value {
  // Starts with the value of the first render, so there is something to return even if the window
  // closes at once.
  const [last, setLast] = useState(value);
  // Setting state while rendering is fine here because the condition turns false right after: the
  // repeated render finds last equal to value. While closed, last is left alone and new values are
  // ignored.
  if (isOpen && last !== value) setLast(value);
  return isOpen ? value : last;
}

/**
 * Pass filters and excludedContacts with a stable identity if possible, because a new array or
 * function on each render builds the list again each time.
 */
function useListedContacts({ isOpen, filters, excludedContacts }: Choice & Opened): ListedContact[] {
  // Picking someone updates their interaction time in the store. Holding on to the old contacts
  // keeps the rows from changing order while the window closes.
  const contacts = useUntilClosed(useSelector(selectContacts), isOpen);
  const phoneBook = useSelector(selectPhoneBook);
  const userId = useSelector(selectUserId);
  return useMemo(
    () => listContacts(contacts, phoneBook, { filters, userId, excludedContacts }),
    [contacts, phoneBook, filters, userId, excludedContacts],
  );
}

/** The content of an open contact picker. */
export function ContactChoice(props: Choice & Opened) {
  // The new empty array for missing selections does no harm, because it is read only by the
  // initializer of the chosen state.
  const { multiple = true, dismissOnSubmit = true, selections = [], isFirstOpening, onClose, onSelectContacts } = props;
  const { topBarTitle = commonLabels.selectFriends, doneButtonTitle = commonLabels.done } = props;
  const { searchPlaceholder = commonHints.enterNameOrPhoneNumber } = props;
  const dispatch = useDispatch<Dispatch>();
  const list = useRef<ListHandle>(null);
  const [text, setText] = useState('');
  // Runs once per mount, so later changes of selections have no effect. The map keeps the order of
  // selection and holds each id once. A picker for one person ignores selections and starts empty.
  const [chosen, setChosen] = useState(() =>
    OrderedMap((multiple ? selections : []).map((contact) => [contact.id, contact] as const)),
  );
  const contacts = useListedContacts(props);
  // Kept apart from the listing above, so that typing only repeats the search and not the
  // filtering.
  const found = useMemo(() => searchContacts(contacts, text), [contacts, text]);

  // Handles a press on a row. Selecting several only changes local state; the store and the caller
  // hear of it in submit.
  function pick(contact: ListedContact) {
    const { id } = contact;
    if (multiple) {
      // Removing and adding again moves a person to the end: An, Bo, Chi becomes Bo, Chi, An after
      // two presses on An.
      setChosen((before) => (before.has(id) ? before.delete(id) : before.set(id, contact)));
      // clear the search text for the next person
      setText('');
      return;
    }
    // The interaction is recorded before the callback runs, so the caller already finds the new
    // time in the store.
    onClose();
    dispatch(interactContacts([id]));
    onSelectContacts?.([contact]);
  }
  // Reports the selection of multiple mode. The done button is disabled while nothing is chosen,
  // so the array has at least one contact.
  function submit() {
    if (dismissOnSubmit) onClose();
    onSelectContacts?.([...chosen.values()]);
    // The callback has already run here, unlike in pick, so it can't count on the new interaction
    // times.
    dispatch(interactContacts([...chosen.keys()]));
  }
  // Scrolls to the row of a pressed chip and centers it. The index refers to the search results,
  // so a person hidden by the current search gives -1 and nothing moves.
  function showInList(id: string) {
    const index = found.findIndex((contact) => contact.id === id);
    if (index >= 0) list.current?.scrollToIndex({ index, animated: true, viewPosition: 0.5 });
  }
  // Other results make the old offset meaningless, so each change of the text starts at the top.
  // Clearing the text in pick goes around this and doesn't ask the list to scroll.
  function search(next: string) {
    setText(next);
    list.current?.scrollToOffset({ offset: 0 });
  }

  // Keeps its value after the timer has fired or was cancelled. That is how restartList knows it
  // has run before, so focusing the field again doesn't scroll the list a second time.
  const restart = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Stops a waiting timer when the picker is unmounted.
  useEffect(() => () => clearTimeout(restart.current), []);
  /**
   * Scrolls back to the start after the keyboard has opened for the first time, because that may move the list.
   * Cancelled when the user scrolls, which closes the keyboard.
   */
  function restartList() {
    if (!isFirstOpening || restart.current) return;
    restart.current = setTimeout(() => list.current?.scrollToOffset({ offset: 0, animated: true }), TIME_SEC);
  }

  return (
    <View style={FULL_FLEX_WHITE_BACKGROUND}>
      <PickerBar title={topBarTitle} tintColor="black" onClose={onClose}>
        {multiple ? (
          <Touchable soundEnabled disabled={chosen.isEmpty()} onPress={submit}>
            <ButtonText text={doneButtonTitle} color={chosen.isEmpty() ? TEXT_BLACK_HINT_DISABLE : 'black'} />
          </Touchable>
        ) : null}
      </PickerBar>
      <ChosenStrip>
        {Array.from(chosen.values(), (contact) => (
          <ChosenContact key={contact.id} contact={contact} onPress={showInList} />
        ))}
      </ChosenStrip>
      <PeopleSearchField
        {...TEXT_INPUT_NAME_PROPS}
        returnKeyType="search"
        autoFocus
        placeholder={searchPlaceholder}
        value={text}
        onChangeText={search}
        onFocus={restartList}
        onBlur={() => clearTimeout(restart.current)}
      />
      <List
        ref={list}
        data={found}
        keyOf={({ id }) => id}
        sizes={SIZES}
        extraData={chosen}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="always"
        ListEmptyComponent={<Text style={styles.nobody}>{commonSentences.friendNotFound}</Text>}
        ListFooterComponent={<View style={styles.end} />}
        renderItem={(contact) => {
          // The map isn't part of the list's data, so it is passed as extraData too; otherwise a
          // toggle with an empty search would change no list data.
          const isChosen = chosen.has(contact.id);
          return (
            <Touchable
              {...(multiple && { accessibilityRole: 'checkbox', accessibilityState: { checked: isChosen } })}
              soundEnabled
              hitSlop={null}
              style={[styles.row, isChosen && styles.chosen]}
              data={contact}
              onPress={pick}
            >
              {multiple ? <ChoiceMark isChosen={isChosen} /> : null}
              <ContactRow id={contact.id} style={FLATTEN_STYLES.fullFlex} />
            </Touchable>
          );
        }}
        renderPassing={({ id }) => (
          <PassingContact
            id={id}
            style={[styles.row, styles.passing, multiple && styles.withoutMark, chosen.has(id) && styles.chosen]}
          />
        )}
      />
    </View>
  );
}

/**
 * In the style arrays chosen comes after row, so its gray replaces the white background.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H_MEDIUM,
    height: ROW_HEIGHT,
    paddingHorizontal: MARGIN_H_MEDIUM,
    backgroundColor: 'white',
  },
  passing: { gap: MARGIN_H },
  withoutMark: WITHOUT_MARK,
  chosen: { backgroundColor: BUTTON_GRAY },
  nobody: { ...FLATTEN_STYLES.body1Text, padding: MARGIN_H_MEDIUM, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  end: { height: BOTTOM_GAP + BOTTOM_SAFE_SPACE_HEIGHT },
});
