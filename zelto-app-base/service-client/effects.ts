import { paths } from './paths';

// What requests read and change. A forgotten entry costs a request now and then, but never shows anything wrong.

/** Requests whose name begins with one of these words read something. All others change what they name. */
export const READING = /^(get|load|explore|search)/;
const READS = new Set<string>(Object.entries(paths).flatMap(([name, path]) => (READING.test(name) ? path : [])));

/** These change nothing that an answer could contain. */
const HARMLESS = new Set<string>([
  paths.sendMessage,
  paths.notifyConversationTyping,
  paths.changeConversationStatus,
  paths.touchChatTopic,
  paths.viewFeeds,
  paths.seenComments,
  paths.subcribeStream,
  paths.unsubcribeStream,
  paths.pingStream,
  paths.checkStreamPasscode,
]);

/** Changes that may wait for a connection for a long time. */
const LASTING = new Set<string>([paths.reactFeed, paths.reactComment, paths.reactChatMessage, paths.seenNotifications]);

/** What they change in a record. */
export const LASTING_FIELDS = ['reactions', 'interact', 'lastReactUserId', 'unread'];

/** The user is seeing messages, so that chats have fewer unseen ones. */
export const SEEING = paths.changeMessageStatus;

/** Answers without ids that a request changes. */
const ALSO_CHANGED: ReadonlyMap<string, string> = new Map([
  [paths.clearNumberNotifications, paths.getNumberNotifications],
  [paths.seenNotifications, paths.getNumberNotifications],
  [paths.updateAccountInfo, paths.getAccountInfo],
  [SEEING, paths.getConversationList],
]);

/** Requests to other services have no path. */
export function classify(path: string): 'reads' | 'changes' | 'lasts' | 'harmless' {
  if (!path || HARMLESS.has(path)) return 'harmless';
  if (READS.has(path)) return 'reads';
  return LASTING.has(path) ? 'lasts' : 'changes';
}

/** Lists with nothing but the ids of people, sometimes thousands. */
const PEOPLE = new Set(['members', 'seenUsers', 'deliveredUsers']);

function findIn(value: unknown, names: ReadonlySet<string>, found: Set<string>): Set<string> {
  if (typeof value !== 'object' || !value) return found;
  for (const [name, field] of Object.entries(value)) {
    if (PEOPLE.has(name)) continue;
    if (names.has(name)) for (const id of [field].flat()) if (typeof id === 'string') found.add(id);
    findIn(field, names, found);
  }
  return found;
}

const IDS = new Set(['id', 'ids', 'threadId', 'conversationId', 'streamerId']);

/** The ids of all records in a request or answer. */
export const findIds = (value: unknown) => findIn(value, IDS, new Set());

/** What a request reads or changes: records by their ids, or an answer without ids by its path. */
export function findSubjects(path: string, fields?: object): Set<string> {
  // seeing messages changes only how many are new, not the messages that it names
  const ids = path === SEEING ? new Set<string>([SEEING]) : findIds(fields);
  return ids.add(ALSO_CHANGED.get(path) ?? path);
}

const COUNTING = new Set(['feed', 'father']);

/** Stands for all lists, because any of them may lack something that was just created. */
export const LISTS = 'lists';

/**
 * What a change concerns besides its subjects: the post and the comment that count the comment in the answer, and all lists
 * if something was created.
 */
export function findAlsoChanged(subjects: ReadonlySet<string>, answer: unknown): Set<string> {
  const isNew = [...findIds(answer)].some((id) => !subjects.has(id));
  return findIn(answer, COUNTING, new Set(isNew ? [LISTS] : []));
}
