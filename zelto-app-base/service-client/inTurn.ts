/** By what it changes: the call sent last. */
const turns = new Map<string, Promise<unknown>>();

/**
 * Sends the calls that change one thing one after the other, since the service keeps the last. Only the last is told
 * its answer: what the earlier ones say is outdated by then.
 */
export async function inTurn<Reply>(thing: string, send: () => Promise<Reply>): Promise<Reply | undefined> {
  const turn = turns.get(thing)?.then(send, send) ?? send();
  turns.set(thing, turn);
  const isLast = () => turns.get(thing) === turn;
  try {
    const reply = await turn;
    return isLast() ? reply : undefined;
  } finally {
    if (isLast()) turns.delete(thing);
  }
}
