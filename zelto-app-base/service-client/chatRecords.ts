import { type Check, createReader, isOf, named } from './records';

const isRecord: Check = (value) => typeof value === 'object' && !Array.isArray(value);

const LISTS_OF_RECORDS = 'conversations systemRooms userRooms members topics messages deliveredUsers seenUsers';

/**
 * The expected type of each field in conversations, messages and related records. A field name has the same type in all
 * of them.
 */
const FIELDS: ReadonlyMap<string, Check> = new Map([
  ...named(
    isOf('string'),
    'id cid type status roomType title avatarUrl backgroundUrl createdTime updateTime joinedTime askedTime expiryTime ' +
      'text ownerId ownerName conversationId topicId repliedThreadId targetMessageId revokedBy lastReactUserId ' +
      'lastReaction prevToken url coverUrl mediaCode provider feedId streamerId subscribeMode metaData chatcamAutoplayMode ' +
      'owner addedMember removedMember otherMember color oldTitle oldColor requestId messageId roomId userId ' +
      'attachmentId attachmentType tintColor action startedTime streamStartedTime streamMode streamMetaData passcode',
  ),
  ...named(
    isOf('number'),
    'noMembers noStreams noPermissionRequests likes unseenCount messageCount visibleCount memberSeenCount ' +
      'noSubscribers touchInterval totalPendingMemberSeen muteInMs ageInMs modifiedAgeInMs ratio width height order timeMs',
  ),
  ...named(isOf('string', 'number'), 'accessTime'),
  ...named(isOf('boolean'), 'attending accepted audioEnabled'),
  ...named(isRecord, 'payload settings theme managers lastMessage originalMessage thread data source reactions interact'),
  ...named(isOf('object'), 'permissions'),
  ...named(Array.isArray, 'payloads attachments supervisor admin mod latestSubscribers interests'),
]);

/** Removes everything from a response that doesn't have the expected type. */
export const keepReadable = createReader({ lists: LISTS_OF_RECORDS, fields: FIELDS });

/**
 * Wraps a decoder so that it only gets data of the expected types.
 *
 * @__NO_SIDE_EFFECTS__
 */
export const readable =
  <Reply>(decode: (body: never) => Reply) =>
  (body: unknown): Reply =>
    decode(keepReadable(body) as never);
