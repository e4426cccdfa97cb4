import { isEmptyObject, isEqual, pickBy } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { refineAttachments } from './attachments';
import { TIME_MIN, TIME_SEC } from './domain';
import type { CommentInfo, PostInfo } from './records';

// Shared logic for the records of posts and comments.

type Content = PostInfo | CommentInfo;

/** Ages include the time that the reply took. If a new time differs less than this, the known one is kept. */
const AGE_ERROR = 5 * TIME_SEC;

export function getCreatedTime(ageInMs: number, knownTime = 0): number {
  const createdTimeMs = currentTime() - ageInMs;
  return Math.abs(createdTimeMs - knownTime) < AGE_ERROR ? knownTime : createdTimeMs;
}

/**
 * Merges the fields into the record. Missing fields keep the stored value; empty ones and null clear it. Unchanged
 * values keep their objects, and without changes the whole record stays the same if it was updated less than a minute
 * ago.
 */
export function mergeContent<Info extends Content>(held: Info, fields: Partial<Info>, updateTime: number): Info {
  const news = pickBy(refineAttachments(fields), (value, name) => !isEqual(value, held[name as keyof Info]));
  if (isEmptyObject(news) && updateTime - (held.updateTime ?? 0) < TIME_MIN) return held;
  return { ...held, ...news, updateTime };
}

/** Whether the record was loaded from the service. Before that it contains only local notes. */
export function isLoaded(content: Content | null | undefined): boolean {
  return Boolean(content?.owner || content?.error);
}
