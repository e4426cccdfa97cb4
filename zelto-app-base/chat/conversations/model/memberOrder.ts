/*
 * Sorts the members of a conversation by the rank that their manager roles give them.
 */
import type { ConversationInfo, ConversationMember } from 'zelto-app-base/model/records';
import { isAdminRole, isModRole } from './predicates';

/** Administrators first, then moderators; otherwise the order is unchanged. */
export function sortByRank(members: Iterable<ConversationMember>, managers: ConversationInfo['managerMap'] = {}) {
  // Someone who is both administrator and moderator gets 2, a moderator 1.
  const ranks = new Map(Object.entries(managers).map(([id, roles]) => [id, isAdminRole(roles) ? 2 : Number(isModRole(roles))]));
  const rankOf = ({ id }: ConversationMember) => ranks.get(id) ?? 0;
  // Array.from makes a copy, so sorting leaves the given members untouched.
  return Array.from(members).sort((one, other) => rankOf(other) - rankOf(one));
}
