/** The last request for each thing that is being changed. */
const turns = new Map<string, Promise<unknown>>();

/**
 * Sends requests that change the same thing one after another, because the service keeps the last change. Returns only
 * the answer to the last one; earlier answers are outdated.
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
