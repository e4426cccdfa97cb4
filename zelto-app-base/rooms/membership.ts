import { memberships } from 'zelto-app-base/chat/conversations/ownChanges';

/** The last request for each room to let the user in or out. */
const requests = new Map<string, Promise<unknown>>();

interface Answer<Reply> {
  reply: Reply;
  /** Whether the user has asked for nothing else since then. */
  isLatest: boolean;
}

/** Sends it once what was asked before for the room is answered: both at once might arrive in either order. */
export async function requestInTurn<Reply>(roomId: string, send: () => Promise<Reply>): Promise<Answer<Reply>> {
  const answer = (requests.get(roomId) ?? Promise.resolve()).then(send, send);
  requests.set(roomId, answer);
  const reply = await memberships.follow(roomId, answer);
  return { reply, isLatest: requests.get(roomId) === answer };
}
