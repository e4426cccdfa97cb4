import { isEqual } from 'es-toolkit';
import { Map } from 'immutable';
import { refineAttachments } from 'zelto-app-base/model/attachments';
import { getCreatedTime } from 'zelto-app-base/model/contents';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { MESSAGE_STATUS_REVOKE, type MessageStatus } from 'zelto-app-base/model/messages';
import type { ChatMessage, ChatMessageWire, MessageReceipt } from 'zelto-app-base/model/records';
import { takeLink } from 'zelto-app-base/model/textLink';

/** If a copy has no attachments, turns the first link in its text into one. Video links are preferred. */
export function _refineChatMessage(copy: ChatMessageWire): ChatMessageWire {
  if (copy.attachments?.length) return refineAttachments(copy);
  // skip the parsing for the many texts without a link
  if (!copy.text?.includes('://')) return copy;
  const taken = takeLink(copy.text);
  return taken ? { ...copy, text: taken.text, attachments: [taken.link] } : copy;
}

type Status = MessageStatus | null | undefined;

/** The newest status wins. */
export const getNextMessageStatus = (stored: Status, incoming: Status) => incoming || stored || undefined;

/** A deleted message stays deleted, even if a member still sees it, until a copy has `revokedBy: null`. */
function findStatus(held: ChatMessage | undefined, { status, revokedBy }: ChatMessageWire) {
  const staysDeleted = held?.status === MESSAGE_STATUS_REVOKE && revokedBy !== null;
  return staysDeleted ? MESSAGE_STATUS_REVOKE : getNextMessageStatus(held?.status, status);
}

/** When the message was written, or 0 if unknown. */
export const timeOf = (message: Pick<ChatMessageWire, 'createdTimeMs' | 'createdTime'> | undefined): number =>
  message?.createdTimeMs || toMsFromIso8601(message?.createdTime) || 0;

/** Time of the latest reply or of the message itself. The service sorts its pages by it. */
export const activityOf = (message: ChatMessageWire) => Math.max(message._sortTimeMs ?? 0, timeOf(message));

type Receipts = Map<string, MessageReceipt>;

const NO_RECEIPTS: Receipts = Map();

function addReceipts(
  stored: Receipts | undefined,
  listed: ChatMessageWire['seenUsers'],
  { ownerId, createdTimeMs }: Pick<ChatMessage, 'ownerId' | 'createdTimeMs'>,
): Receipts | undefined {
  const news = Array.isArray(listed) ? listed : [];
  // a message that was removed from a list returns with its old data
  const held = stored ?? (Map.isMap(listed) ? listed : undefined);
  if (!news.length && (!ownerId || held?.has(ownerId))) return held;
  return (held ?? NO_RECEIPTS).withMutations((receipts) => {
    for (const { id, ageInMs } of news) {
      const knownTime = receipts.get(id)?.createdTimeMs;
      const time = getCreatedTime(ageInMs ?? 0, knownTime);
      if (time !== knownTime) receipts.set(id, { id, createdTimeMs: time });
    }
    if (ownerId && !receipts.has(ownerId)) receipts.set(ownerId, { id: ownerId, createdTimeMs: createdTimeMs ?? 0 });
  });
}

/** Members who have seen a message count as having received it. */
function addSeen(delivered: Receipts | undefined, seen: Receipts | undefined): Receipts | undefined {
  return seen?.reduce((all, receipt, id) => (all.has(id) ? all : all.set(id, receipt)), delivered ?? NO_RECEIPTS);
}

type Fields = Record<string, unknown>;

/**
 * Undefined fields keep the stored value, null clears it. Equal values keep their objects, and without changes the
 * whole record stays the same object.
 */
function mergeFields(held: Fields, fields: Fields): Fields {
  let result = held;
  for (const name in fields) {
    const value = fields[name] ?? undefined;
    if (fields[name] === undefined || value === held[name] || isEqual(value, held[name])) continue;
    if (result === held) result = { ...held };
    result[name] = value;
  }
  return result;
}

function dropNulls(fields: Fields): Fields {
  for (const name in fields) if (fields[name] === null) fields[name] = undefined;
  return fields;
}

/** Merges a copy into the stored message. Returns the same object if nothing changed. */
export function mergeMessage(held: ChatMessage | undefined, copy: ChatMessageWire): ChatMessage {
  const fields = _refineChatMessage(copy);
  const createdTimeMs = timeOf(fields) || timeOf(held);
  const owner = { ownerId: held?.ownerId || fields.ownerId || undefined, createdTimeMs };
  const seenUsers = addReceipts(held?.seenUsers, fields.seenUsers, owner);
  const merged = {
    ...fields,
    status: findStatus(held, fields),
    createdTime: fields.createdTime || held?.createdTime,
    createdTimeMs,
    deliveredUsers: addSeen(addReceipts(held?.deliveredUsers, fields.deliveredUsers, owner), seenUsers),
    seenUsers,
  };
  if (merged.thread) merged.thread = undefined;
  // skip the comparison for new messages, which saves time on large pages
  return (held ? mergeFields(held as unknown as Fields, merged) : dropNulls(merged)) as unknown as ChatMessage;
}
