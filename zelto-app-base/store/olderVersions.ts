import { mapKeys, mapValues, memoize, omit, pickBy } from 'es-toolkit';
import { toEntries } from 'zelto-app-base/model/storedEntries';

/** Until version 15, each slice was a single record under its name, and drafts of other users were inside it. */
interface OlderSlice {
  version: number;
  owner?: string | null;
  json: string;
}

type Fields = Record<string, unknown>;

/** How the keys of a user's records begin. */
export const nameOwner = memoize((userId?: string) => `user ${encodeURIComponent(userId ?? '')}`);

const POSTS = ['categoryState', 'postInfoState', 'threadState', 'commentInfoState'];

/** For each version, the slices whose data was stored in another format before it. */
const DROPPED: Record<number, readonly string[]> = {
  1: ['authenState'],
  2: ['authenState'],
  3: ['authenState', ...POSTS],
  4: ['authenState', ...POSTS],
  5: ['authenState', ...POSTS],
  6: ['authenState', ...POSTS, 'mediaState'],
  7: ['mediaState'],
  8: ['contactState'],
  9: POSTS,
  10: ['giphyState'],
  11: ['mediaState'],
  12: ['notificationState', 'videoState'],
  13: ['notificationState', 'videoState', 'categoryState'],
  14: ['notificationState', 'videoState', 'categoryState', 'liveStreamState'],
};

const isReadable = (name: string, version = -1) =>
  !Object.entries(DROPPED).some(([step, names]) => Number(step) > version && names.includes(name));

/** Entries were stored as a record, as a list of pairs, or as a list of records. */
const toGroup = (entries: unknown): object =>
  Array.isArray(entries)
    ? Object.fromEntries(entries.map((entry: { id: string }) => (Array.isArray(entry) ? entry : [entry.id, entry])))
    : Object(entries);

const splitGroups = (stored: Fields) => toEntries(mapValues(stored, toGroup));

/** Slices that are now stored entry by entry. */
const CONVERTERS: Partial<Record<string, (stored: Fields) => Fields>> = {
  clipboardState: splitGroups,
  emojiState: splitGroups,
  historyState: splitGroups,
  formState({ forms }) {
    const { FORM_UNSENT_MESSAGES, ...others } = Object(forms);
    const { messages, ...fields } = Object(FORM_UNSENT_MESSAGES);
    return toEntries({ ...others, FORM_UNSENT_MESSAGES: { ...fields, ...toGroup(messages) } });
  },
  postInfoState: ({ unpublished, ...posts }) => ({ ...posts, ...splitGroups({ unpublished }) }),
};

/** Returns the changes that turn the stored slices into records of their owners. Newer records stay. */
export function upgrade(stored: Fields, isPhones: (name: string) => boolean): Record<string, string | null> {
  const older = pickBy(stored, (value) => typeof value === 'object') as Record<string, OlderSlice>;
  const changes: Record<string, string | null> = mapValues(older, () => null);
  const values: Record<string, Fields> = {};
  for (const [name, { version, json }] of Object.entries(older)) {
    try {
      if (isReadable(name, version)) values[name] = Object(JSON.parse(json)) as Fields;
    } catch {
      // the others are still readable
    }
  }
  const drafts = ['formState', 'historyState', 'feedEditorState'].map((name) => values[name]?.userId);
  const account = values.authenState?.anonymous === false ? values.authenState.userId : undefined;
  const user = (account ?? drafts.find(Boolean) ?? '') as string;

  function add(owner: string, name: string, value: Fields): void {
    const own = omit(value, ['waiting', 'ownerId', ...(name === 'authenState' ? [] : ['userId'])]);
    const fields = CONVERTERS[name]?.(own) ?? own;
    const texts: Record<string, string> = mapKeys(
      mapValues(fields, (field) => JSON.stringify(field)),
      (_, field) => `${owner}/${name}/${field}`,
    );
    Object.assign(changes, omit(texts, Object.keys(stored)));
    for (const [id, draft] of Object.entries(Object(value.waiting))) {
      add(nameOwner(id), name, name === 'formState' ? { forms: draft } : (draft as Fields));
    }
  }
  for (const [name, value] of Object.entries(values)) {
    const owner = (value.ownerId ?? older[name]!.owner ?? user) as string;
    try {
      add(isPhones(name) ? 'phone' : nameOwner(owner), name, value);
    } catch {
      // as above
    }
  }
  if (user) changes['phone/appState/ownerId'] ??= JSON.stringify(user);
  return changes;
}
