import { omitBy } from 'es-toolkit';
import { Map, OrderedMap, Set } from 'immutable';
import { currentTime } from 'platform/clock';
import { change } from 'zelto-app-base/model/change';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import {
  CONVERSATION_ROLE_ADMIN,
  CONVERSATION_ROLE_MOD,
  CONVERSATION_ROLE_SUPERVISOR,
  CONVERSATION_TYPE_PM,
} from 'zelto-app-base/model/domain';
import type {
  ChatTopic,
  ChatTopicWire,
  ConversationInfo,
  ConversationMemberWire,
  ConversationRoles,
  ConversationSettings,
  ConversationWire,
} from 'zelto-app-base/model/records';

/** A conversation without any data from the service yet. */
export const newConversation = (id: string): ConversationInfo => ({
  id,
  conversationType: CONVERSATION_TYPE_PM,
  attending: null,
  topicIds: Set(),
  typingUsers: Map(),
  activeUsers: Map(),
  members: OrderedMap(),
  noMembers: 0,
  permissions: {},
  managerMap: {},
  noStreams: 0,
  settings: { muteInMs: 0, accepted: true, chatcamAutoplayMode: 'always' },
  _ready: true,
  createdTimeMs: 0,
  updateTime: 0,
  noPermissionRequests: 0,
});

/** Removes undefined fields, so that they don't overwrite stored values. */
export const present = <Values extends object>(values: Values | null | undefined) =>
  omitBy(values ?? {}, (value) => value === undefined) as Partial<Values>;

/** Returns 0 for missing or invalid times. */
const toMs = (time: string | number | null | undefined) => (typeof time === 'number' ? time : toMsFromIso8601(time)) || 0;

type Members = ConversationInfo['members'];

const toMember = ({ id, joinedTime }: ConversationMemberWire) => ({ id, joinedTime: toMs(joinedTime) || currentTime() });

/** Existing members keep their position and joining time. */
export function addMembers(members: Members, added: readonly ConversationMemberWire[] | null | undefined): Members {
  return members.withMutations((merged) => {
    for (const member of added ?? []) if (!merged.has(member.id)) merged.set(member.id, toMember(member));
  });
}

/** Keeps only the listed members. Returns the same map if nothing changed, because there may be thousands. */
export function replaceMembers(members: Members, listed: readonly ConversationMemberWire[]): Members {
  const isKnown = ({ id, joinedTime }: ConversationMemberWire) => members.get(id)?.joinedTime === toMs(joinedTime);
  if (listed.length === members.size && listed.every(isKnown)) return members;
  return OrderedMap(listed.map((member) => [member.id, toMember(member)]));
}

const ROLES = [CONVERSATION_ROLE_SUPERVISOR, CONVERSATION_ROLE_ADMIN, CONVERSATION_ROLE_MOD] as const;

function rolesByUser(managers: NonNullable<ConversationWire['managers']>): ConversationInfo['managerMap'] {
  const byUser = new globalThis.Map<string, ConversationRoles>();
  for (const role of ROLES) {
    for (const id of managers[role] ?? []) byUser.set(id, { ...byUser.get(id), [role]: true });
  }
  return Object.fromEntries(byUser);
}

export function mergeTopic(stored: ChatTopic | undefined, record: ChatTopicWire): ChatTopic {
  const known = stored ?? { id: record.id, accessTime: 0 };
  const { accessTime = known.accessTime, ...fields } = present(record);
  return change(known, { ...fields, accessTime: toMs(accessTime) });
}

/** Mute changes contain only a duration, so the end time is calculated here. */
export function mergeSettings(
  stored: ConversationSettings,
  changes: ConversationSettings | null | undefined,
): ConversationSettings {
  const settings = { ...stored, ...present(changes) };
  const { muteInMs = 0 } = settings;
  if (muteInMs === (stored.muteInMs ?? 0) || changes?.mutedUntil) return settings;
  return { ...settings, mutedUntil: muteInMs > 0 ? currentTime() + muteInMs : undefined };
}

/** Fields that are not copied as they are: they are converted, stored elsewhere or ignored. */
const CONVERTED: ReadonlySet<string> = new globalThis.Set([
  'roomType',
  'members',
  'managers',
  'createdTime',
  'updateTime',
  'settings',
  'topics',
  'lastMessage',
  'unseenCount',
  'ageInMs',
  'group',
  'memberIds',
  'admins',
]);

/** Replaces the members if the list is complete; otherwise adds to them. */
const mergeMembers = (stored: Members, { members = [], noMembers = Infinity }: ConversationWire) =>
  members.length && members.length >= noMembers ? replaceMembers(stored, members) : addMembers(stored, members);

/**
 * Merges a record from the service into a conversation. A record with members means that the conversation isn't deleted
 * (any more).
 */
export function mergeConversation(stored: ConversationInfo, record: ConversationWire): ConversationInfo {
  const { roomType, members, managers, createdTime, updateTime, settings, topics } = record;
  const fields = omitBy(record, (value, name) => value === undefined || CONVERTED.has(name));
  return change(stored, {
    ...(fields as Partial<ConversationInfo>),
    ...(roomType && { conversationType: roomType }),
    ...(members && stored.status && { status: record.status }),
    members: mergeMembers(stored.members, record),
    managerMap: managers ? rolesByUser(managers) : stored.managerMap,
    createdTimeMs: stored.createdTimeMs || toMs(createdTime),
    updateTime: toMs(updateTime) || stored.updateTime,
    settings: mergeSettings(stored.settings, settings),
    topicIds: topics ? Set(topics.map(({ id }) => id)) : stored.topicIds,
  });
}
