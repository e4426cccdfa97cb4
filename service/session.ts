/*
 * Signs people in by phone number or as guests, and answers the calls by which a user changes
 * their own account, contacts, presence and settings. The token from signIn starts with the user
 * id, which userOfToken reads back to find the user, so no list of tokens is kept. The endpoints
 * get that user in the call and change the stored object in place.
 */
import { randomUUID } from 'node:crypto';
import { moveReactions } from './contents';
import { type Call, type Endpoints, Refusal } from './endpoint';
import { changePresence } from './presence';
import { account } from './profiles';
import type { Data, Settings, User } from './records';
import { befriend } from './relations';

/**
 * The given fields come last and replace whole defaults. The literals are built anew on each call,
 * so no two users share a default settings object or array.
 */
export function createUser(id: string, fields: Partial<User> = {}): User {
  return {
    id,
    interests: [],
    revision: 1,
    roles: [],
    settings: {
      exploreConnect: {
        enable: true,
        aroundEnable: true,
        filters: { sex: ['male', 'female'], age: { from: 18, to: 60 } },
      },
      chat: { allowStranger: true },
    },
    online: false,
    lastOnline: 0,
    notificationsSeen: 0,
    ...fields,
  };
}

/** An access token contains the user id, so that it is still valid after the service restarts. */
export const userOfToken = (data: Data, token = '') => data.users.get(/^(.+)\.[^.]+$/.exec(token)?.[1] ?? '');

/** When a guest signs in, their data moves to the account. */
function joinGuest({ posts, comments }: Data, guest: User, user: User): void {
  for (const { reactions, hiddenFor } of [...posts.values(), ...comments.values()]) {
    moveReactions(reactions, guest.id, user.id);
    if (hiddenFor.delete(guest.id)) hiddenFor.add(user.id);
  }
}

/**
 * The only call that needs no access token, but it can have that of a guest. A phone number needs no further proof,
 * since the client has already checked the SMS code.
 */
export function signIn(data: Data, { idToken = '' }: { idToken?: string }, caller?: User) {
  const [, kind, text] = /^(phone|guest):(.+)$/.exec(idToken) ?? [];
  if (!kind) throw new Refusal('The ID token is not one of ours.');
  const phoneNumber = kind === 'phone' ? text : undefined;
  // A guest has no number to look up, so every guest sign-in creates a new user, as does the first
  // sign-in with a number.
  const known = phoneNumber && [...data.users.values()].find((user) => user.phoneNumber === phoneNumber);
  const user = known || createUser(randomUUID(), { phoneNumber });
  data.users.set(user.id, user);
  // Merges only from a caller without a phone number, so switching between two accounts with
  // numbers keeps them apart.
  if (caller && !caller.phoneNumber && phoneNumber) joinGuest(data, caller, user);
  return { token: `${user.id}.${randomUUID()}`, userId: user.id, newUser: !known };
}

interface AccountChange {
  name?: string;
  avatarMediaCode?: string;
  sex?: User['sex'];
  interests?: Record<string, number>;
  dateOfBirth?: string;
}

export const sessionEndpoints = {
  getAccountInfo: account,

  updateAccountInfo(call: Call<AccountChange>) {
    const { user, request } = call;
    const { name, avatarMediaCode, sex, interests, dateOfBirth } = request;
    // Missing and empty values leave a field as it is.
    if (name) user.name = name;
    if (sex) user.sex = sex;
    if (dateOfBirth) user.dateOfBirth = dateOfBirth;
    // { music: 1, sport: 0 } is stored as ['music'], and {} empties the list.
    if (interests) user.interests = Object.keys(interests).filter((each) => interests[each]);
    if (avatarMediaCode) {
      user.avatarCode = avatarMediaCode;
      user.revision += 1;
    }
    return account(call);
  },

  syncContacts({ data, user, request }: Call<{ contacts: { phoneNumber: string }[] }>) {
    const numbers = new Set(request.contacts.map(({ phoneNumber }) => phoneNumber));
    for (const other of data.users.values()) {
      if (other !== user && other.phoneNumber && numbers.has(other.phoneNumber)) befriend(data, user.id, other.id);
    }
  },

  keepActive(call: Call<{ status?: string }>) {
    // Any other status, or none, counts as active.
    changePresence(call, call.user, call.request.status !== 'offline');
  },

  getSettings: ({ user }) => user.settings,

  changeSettings({ user, request }: Call<Partial<Settings>>) {
    // A group that is sent replaces the old one whole; its nested fields are not merged.
    const { exploreConnect = user.settings.exploreConnect, chat = user.settings.chat } = request;
    user.settings = { exploreConnect, chat };
  },
} satisfies Endpoints;
