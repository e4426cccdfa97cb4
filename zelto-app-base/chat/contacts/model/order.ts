import type { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { getLiveTime } from 'zelto-app-base/live/model/listing';
import type { StreamInfo } from 'zelto-app-base/live/state';
import { STATUS_ONLINE } from 'zelto-app-base/model/domain';
import { getContactStatus, getLastOnlineTimeInMs } from 'zelto-app-base/model/names';
import type { Contact } from 'zelto-app-base/people/state';

type Streams = Map<string, StreamInfo>;
type Contacts = Map<string, Contact>;

/**
 * Sorts the user's chat contacts: online people first, sorted by how long they have been live, then the others by when
 * they were last online.
 */
export function sortChatContacts(contacts: Contacts, streams: Streams): string[] {
  const now = currentTime();
  return [...contacts.values()]
    .filter(({ isChatContact }) => isChatContact)
    .map((contact) => {
      const isOnline = getContactStatus(contact) === STATUS_ONLINE;
      const liveTime = isOnline ? getLiveTime(streams.get(contact.id), now) : 0;
      return { id: contact.id, isOnline, liveTime, time: getLastOnlineTimeInMs(contact) };
    })
    .sort((one, other) => Number(other.isOnline) - Number(one.isOnline) || other.liveTime - one.liveTime || other.time - one.time)
    .map(({ id }) => id);
}

export const listBlocked = (contacts: Contacts): string[] =>
  [...contacts.values()].filter(({ blocking }) => blocking).map(({ id }) => id);

/** Rows of a list with a fixed order. */
export interface HeldRows {
  ids: readonly string[];
  /** People removed from the list but not yet from the store. */
  goneIds: readonly string[];
}

export const NO_ROWS: HeldRows = { ids: [], goneIds: [] };

/** Existing rows keep their places; new people are added at the end. */
export function addRows(rows: HeldRows, ids: readonly string[]): HeldRows {
  const goneIds = rows.goneIds.filter((id) => ids.includes(id));
  const knownIds = new Set([...rows.ids, ...goneIds]);
  const added = ids.filter((id) => !knownIds.has(id));
  if (!added.length && goneIds.length === rows.goneIds.length) return rows;
  return { ids: [...rows.ids, ...added], goneIds };
}

export function removeRow({ ids, goneIds }: HeldRows, id: string): HeldRows {
  return { ids: ids.filter((shown) => shown !== id), goneIds: [...goneIds, id] };
}
