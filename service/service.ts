import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';
import { paths } from 'zelto-app-base/service-client/paths';
import { keepReadable } from 'zelto-app-base/service-client/records';
import { conversationEndpoints } from './chat/conversations';
import { messageEndpoints } from './chat/messages';
import { topicEndpoints } from './chat/topics';
import { commentEndpoints } from './comments';
import {
  addressOf,
  type Call,
  type Context,
  type Endpoint,
  type Endpoints,
  OWN_ADDRESS,
  OWN_SOCKET_ADDRESS,
  Refusal,
} from './endpoint';
import { type Fault, Faults } from './faults';
import { findFile, sendFile } from './files';
import { type Gateway, relaySocket } from './gateway';
import { mediaEndpoints } from './media';
import { notificationEndpoints } from './notifications';
import { outsideEndpoints } from './outside';
import { peopleEndpoints } from './people';
import { postEndpoints } from './posts';
import { endSilentPresences } from './presence';
import { Pushes } from './pushes';
import { reportEndpoints } from './reports';
import { reviewEndpoints } from './reviews';
import { membershipEndpoints } from './rooms/membership';
import { permissionEndpoints } from './rooms/permissions';
import { pinEndpoints } from './rooms/pins';
import { searchEndpoints } from './search';
import { seed } from './seed/seed';
import { sessionEndpoints, signIn, userOfToken } from './session';
import { endForbiddenViews, endSilentStreams, findPass } from './streamLife';
import { streamEndpoints } from './streams';

/** All except for signing in, which works without a user. */
const named: Required<Omit<Endpoints, 'authenticate'>> = {
  ...sessionEndpoints,
  ...peopleEndpoints,
  ...postEndpoints,
  ...searchEndpoints,
  ...commentEndpoints,
  ...notificationEndpoints,
  ...conversationEndpoints,
  ...messageEndpoints,
  ...topicEndpoints,
  ...membershipEndpoints,
  ...permissionEndpoints,
  ...pinEndpoints,
  ...reportEndpoints,
  ...reviewEndpoints,
  ...streamEndpoints,
  ...outsideEndpoints,
};

/** By path. */
const endpoints: Record<string, Endpoint | undefined> = {
  ...mediaEndpoints,
  ...Object.fromEntries(Object.entries(named).map(([name, endpoint]) => [paths[name as keyof Endpoints], endpoint])),
};

export interface Service {
  url: string;
  /** URL of the app, without a slash at the end, for links on public pages of posts. Set it as soon as it is known. */
  appUrl?: string;
  /** Causes errors in the next calls of a path. */
  fault(fault: Fault): void;
  /** Returns an array to which the body of each future call of the path is added, including calls with faults. */
  record(path: string): unknown[];
  push(userId: string, data: Record<string, unknown>): void;
  /** Closes the push streams of a user's devices. They reconnect by themselves. */
  cut(userId: string): void;
  /** Restores the sample data, and removes all faults and records. */
  reset(): void;
  close(): Promise<void>;
}

interface Options {
  /** 0 uses a free port. */
  port: number;
  /** Any phone number can sign in without a password, so other machines have access only if a host is given. */
  host?: string;
  /** For live video. The service stops it when it closes. */
  gateway?: Gateway;
  /** Also offers the functions of `Service` as endpoints under /test/. */
  forTests?: boolean;
}

async function readBody(request: IncomingMessage): Promise<unknown> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  const bytes = Buffer.concat(chunks);
  if (request.headers['content-type'] === 'application/octet-stream') return { headers: request.headers, bytes };
  if (!bytes.length) return {};
  try {
    return JSON.parse(bytes.toString().replaceAll(addressOf(request), OWN_ADDRESS));
  } catch {
    throw new Refusal('The body is not JSON.');
  }
}

function send(response: ServerResponse, status: number, text: string): void {
  // uses the clock of this process, which tests can control
  response.writeHead(status, { 'Content-Type': 'application/json', Date: new Date().toUTCString() }).end(text);
}

function sendFailure(response: ServerResponse, status: number, path: string, message: string): void {
  send(response, status, JSON.stringify({ error: status === 401 ? 'Unauthorized' : 'Refused', message, path }));
}

function findLost(sent: unknown, kept: unknown): string | undefined {
  if (typeof sent !== 'object' || !sent) return undefined;
  for (const [name, value] of Object.entries(sent)) {
    const left = (kept as Record<string, unknown>)[name];
    const lost = left === undefined && value !== null ? name : findLost(value, left);
    if (lost) return lost;
  }
  return undefined;
}

/** The app ignores fields whose type differs from that in other records. Nobody would notice while developing. */
function checkFields(text: string): void {
  const lost = findLost(JSON.parse(text), keepReadable(JSON.parse(text)));
  if (lost) throw new Error(`The app ignores the field "${lost}" of this reply. See the types in service-client/records.ts.`);
}

