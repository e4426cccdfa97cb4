/*
 * Suggests contacts whose names match the word being typed, and reports the one that is pressed.
 * Contacts and phone book are read from the store while there is text, turned into candidates, and
 * then matched and cut to `limit`. Effects run after drawing to report a word without matches and
 * to refresh the callbacks that the rows use. A pick closes the panel, passes the person on and
 * records the interaction in the store.
 */
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { ContactRow } from 'common-components/people/ContactRow';
import { BORDER } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { type Contact, interactContacts } from 'zelto-app-base/people/state';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { listCandidates, matchPeople, mayBeName } from './people';

export interface PickedPerson extends Contact {
  /** The name in the user's phone book. */
  phoneBookName?: string | null;
}

interface PeopleTagSuggestionsProps {
  /** The word that is being typed. */
  filterText?: string | null;
  limit?: number;
  style?: StyleProp<ViewStyle>;
  onFriendTagPick?(person: PickedPerson): void;
  /** Called when no name matches. */
  onNoTag?(): void;
  onDismiss?(): void;
}

interface PersonProps {
  id: string;
  isFirst: boolean;
  onPick(id: string): void;
}

/** Memoized, so that it isn't redrawn while further letters match the same person. */
const Person = memo(function Person({ id, isFirst, onPick }: PersonProps) {
  return (
    <View role="listitem" style={isFirst ? undefined : styles.line}>
      <Touchable data={id} soundEnabled hitSlop={null} onPress={onPick}>
        <ContactRow id={id} style={styles.row} />
      </Touchable>
    </View>
  );
});

/** People that the user may want to mention. */
export function PeopleTagSuggestions(props: PeopleTagSuggestionsProps) {
  const { filterText, limit = 3, style, onFriendTagPick, onNoTag, onDismiss } = props;
  const isAsked = Boolean(filterText);
  // don't follow contacts while nothing is typed, because their online status changes all the time
  const contacts = useSelector((state: RootState) => (isAsked ? selectContacts(state) : null));
  const phoneBook = useSelector((state: RootState) => (isAsked ? selectPhoneBook(state) : null));
  // Kept apart from the matching below, so another letter filters the existing candidates and
  // doesn't build them again.
  const candidates = useMemo(() => (contacts && phoneBook ? listCandidates(contacts, phoneBook) : []), [contacts, phoneBook]);
  const people = useMemo(() => matchPeople(filterText, candidates, limit), [filterText, candidates, limit]);
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<RootState>();

  // Remembers the text of the previous drawing, so redraws with the same text, for example after a
  // contact changes, don't report it again.
  const lastText = useRef<string | null>(undefined);
  // Has no dependency list and so runs after every drawing. The comparison inside decides whether
  // there is something to report.
  useEffect(() => {
    const isNew = filterText !== lastText.current;
    lastText.current = filterText;
    if (isNew && filterText && mayBeName(filterText) && !people.length) onNoTag?.();
  });

  // Holds the latest callbacks for `pick`, which is created once and would otherwise keep those of
  // the first drawing.
  const callbacks = useRef({ onDismiss, onFriendTagPick });
  useEffect(() => {
    callbacks.current = { onDismiss, onFriendTagPick };
  });
  // State that is never set gives one function for the lifetime of the component. A new function
  // at each drawing would defeat the memoized rows.
  const [pick] = useState(() => (id: string) => {
    // Runs before the lookup, so the panel is dismissed even if the contact has left the store in
    // the meantime.
    callbacks.current.onDismiss?.();
    // Read at the time of the press, so the person passed on has current data.
    const state = getState();
    const contact = selectContacts(state)?.get(id);
    if (!contact) return;
    // Falls back to the contact's own name if the lookup gives none.
    const phoneBookName = getPhoneBookName(id, selectContacts(state), selectPhoneBook(state)) ?? contact.name;
    callbacks.current.onFriendTagPick?.({ ...contact, phoneBookName });
    dispatch(interactContacts([id]));
  });

  if (!people.length) return null;
  return (
    <View role="list" style={[styles.panel, style]}>
      {people.map(({ id }, index) => (
        <Person key={id} id={id} isFirst={index === 0} onPick={pick} />
      ))}
    </View>
  );
}

const line = { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: BORDER };
const styles = StyleSheet.create({
  panel: { backgroundColor: 'white', ...line },
  line,
  row: { paddingHorizontal: MARGIN_H, paddingVertical: MARGIN_V / 2 },
});
