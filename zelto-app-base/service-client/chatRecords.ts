type Check = (value: unknown) => boolean;

const isOf =
  (...types: string[]): Check =>
  (value) =>
    types.includes(typeof value);

const isRecord: Check = (value) => typeof value === 'object' && !Array.isArray(value);

const named = (check: Check, names: string) => names.split(' ').map((name) => [name, check] as const);

const LISTS_OF_RECORDS = 'conversations systemRooms userRooms members topics messages deliveredUsers seenUsers';

/** What conversations, messages and all that belongs to them hold. A name means the same in each of them. */
const FIELDS: ReadonlyMap<string, Check> = new Map([
  ...named(
    isOf('string'),
    'id cid type status roomType title avatarUrl backgroundUrl createdTime updateTime joinedTime askedTime expiryTime ' +
      'text ownerId ownerName conversationId topicId repliedThreadId targetMessageId revokedBy lastReactUserId ' +
      'lastReaction prevToken url coverUrl mediaCode provider feedId streamerId subscribeMode metaData chatcamAutoplayMode ' +
      'owner addedMember removedMember otherMember color oldTitle oldColor requestId messageId roomId userId ' +
      'attachmentId attachmentType tintColor action',
  ),
  ...named(
    isOf('number'),
    'noMembers noStreams noPermissionRequests likes unseenCount messageCount visibleCount memberSeenCount ' +
      'totalPendingMemberSeen muteInMs ageInMs modifiedAgeInMs ratio width height order timeMs',
  ),
  ...named(isOf('string', 'number'), 'accessTime'),
  ...named(isOf('boolean'), 'attending accepted audioEnabled'),
  ...named(isRecord, 'payload settings theme managers lastMessage originalMessage thread data source reactions interact'),
  ...named(isOf('object'), 'permissions'),
  ...named(Array.isArray, `payloads attachments supervisor admin mod ${LISTS_OF_RECORDS}`),
]);

const IDENTIFIED: ReadonlySet<string> = new Set(LISTS_OF_RECORDS.split(' '));

/** Real records lie a few levels deep. Following one that is nested without end would fail for the whole answer. */
const DEEPEST_LEVEL = 30;

function readList(items: unknown[], isIdentified: boolean, level: number): unknown[] {
  items.forEach((item, index) => (items[index] = read(item, level)));
  const isReadable = (item: unknown) => item !== null && (!isIdentified || Boolean((item as { id?: string }).id));
  return items.every(isReadable) ? items : items.filter(isReadable);
}

function readField(name: string, value: unknown, level: number): unknown {
  if (value === null) return null;
  if (FIELDS.get(name)?.(value) === false) return undefined;
  return IDENTIFIED.has(name) ? readList(value as unknown[], true, level) : read(value, level);
}

/** Null for what can't be read at all. */
function read(value: unknown, levelAbove: number): unknown {
  if (typeof value !== 'object' || !value) return value;
  const level = levelAbove + 1;
  if (level > DEEPEST_LEVEL) return null;
  if (Array.isArray(value)) return readList(value, false, level);
  const record = value as Record<string, unknown>;
  for (const name in record) {
    const field = record[name];
    const readable = readField(name, field, level);
    if (readable !== field) record[name] = readable;
  }
  return value;
}

/**
 * Takes out of an answer what the client can't read: fields of another type than theirs, and records of lists that can't be
 * told from others. So one that somebody has got wrong doesn't take the rest along. There may be thousands of records, so
 * the answer itself is changed.
 */
export const keepReadable = <Value>(value: Value): Value => read(value, 0) as Value;

/**
 * Reads an answer without what the client can't read.
 *
 * @__NO_SIDE_EFFECTS__
 */
export const readable =
  <Reply>(decode: (body: never) => Reply) =>
  (body: unknown): Reply =>
    decode(keepReadable(body) as never);
