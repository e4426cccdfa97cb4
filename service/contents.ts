import {
  REACTION_DISLIKE,
  REACTION_MAP,
  REACTION_NEUTRAL,
  REACTION_SHARE,
  type ReactionType,
  TIME_DAY,
} from 'zelto-app-base/model/domain';
import { decodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { Interact, ReactionCounts } from 'zelto-app-base/model/records';
import { ROLE_DIRECTOR } from 'zelto-app-base/model/roles';
import { PEOLE_TAG_REGEX } from 'zelto-app-base/model/text';
import { ageInMs, type Call, isoTime, Refusal } from './endpoint';
import { owner } from './profiles';
import type { Comment, Message, Post, Reaction, Reactions } from './records';
import { isBlocked } from './relations';

// Shared functions for posts, comments and messages.

/** The people mentioned in a text. */
export const mentionedPeople = (text = ''): string[] =>
  (text.match(PEOLE_TAG_REGEX) ?? []).flatMap((tag) => decodePeopleTag(tag)?.id ?? []);

/** In characters, including those that encode mentions. Several times the limits of the editors. */
const MOST = { title: 1600, text: 20_000 };

/** Texts that don't come from an editor could be long enough to block the apps of all readers. */
export function checkLength(text: string | null | undefined, kind: keyof typeof MOST = 'text'): void {
  if (text && text.length > MOST[kind]) throw new Refusal('The text is too long.', 413);
}

/** The text as shown to readers, with names instead of mention tags. */
export const plainText = (text = '') => text.replace(PEOLE_TAG_REGEX, (tag) => decodePeopleTag(tag)?.name ?? '');

const REACTIONS = new Set<unknown>([...REACTION_MAP, REACTION_NEUTRAL, REACTION_DISLIKE, REACTION_SHARE]);

/** Each reaction of a person is counted, but sharing only once. */
export function react(reactions: Reactions, userId: string, type: ReactionType, time = Date.now()): void {
  if (!REACTIONS.has(type)) throw new Refusal('There is no such reaction.');
  const { counts = {}, last }: Partial<Reaction> = reactions.get(userId) ?? {};
  const count = type === REACTION_SHARE ? 1 : (counts[type] ?? 0) + 1;
  reactions.set(userId, { counts: { ...counts, [type]: count }, last: type === REACTION_SHARE ? last : type, time });
}

/** Adds one person's reactions to those of another. */
export function moveReactions(reactions: Reactions, fromId: string, toId: string): void {
  const moved = reactions.get(fromId);
  if (!moved) return;
  reactions.delete(fromId);
  const own = reactions.get(toId) ?? { ...moved, counts: {} };
  const counts = countReactions(
    new Map([
      [fromId, moved],
      [toId, own],
    ]),
  );
  if (counts[REACTION_SHARE]) counts[REACTION_SHARE] = 1;
  reactions.set(toId, { ...moved, last: moved.last ?? own.last, counts });
}

export function countReactions(reactions: Reactions): ReactionCounts {
  const sums: ReactionCounts = {};
  const counts = [...reactions.values()].flatMap((reaction) => Object.entries(reaction.counts));
  for (const [type, count] of counts as [ReactionType, number][]) sums[type] = (sums[type] ?? 0) + count;
  return sums;
}

/** The reactions of everyone, and those of the caller. */
export function reactionFields(
  { user }: Call,
  { reactions }: Pick<Message, 'reactions'>,
): { reactions: ReactionCounts; interact: Interact } {
  const own = reactions.get(user.id);
  return {
    reactions: countReactions(reactions),
    interact: { lastReaction: own?.last ?? REACTION_NEUTRAL, reactions: own?.counts ?? {} },
  };
}

/** Whether the caller can see the content. A hidden comment also hides its replies. */
export function isVisible(call: Call, content: Post | Comment): boolean {
  const { data, user } = call;
  if (content.removed || content.hiddenFor.has(user.id) || isBlocked(data, user.id, content.ownerId)) return false;
  const father = 'fatherId' in content ? data.comments.get(content.fatherId ?? '') : undefined;
  return !father || isVisible(call, father);
}

/**
 * The fields that posts and comments have in common. The content of others can't be edited, but it can be hidden, which
 * counts as deleting.
 */
export function contentFields(call: Call, content: Post | Comment) {
  const later = isoTime((Math.floor(Date.now() / TIME_DAY) + 2) * TIME_DAY);
  return {
    id: content.id,
    owner: owner(call, content.ownerId),
    attachments: content.attachments,
    device: content.device,
    ...reactionFields(call, content),
    editableBefore: content.ownerId === call.user.id ? later : undefined,
    deletableBefore: later,
    sortValue: content.createdTime,
    ageInMs: ageInMs(content.createdTime),
  };
}

/** Own content is removed for everyone, and that of others is hidden for the caller. */
export function removeContent({ user }: Call, content: Post | Comment | undefined): void {
  if (content?.ownerId === user.id) content.removed = true;
  else content?.hiddenFor.add(user.id);
}

export function findContent<Content extends object>(contents: Map<string, Content>, id: string): Content {
  const content: (Content & { removed?: boolean }) | undefined = contents.get(id);
  if (!content || content.removed) throw new Refusal(`There is nothing under ${id}.`);
  return content;
}

export function checkOwner({ user }: Call, { ownerId }: Post | Comment): void {
  if (ownerId !== user.id) throw new Refusal('Only its author may change it.');
}

/** Removal by an administrator, for everyone. */
export function abortContent({ user }: Call, content: Post | Comment): void {
  if (!user.roles.includes(ROLE_DIRECTOR)) throw new Refusal('Only administrators may do this.');
  content.removed = true;
}

/** The direct comments on a post or the replies to a comment, including hidden ones. */
export const threadOf = ({ data }: Call, threadId: string): Comment[] =>
  [...data.comments.values()].filter(({ fatherId, postId }) => (fatherId ?? postId) === threadId);

/** All comments and replies of a post that the caller can see. */
export const allComments = (call: Call, postId: string): Comment[] =>
  [...call.data.comments.values()].filter((comment) => comment.postId === postId && isVisible(call, comment));
