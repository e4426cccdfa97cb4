/*
 * Handles the requests that list, open, change and delete conversations. Endpoints look a
 * conversation up with findConversation, which refuses people who aren't members, or with listed,
 * which skips what the caller isn't in. They change the stored records directly, then let others
 * know through announce, pushSync or a push. Where a change takes away a member or the whole
 * conversation, the announcement has to come first, while both are still there.
 */
import { randomUUID } from 'node:crypto';
import * as domain from 'zelto-app-base/model/domain';
import {
  MESSAGE_SYSTEM_ADD_MEMBER,
  MESSAGE_SYSTEM_CHANGE_CONVERSATION_AVATAR,
  MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND,
  MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE,
  MESSAGE_SYSTEM_DELETED_CONVERSATION,
  MESSAGE_SYSTEM_DEMOTE_ADMIN,
  MESSAGE_SYSTEM_MEMBER_QUIT,
  MESSAGE_SYSTEM_PROMOTE_ADMIN,
  MESSAGE_SYSTEM_REMOVE_MEMBER,
} from 'zelto-app-base/model/messages';
import { NOTIFICATION_ACTION_CHAT_TYPING, NOTIFICATION_ACTION_CONVERSATION_STATUS } from 'zelto-app-base/model/notifications';
import { type Call, type Endpoints, payload, payloads, Refusal } from '../endpoint';
import type { Conversation, Member } from '../records';
import { isBlocked, isChatContact } from '../relations';
import { checkAdministrator, checkPermission, createMember, findConversation, isPrivate, isRoom, removeMember } from './access';
import { announce, othersIn, pushSync } from './delivery';
import { conversationReply, isListed, mentionReply, mentionsIn } from './replies';

/**
 * Stores a new conversation but tells nobody: openGroup calls pushSync itself, while openPrivate
 * leaves it out.
 */
function open({ data }: Call, fields: Pick<Conversation, 'roomType' | 'managers'>, members: Member[]): Conversation {
  const conversation: Conversation = {
    ...fields,
    id: randomUUID(),
    members: new Map(members.map((member) => [member.id, member])),
    bans: new Map(),
    requests: [],
    attachments: [],
    createdTime: Date.now(),
  };
  data.conversations.set(conversation.id, conversation);
  return conversation;
}

/** The private chat between two people. There is only one. Between strangers it is a request until it is answered. */
function openPrivate(call: Call, otherId: string): Conversation {
  const { data, user } = call;
  // Both people must be members, whichever of them opened the chat, so the order of the two
  // doesn't matter.
  const found = [...data.conversations.values()].find(
    (conversation) => isPrivate(conversation) && [user.id, otherId].every((id) => conversation.members.has(id)),
  );
  // Asks from the other person's side whether the caller is a contact of theirs; if not, the chat
  // is a request to them. The caller's own side is accepted at once. Evaluated only if no chat was
  // found.
  const other = () => createMember(otherId, { accepted: isChatContact(data, otherId, user.id) });
  return found ?? open(call, { roomType: domain.CONVERSATION_TYPE_PM, managers: {} }, [createMember(user.id), other()]);
}

function openGroup(call: Call, memberIds: string[]): Conversation {
  const { user } = call;
  // The set drops duplicates: when a private chat grows into a group, the caller is already among
  // memberIds.
  const ids = new Set([user.id, ...memberIds]);
  const managers = { [domain.CONVERSATION_ROLE_ADMIN]: [user.id] };
  const group = open(
    call,
    { roomType: domain.CONVERSATION_TYPE_GROUPS, managers },
    [...ids].map((id) => createMember(id)),
  );
  pushSync(call, ids);
  return group;
}

function addMembers(call: Call, conversation: Conversation, memberIds: string[]): Conversation {
  // Existing members are left out, as a new member record would reset their join and read times
  // and their settings.
  const added = memberIds.filter((id) => !conversation.members.has(id));
  for (const id of added) {
    conversation.members.set(id, createMember(id));
    announce(call, conversation, MESSAGE_SYSTEM_ADD_MEMBER, { addedMember: id });
  }
  pushSync(call, added);
  return conversation;
}

