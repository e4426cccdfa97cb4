import { isIdentified } from 'zelto-app-base/model/identified';

type Check = (value: unknown) => boolean;

/** Real records have only a few levels. Endlessly nested data would otherwise make the whole reply fail. */
const DEEPEST_LEVEL = 30;

/** More items than any valid list has, such as the members of a large room. */
const MOST_ITEMS = 10_000;

/** Longer than any valid name, title or address. */
const LONGEST = 4000;

/** Texts that users can read in full, however long they are. They are only shortened where they are drawn. */
const READ_IN_FULL: ReadonlySet<string> = new Set(['description', 'message', 'text', 'content']);

const isOf =
  (...types: string[]): Check =>
  (value) =>
    types.includes(typeof value);

const isRecord: Check = (value) => typeof value === 'object' && !Array.isArray(value);

/** The user's own name and picture come as records with the state of their review. */
const isTextOrReviewed: Check = (value) => typeof value === 'string' || typeof Object(value).content === 'string';

const named = (check: Check, names: string) => names.split(' ').map((name) => [name, check] as const);

/** The type of each field, which is the same in all records. Other fields are kept as they are. */
const FIELDS: ReadonlyMap<string, Check> = new Map([
  ...named(
    Array.isArray,
    'feeds comments activities notifies profiles matches objects results payloads topics interests roles attachments ' +
      'conversations systemRooms userRooms members messages deliveredUsers seenUsers latestSubscribers supervisor admin mod ' +
      'contents formats fields terms',
  ),
  ...named(
    isOf('string'),
    'id cid type status roomType title description message text content phoneNumber url coverUrl backgroundUrl mediaCode ' +
      'provider createdTime updateTime joinedTime askedTime expiryTime startedTime streamStartedTime ownerId ownerName ' +
      'conversationId topicId repliedThreadId targetMessageId messageId roomId userId feed father feedId streamerId requestId ' +
      'attachmentId attachmentType revokedBy lastReactUserId lastReaction nextToken prevToken subscribeMode metaData ' +
      'streamMode streamMetaData passcode chatcamAutoplayMode addedMember removedMember otherMember color oldTitle oldColor ' +
      'tintColor action',
  ),
  ...named(
    isOf('number'),
    'noMembers noStreams noPermissionRequests noSubscribers likes views heat numberOfReplys totalReplys totalCount ' +
      'mutualCount unseenCount messageCount visibleCount memberSeenCount totalPendingMemberSeen touchInterval muteInMs ' +
      'ageInMs modifiedAgeInMs ratio width height order timeMs',
  ),
  ...named(isOf('string', 'number'), 'accessTime'),
  ...named(isOf('boolean'), 'attending accepted audioEnabled'),
  ...named(isTextOrReviewed, 'name avatarUrl'),
  ...named(isRecord, 'payload data settings theme managers lastMessage originalMessage thread source interact'),
  ...named(isOf('string', 'object'), 'owner device'),
  ...named(isOf('object'), 'permissions reactions'),
]);

/** Lists whose records have no id. */
const WITHOUT_IDS: ReadonlySet<string> = new Set(['attachments', 'matches', 'results', 'contents', 'formats', 'fields', 'terms']);

const isObject = (value: unknown) => typeof value === 'object';

/** Removes null, and from lists of records also what has no valid id. */
function readList(items: unknown[], needIds: boolean, level: number): unknown[] {
  const readable = items
    .slice(0, MOST_ITEMS)
    .map((item) => read(item, level))
    .filter((item) => item !== null);
  // some lists contain only ids
  const areRecords = needIds && readable.filter(isObject).length >= readable.length / 2;
  return areRecords ? readable.filter(isIdentified) : readable;
}

function readField(name: string, value: unknown, level: number): unknown {
  if (typeof value === 'string') return value.length > LONGEST && !READ_IN_FULL.has(name) ? value.slice(0, LONGEST) : value;
  return Array.isArray(value) ? readList(value, !WITHOUT_IDS.has(name), level) : read(value, level);
}

/** Returns null for data that is nested too deeply. */
function read(value: unknown, levelAbove: number): unknown {
  if (typeof value !== 'object' || !value) return value;
  const level = levelAbove + 1;
  if (level > DEEPEST_LEVEL) return null;
  if (Array.isArray(value)) return readList(value, false, level);
  const record = value as Record<string, unknown>;
  // only this app adds request headers to pictures
  delete record.headers;
  for (const name in record) {
    const field = record[name];
    const check = FIELDS.get(name);
    if (field === null) {
      // code that reads an undefined field uses its default value. For attachments, null means that they were removed
      if (!check || (check === Array.isArray && name !== 'attachments')) record[name] = undefined;
    } else if (check?.(field) === false) {
      delete record[name];
    } else {
      const readable = readField(name, field, level);
      if (readable !== field) record[name] = readable;
    }
  }
  return value;
}

/**
 * Removes everything invalid from a reply or push message, so that one invalid record doesn't break the others: fields
 * with the wrong type, empty list items, and records without a valid id. Also shortens texts and lists that would make
 * the app slow wherever they are drawn, searched, sorted or stored. Changes the data itself, because it may contain
 * thousands of records.
 */
export const keepReadable = <Value>(value: Value): Value => read(value, 0) as Value;
