/*
 * Checks the two ways in which the contact list gets its order: a full sort of the store's
 * contacts, and held rows that only grow at the end or lose a person.
 */
import { Map } from 'immutable';
import { describe, expect, it } from 'vitest';
import type { StreamInfo } from 'zelto-app-base/live/state';
import type { Contact } from 'zelto-app-base/people/state';
import { addRows, NO_ROWS, removeRow, sortChatContacts } from './order';

const people = (contacts: Contact[]) => Map(contacts.map((contact) => [contact.id, contact]));

it('lists online people first, sorted by how long they have been live, then the others by when they were last online', () => {
  const person = (id: string, status?: string, lastOnline?: number | string) => ({
    id,
    isChatContact: true,
    onlineStatus: status ? { status, lastOnline } : undefined,
  });
  const contacts = people([
    person('nobody-knows'),
    person('long-ago', 'offline', Date.parse('2026-01-01')),
    { ...person('stranger', 'online', Date.now()), isChatContact: false },
    person('before', 'online', '2026-01-02T00:00:00Z'),
    // being on camera doesn't mean that the person reads messages
    person('filming', 'livecam', '2026-01-04T00:00:00Z'),
    person('there', 'online', Date.parse('2026-01-03')),
    person('has-ended', 'online', '2026-01-01T00:00:00Z'),
    person('just-live', 'online'),
    person('long-live', 'online'),
  ]);
  const stream = (alive: boolean, startedTimeMs = 0) => ({ alive, startedTimeMs }) as StreamInfo;
  // A start of 0 must not count as live since 1970, or 'just-live' would come before 'long-live'.
  const streams = Map(
    Object.entries({
      'just-live': stream(true),
      'long-live': stream(true, Date.now() - 9000),
      'has-ended': stream(false, 1),
      filming: stream(true, 1),
    }),
  );
  // 'there', 'before' and 'has-ended' follow by date, January 3, 2 and 1, as an ended stream gives
  // no live time. 'filming' has the latest date but isn't online, so it comes after them.
  const order = ['long-live', 'just-live', 'there', 'before', 'has-ended', 'filming', 'long-ago', 'nobody-knows'];
  expect(sortChatContacts(contacts, streams)).toEqual(order);
});

describe('rows with a fixed order', () => {
  const rows = addRows(NO_ROWS, ['a', 'b', 'c']);

  // `useOrderedRows` sets its state during rendering whenever the object differs, so a new but
  // equal object would make it render endlessly.
  it('return the same object when no one was added', () => {
    expect(addRows(rows, ['c', 'a'])).toBe(rows);
    expect(addRows(rows, ['d', 'c', 'e']).ids).toEqual(['a', 'b', 'c', 'd', 'e']);
  });

  it('show a removed person again only after the store has removed and re-added them', () => {
    // The store still lists 'b' here, and `goneIds` keeps it out.
    const removed = addRows(removeRow(rows, 'b'), ['a', 'b', 'd']);
    expect(removed.ids).toEqual(['a', 'c', 'd']);
    // The list without 'b' clears it from `goneIds`. After that 'b' counts as new and goes to the
    // end, not to its old place.
    expect(addRows(addRows(removed, ['a', 'd']), ['a', 'b', 'd']).ids).toEqual(['a', 'c', 'd', 'b']);
  });
});
