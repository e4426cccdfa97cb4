/** The last request to join or leave each room. */
const requests = new Map<string, Promise<unknown>>();

interface Answer<Reply> {
  reply: Reply;
  /** Whether no newer request was sent for the room since then. */
  isLatest: boolean;
}

/**
 * Sends a request after the previous one for the same room was answered, because parallel requests could arrive in any
 * order.
 */
export async function requestInTurn<Reply>(roomId: string, send: () => Promise<Reply>): Promise<Answer<Reply>> {
  const answer = (requests.get(roomId) ?? Promise.resolve()).then(send, send);
  requests.set(roomId, answer);
  const reply = await answer;
  return { reply, isLatest: requests.get(roomId) === answer };
}