function allowOrigin({ headers }: IncomingMessage, response: ServerResponse): void {
  response.setHeader('Access-Control-Allow-Origin', headers.origin ?? '*');
  response.setHeader('Access-Control-Allow-Credentials', 'true');
  response.setHeader('Access-Control-Allow-Headers', 'Content-Type, X-ACCESS-TOKEN, Content-Range, File-Id');
  response.setHeader('Access-Control-Expose-Headers', 'Date');
  response.setHeader('Access-Control-Max-Age', '7200');
  response.setHeader('Vary', 'Origin');
}

export async function startService({ port, host = '127.0.0.1', gateway, forTests = false }: Options): Promise<Service> {
  const context: Context = { data: seed(), pushes: new Pushes(), gateway };
  const faults = new Faults();

  const records = new Map<string, unknown[]>();
  /** Replies to calls with a `cid`, since browsers repeat a call if they didn't get the reply. */
  const replies = new Map<string, unknown>();

  const switches: Omit<Service, 'url' | 'appUrl' | 'close'> = {
    fault: (fault) => faults.add(fault),
    record(path) {
      const bodies: unknown[] = [];
      records.set(path, bodies);
      return bodies;
    },
    push: (userId, { action, ...fields }) => context.pushes.send(userId, String(action), fields),
    cut: (userId) => context.pushes.cut(userId),
    reset() {
      Object.assign(context.data, seed());
      faults.clear();
      records.clear();
      replies.clear();
    },
  };

  const testEndpoints: Record<string, (request: never) => void> = {
    '/test/fault': (request: Fault) => switches.fault(request),
    '/test/push': ({ userId, data }: { userId: string; data: Record<string, unknown> }) => switches.push(userId, data),
    '/test/cut': ({ userId }: { userId: string }) => switches.cut(userId),
    '/test/reset': () => switches.reset(),
  };

  /** Returns the body of the reply. Undefined becomes `{}`. */
  function answerCall(path: string, user: Call['user'] | undefined, request: { cid?: string }): unknown {
    if (path === paths.authenticate) return signIn(context.data, request as never, user);
    if (forTests && testEndpoints[path]) return testEndpoints[path](request as never);
    if (!user) throw new Refusal('The access token is not known.', 401);
    const endpoint = endpoints[path];
    if (!endpoint) throw new Refusal('There is no such endpoint.');
    const call = request.cid && `${user.id} ${path} ${request.cid}`;
    if (call && replies.has(call)) return replies.get(call);
    const reply = endpoint({ ...context, user, request: request as never });
    if (call) replies.set(call, reply);
    return reply;
  }

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { pathname: path, searchParams } = new URL(request.url!, OWN_ADDRESS);
    const user = userOfToken(context.data, request.headers['x-access-token']?.toString());
    allowOrigin(request, response);
    if (request.method === 'OPTIONS') {
      response.writeHead(204).end();
      return;
    }

    const body = request.method === 'POST' ? await readBody(request) : undefined;
    records.get(path)?.push(body);
    const fault = await faults.meet(path, user?.id);
    if (fault?.drop) {
      request.socket.destroy();
    } else if (fault?.body !== undefined) {
      send(response, fault.status ?? 200, typeof fault.body === 'string' ? fault.body : JSON.stringify(fault.body));
    } else if (fault?.status) {
      sendFailure(response, fault.status, path, 'A fault that a test asked for.');
    } else if (path === '/push') {
      const stream = { token: searchParams.get('token') ?? '', address: addressOf(request), response };
      context.pushes.open(stream, searchParams.has('reconnected'));
    } else if (request.method === 'POST') {
      const reply = await answerCall(path, user, body as { cid?: string });
      const text = JSON.stringify(reply === undefined ? {} : reply)
        .replaceAll(OWN_ADDRESS, addressOf(request))
        .replaceAll(OWN_SOCKET_ADDRESS, addressOf(request).replace('http', 'ws'));
      checkFields(text);
      if (fault?.lateMs) await wait(fault.lateMs);
      await fault?.lateUntil;
      if (fault?.dropReply) request.socket.destroy();
      else send(response, 200, text);
    } else {
      sendFile(request, response, findFile(context.data, path, searchParams), service.appUrl);
    }
  }

  const server = createServer((request, response) => {
    answer(request, response).catch((error: unknown) => {
      // the client has cancelled the call
      if (request.socket.destroyed) return;
      const status = error instanceof Refusal ? error.status : 400;
      if (!(error instanceof Refusal)) console.error(error);
      if (response.headersSent) response.destroy();
      else sendFailure(response, status, request.url!, error instanceof Error ? error.message : String(error));
    });
  });
  server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    const pass = findPass(context.data, request.url!);
    if (gateway && pass) relaySocket(gateway, { request, socket, head, signal: pass.life.signal });
    else socket.destroy();
  });
  server.listen(port, host);
  await once(server, 'listening');
  const silenceCheck = setInterval(() => {
    endSilentPresences(context);
    endSilentStreams(context);
    endForbiddenViews(context);
  }, 5000);

  const service: Service = {
    ...switches,
    url: `http://${host}:${(server.address() as AddressInfo).port}`,
    async close() {
      clearInterval(silenceCheck);
      const closed = once(server, 'close');
      server.closeAllConnections();
      server.close();
      // this also closes the sockets that were forwarded to it
      await gateway?.stop();
      await closed;
    },
  };
  return service;
}