/** The conversations with these ids, without mentions, which have the id of a message. */
const listed = ({ data, user }: Call, ids: Iterable<string>): { conversation: Conversation; own: Member }[] =>
  [...ids].flatMap((id) => {
    const conversation = data.conversations.get(id);
    const own = conversation?.members.get(user.id);
    // Returns the stored member record itself, so callers change the data by assigning to it.
    return conversation && own ? { conversation, own } : [];
  });

/**
 * Makes the endpoints for accepting and ignoring. Without ids, the answer applies to all
 * conversations of the caller.
 */
const accept = (accepted: boolean) => (call: Call<{ ids?: string[] }>) => {
  for (const { own } of listed(call, call.request.ids ?? call.data.conversations.keys())) own.accepted = accepted;
  pushSync(call, [call.user.id]);
};

/**
 * Makes an endpoint that passes a status on to the other members without storing it. In rooms it
 * does nothing.
 */
const tellOthers = (action: string) => (call: Call<{ id: string; status: string }>) => {
  const { id, status } = call.request;
  const conversation = findConversation(call, id);
  if (isRoom(conversation)) return;
  // Takes the id from the conversation found, since the requested one may be that of a mention.
  const fields = { ownerId: call.user.id, conversationId: conversation.id, status };
  call.pushes.send(othersIn(call, conversation), action, fields);
};

interface InfoChange {
  id: string;
  title?: string;
  avatarMediaCode?: string;
  backgroundMediaCode?: string;
}

interface Members {
  id: string;
  userIds: string[];
}

