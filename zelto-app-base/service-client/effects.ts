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
  paths.respondChatcamRequest,
  paths.prepareStream,
  paths.authenticate,
  paths.keepActive,
  paths.addNotificationToken,
  paths.report,
]);

/** These change only the given answers. All others may add something to any list. */
const CHANGED: Readonly<Record<string, readonly string[]>> = {
  [paths.syncContacts]: [paths.getFriends],
  [paths.clearNumberNotifications]: [paths.getNumberNotifications],
  [paths.seenNotifications]: [paths.getNumberNotifications, paths.getNotificationList],
  // seeing messages changes only how many are new
  [paths.changeMessageStatus]: [paths.getConversationList, paths.getConversationInfos],
};

const PATHS = new Set<string>(Object.values(paths));

/** Those of other services, such as that for media, aren't in `paths`. */
export const changesNothing = (path: string) => !PATHS.has(path) || HARMLESS.has(path);
export const isReading = (path: string) => READS.has(path);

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

const IDS = new Set(['id', 'ids', 'threadId', 'topicId', 'conversationId', 'streamerId']);

/** The ids of all records in a request or answer. */
export const findIds = (value: unknown) => findIn(value, IDS, new Set());

const COUNTING = new Set(['feed', 'father']);

/** Stands for the paths of all lists, because any of them may lack something that was just added. */
const LISTS = '/';

/** What a request reads. Additions to the list of a place, such as a chat, name that place. */
export function findRead(path: string, fields?: object): Set<string> {
  const found = findIds(fields);
  return (found.size ? found : found.add(LISTS)).add(path);
}

/** What a request has changed. */
export function findChanged(path: string, fields: object | undefined, answer: unknown): Set<string> {
  if (CHANGED[path]) return new Set(CHANGED[path]);
  // the post and the comment that count the comment in the answer
  return findIn(answer, COUNTING, findIds(fields).add(LISTS));
}
