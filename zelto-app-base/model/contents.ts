import { isEmptyObject, isEqual, pickBy } from 'es-toolkit';
import { refineAttachments } from './attachments';
import { TIME_MIN, TIME_SEC } from './domain';
import type { CommentInfo, PostInfo } from './records';

// What the records of posts and comments have in common in the store.

type Content = PostInfo | CommentInfo;

/** Ages come with an error of the time that the reply took: a time as near as this is the known one. */
const AGE_ERROR = 5 * TIME_SEC;

export function getCreatedTime(ageInMs: number, knownTime = 0): number {
  const createdTimeMs = Date.now() - ageInMs;
  return Math.abs(createdTimeMs - knownTime) < AGE_ERROR ? knownTime : createdTimeMs;
}

/**
 * Lays the fields over the record: absent ones leave what it has, empty ones and null clear it. What says nothing new
 * keeps its object, and so does the whole record if it was updated a moment ago.
 */
export function mergeContent<Info extends Content>(held: Info, fields: Partial<Info>, updateTime: number): Info {
  const news = pickBy(refineAttachments(fields), (value, name) => !isEqual(value, held[name as keyof Info]));
  if (isEmptyObject(news) && updateTime - (held.updateTime ?? 0) < TIME_MIN) return held;
  return { ...held, ...news, updateTime };
}

/** Whether the service has answered for it. Until then a record holds no more than what was noted here. */
export function isLoaded(content: Content | null | undefined): boolean {
  return Boolean(content?.owner || content?.error);
}
