import { execFileSync, spawn } from 'node:child_process';
import { createHmac, randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { closeSync, mkdtempSync, openSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import { type AddressInfo, connect, createServer } from 'node:net';
import { networkInterfaces, tmpdir } from 'node:os';
import path from 'node:path';
import { addAbortSignal, type Duplex, pipeline } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { createRoom, destroyRoom, findPublisher } from './gatewayRooms';

/** A room that one person publishes in. */
export interface GatewayRoom {
  room: number;
  /** Lets people in. */
  pin: string;
  /** Lets the service alone change and end it. */
  secret: string;
}

/** Carries the pictures and the sound of live streams from their publishers to the viewers. */
export interface Gateway {
  /** Where it takes WebSockets, on this machine alone. */
  port: number;
  /** Clients need one for everything they ask, so it outlasts any stream. */
  createToken(): string;
  createRoom(): Promise<GatewayRoom>;
  /** The feed that viewers name; nothing while nobody publishes. */
  findPublisher(room: GatewayRoom): Promise<number | undefined>;
  destroyRoom(room: GatewayRoom): Promise<void>;
  stop(): Promise<void>;
}

interface Visit {
  request: IncomingMessage;
  socket: Duplex;
  head: Buffer;
  /** Closes the socket, and with it what the gateway sends. */
  signal: AbortSignal;
}

/** Hands a WebSocket on to the gateway, so that phones get by with the service's address. */
export function relaySocket({ port }: Gateway, { request: { rawHeaders }, socket, head, signal }: Visit): void {
  const headers = rawHeaders.map((text, index) => (index % 2 ? `${text}\r\n` : `${text}: `)).join('');
  const gateway = connect(port, '127.0.0.1');
  gateway.write(`GET / HTTP/1.1\r\n${headers}\r\n`);
  gateway.write(head);
  addAbortSignal(signal, socket);
  // when either side ends or breaks, so does the other
  pipeline(socket, gateway, socket, () => undefined);
}

const PLUGINS = ['janus.plugin.videoroom', 'janus.plugin.streaming'];

async function findFreePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  await once(server, 'close');
  return port;
}

const LINK = 'livevideo0';

/** The gateway sends nothing over loopback. Where there is no other address root makes one; gives what removes it. */
function ensureAddress(): () => void {
  const addresses = Object.values(networkInterfaces()).flat();
  if (addresses.some((address) => address?.family === 'IPv4' && !address.internal)) return () => undefined;
  const ip = (line: string) => execFileSync('ip', line.split(' '), { stdio: 'pipe' });
  try {
    ip(`link add ${LINK} type veth peer name ${LINK}b`);
    ip(`address add 10.213.0.1/24 dev ${LINK}`);
    ip(`link set ${LINK} up`);
    ip(`link set ${LINK}b up`);
  } catch (error) {
    throw new Error('Live video needs a network connection, or root to make one on this machine.', { cause: error });
  }
  return () => {
    try {
      ip(`link delete ${LINK}`);
    } catch {
      // it has gone already
    }
  };
}

/** Starts one of its own on free ports, and ends it with this program. Fails where none is installed or can't run. */
export async function startGateway(): Promise<Gateway> {
  const removeAddress = ensureAddress();
  const tokenSecret = randomBytes(16).toString('hex');
  const [port, httpPort] = [await findFreePort(), await findFreePort()];
  const settings = {
    'janus.jcfg': `token_auth = true; token_auth_secret = "${tokenSecret}"`,
    'janus.transport.websockets.jcfg': `ws = true; ws_port = ${port}; ws_ip = "127.0.0.1"; json = "compact"`,
    'janus.transport.http.jcfg': `http = true; port = ${httpPort}; ip = "127.0.0.1"; json = "compact"`,
  };
  const folder = mkdtempSync(path.join(tmpdir(), 'vek-gateway-'));
  for (const [name, text] of Object.entries(settings)) writeFileSync(path.join(folder, name), `general: { ${text} }\n`);

  // `setpriv` ends the gateway with this program, however that ends
  const logFile = path.join(folder, 'log');
  const log = openSync(logFile, 'w');
  const gateway = ['janus', '--disable-colors', '--configs-folder', folder];
  const child = spawn('setpriv', ['--pdeathsig', 'TERM', ...gateway], { cwd: folder, stdio: ['ignore', log, log] });
  closeSync(log);
  let isRunning = true;
  const ended = new Promise<void>((resolve) => {
    for (const event of ['exit', 'error']) child.once(event, () => resolve());
  }).then(() => void (isRunning = false));
  process.once('exit', removeAddress);
  async function stop() {
    child.kill();
    await ended;
    process.off('exit', removeAddress);
    removeAddress();
  }

  const url = `http://127.0.0.1:${httpPort}/janus`;
  const answers = () => fetch(`${url}/info`).then(({ ok }) => ok, () => false);
  while (isRunning && !(await answers())) await wait(10);
  const lastWords = readFileSync(logFile, 'utf8').trim().split('\n').at(-1);
  // it has read its settings, and nobody may be left to remove them later
  rmSync(folder, { recursive: true });
  if (!isRunning) {
    await stop();
    throw new Error(lastWords || 'The video gateway did not start.');
  }

  const createToken = () => {
    const text = [Math.floor((Date.now() + TIME_DAY) / 1000), 'janus', ...PLUGINS].join(',');
    return `${text}:${createHmac('sha1', tokenSecret).update(text).digest('base64')}`;
  };
  const door = { url, createToken };
  return {
    port,
    createToken,
    createRoom: () => createRoom(door),
    findPublisher: (room) => findPublisher(door, room),
    destroyRoom: (room) => destroyRoom(door, room),
    stop,
  };
}