export const conversationEndpoints = {
  getConversationList(call: Call<{ filter?: string }>) {
    const all = [...call.data.conversations.values()];
    const conversations =
      call.request.filter === 'mention'
        ? all.flatMap((each) => mentionsIn(call, each).map((message) => mentionReply(call, message, each)))
        : all.filter((each) => isListed(call, each)).map((each) => conversationReply(call, each));
    return payload({ conversations });
  },

  /** Clients also send ids of messages and topics, which are ignored. */
  getConversationInfos(call: Call<{ ids: string[] }>) {
    const { data, user, request } = call;
    const found = request.ids.flatMap((id) => data.conversations.get(id) ?? []);
    const visible = found.filter((conversation) => isRoom(conversation) || conversation.members.has(user.id));
    return payloads(
      visible.map(({ id }) => id),
      (id) => conversationReply(call, data.conversations.get(id)!),
    );
  },

  /** Adding people to a private chat creates a new group. */
  inviteConversation(call: Call<Omit<Members, 'id'> & { id?: string | null }>) {
    const { data, user, request } = call;
    // Drops the caller, unknown people, and those with a block between them and the caller. The
    // request fails only if nobody remains.
    const userIds = request.userIds.filter((id) => id !== user.id && data.users.has(id) && !isBlocked(data, user.id, id));
    if (!userIds.length) throw new Refusal('There is nobody to invite.');
    const conversation = request.id ? findConversation(call, request.id) : undefined;
    // Checked for private chats too, before their members are taken over into a new group.
    if (conversation) checkPermission(call, conversation, domain.USER_PERMISSION_ADD_MEMBER);
    if (conversation && !isPrivate(conversation)) return conversationReply(call, addMembers(call, conversation, userIds));
    // Without a conversation, one invited person gives 1 and so a private chat, two give a group.
    // Inviting Huy to the chat of Lan and Minh gives Lan, Minh and Huy, so 3 and a new group; the
    // chat itself stays as it is.
    const others = [...(conversation?.members.keys() ?? []), ...userIds];
    return conversationReply(call, others.length === 1 ? openPrivate(call, others[0]!) : openGroup(call, others));
  },

  acceptConversations: accept(true),
  ignoreConversations: accept(false),

  deleteConversations(call: Call<{ ids: string[] }>) {
    const { data, user, request } = call;
    // Nothing is removed: isVisible hides messages up to this time from the caller, and later ones
    // show the conversation again.
    for (const { own } of listed(call, request.ids)) own.deletedTime = Date.now();
    for (const id of request.ids) {
      // An id that belongs to a message stands for a mention, which listed has skipped. Its time
      // is kept in the member record, so the conversation around it stays.
      const own = data.conversations.get(data.messages.get(id)?.conversationId ?? '')?.members.get(user.id);
      if (own) own.deletedMentions = new Map(own.deletedMentions).set(id, Date.now());
    }
    pushSync(call, [user.id]);
    return payload({});
  },

  dismissConversations(call: Call<{ ids: string[] }>) {
    const { data } = call;
    for (const { conversation } of listed(call, call.request.ids)) {
      checkAdministrator(call, conversation);
      // Sent while the conversation still has its members; after the next step nobody could be
      // found to tell.
      announce(call, conversation, MESSAGE_SYSTEM_DELETED_CONVERSATION);
      data.conversations.delete(conversation.id);
      for (const contents of [data.messages, data.topics]) {
        // Messages and topics have maps of their own and would otherwise stay behind, pointing to
        // a conversation that is gone. A Map can lose the current entry during the loop without
        // skipping others.
        for (const { id, conversationId } of contents.values()) if (conversationId === conversation.id) contents.delete(id);
      }
    }
  },

  changeConversationSetting(call: Call<{ id: string; mute?: number }>) {
    const { id, mute } = call.request;
    // The member record exists, since findConversation refuses everybody else.
    const own = findConversation(call, id).members.get(call.user.id)!;
    // Compared with undefined, because 0 is a valid value that must be stored: it sets the length
    // of muting to zero.
    if (mute === undefined) return;
    Object.assign(own, { muteInMs: mute, muteTime: Date.now() });
    pushSync(call, [call.user.id]);
  },

  updateConversationInfo(call: Call<InfoChange>) {
    // Each field is changed and announced by itself, so one request can cause up to three
    // announcements. A missing or empty field leaves the old value.
    const { id, title, avatarMediaCode, backgroundMediaCode } = call.request;
    const conversation = findConversation(call, id);
    checkPermission(call, conversation, domain.USER_PERMISSION_EDIT_CONVERSATION);
    if (title) {
      conversation.title = title;
      announce(call, conversation, MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE, { title });
    }
    if (avatarMediaCode) {
      conversation.avatarCode = avatarMediaCode;
      announce(call, conversation, MESSAGE_SYSTEM_CHANGE_CONVERSATION_AVATAR);
    }
    if (backgroundMediaCode) {
      conversation.backgroundCode = backgroundMediaCode;
      announce(call, conversation, MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND);
    }
    pushSync(call, conversation.members.keys());
    // The reply derives the addresses from the codes that were just stored.
    const { avatarUrl, backgroundUrl } = conversationReply(call, conversation);
    return payload({ avatarUrl, backgroundUrl });
  },

  notifyConversationTyping: tellOthers(NOTIFICATION_ACTION_CHAT_TYPING),
  changeConversationStatus: tellOthers(NOTIFICATION_ACTION_CONVERSATION_STATUS),

  /** All members can remove themselves. */
  removeChatGroupMembers(call: Call<Members>) {
    const { user, request } = call;
    const conversation = findConversation(call, request.id);
    for (const id of request.userIds.filter((userId) => conversation.members.has(userId))) {
      // Checked for each person, so that leaving needs no permission but removing somebody else
      // does.
      if (id !== user.id) checkPermission(call, conversation, domain.USER_PERMISSION_KICK_MEMBER);
      if (id === user.id) announce(call, conversation, MESSAGE_SYSTEM_MEMBER_QUIT);
      else announce(call, conversation, MESSAGE_SYSTEM_REMOVE_MEMBER, { removedMember: id });
      // Comes after the announcement, so the person is still a member when it is made. This also
      // takes away their roles.
      removeMember(conversation, id);
    }
    return payload(conversationReply(call, conversation));
  },

  changeChatGroupAdmins(call: Call<Members & { admin: boolean }>) {
    const { id, userIds, admin } = call.request;
    const conversation = findConversation(call, id);
    checkAdministrator(call, conversation);
    for (const userId of userIds.filter((each) => conversation.members.has(each))) {
      // The person is taken out first and added again only for a promotion, so nobody is listed
      // twice: with admins A and B, promoting B gives A, B again, and demoting B gives A. Other
      // roles, such as supervisor, stay untouched.
      const others = (conversation.managers.admin ?? []).filter((each) => each !== userId);
      conversation.managers = { ...conversation.managers, admin: admin ? [...others, userId] : others };
      announce(call, conversation, admin ? MESSAGE_SYSTEM_PROMOTE_ADMIN : MESSAGE_SYSTEM_DEMOTE_ADMIN, { otherMember: userId });
    }
    return payload(conversationReply(call, conversation));
  },
} satisfies Endpoints;
