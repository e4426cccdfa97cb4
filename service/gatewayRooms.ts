/*
 * Manages video rooms by posting JSON to the gateway's HTTP interface. Each operation goes through
 * `ask`, which opens a session, attaches to the video room plugin, sends one message and ends the
 * session. `send` makes the single requests and turns refusals into exceptions, so the exported
 * functions see only accepted replies.
 */
import { randomBytes, randomInt } from 'node:crypto';
import type { GatewayRoom } from './gateway';

/** Access to the gateway's interface for the service itself. */
interface Api {
  url: string;
  createToken(): string;
}

interface Reply {
  data: { id: number };
  plugindata?: { data: { error?: string; participants?: { id: number; publisher: boolean }[] } };
  error?: { reason: string };
}

async function send({ url, createToken }: Api, path: string, message: object): Promise<Reply> {
  const body = JSON.stringify({ ...message, transaction: 'room', token: createToken() });
  const reply = (await (await fetch(url + path, { method: 'POST', body })).json()) as Reply;
  // A refusal can come from the gateway itself or from the plugin, inside an otherwise normal
  // reply.
  const error = reply.error?.reason ?? reply.plugindata?.data.error;
  if (error) throw new Error(`The video gateway refused: ${error}`);
  return reply;
}

/** Sends a request to the gateway's video rooms, in a session of its own. */
async function ask(api: Api, body: object) {
  const session = `/${(await send(api, '', { janus: 'create' })).data.id}`;
  try {
    const handle = (await send(api, session, { janus: 'attach', plugin: 'janus.plugin.videoroom' })).data.id;
    return (await send(api, `${session}/${handle}`, { janus: 'message', body })).plugindata!.data;
  } finally {
    // This also runs after a refusal, so that failed requests don't leave their sessions open.
    await send(api, session, { janus: 'destroy' });
  }
}

export async function createRoom(api: Api): Promise<GatewayRoom> {
  const [pin, secret] = [randomBytes(8).toString('hex'), randomBytes(16).toString('hex')];
  // The number stays below 2^53, so it passes through JSON without rounding.
  const room = randomInt(1, 2 ** 47);
  await ask(api, { request: 'create', room, pin, secret, publishers: 1 });
  return { room, pin, secret };
}

export async function findPublisher(api: Api, { room }: GatewayRoom): Promise<number | undefined> {
  const { participants } = await ask(api, { request: 'listparticipants', room });
  // Viewers may be listed too, so the first participant marked as publisher counts; without one
  // the result is undefined.
  return participants?.find(({ publisher }) => publisher)?.id;
}

export const destroyRoom = async (api: Api, { room, secret }: GatewayRoom): Promise<void> =>
  void (await ask(api, { request: 'destroy', room, secret }));
