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

/** A video room with a single publisher. */
export interface GatewayRoom {
  room: number;
  /** The password for joining. */
  pin: string;
  /** Only the service knows this. It allows changing and removing the room. */
  secret: string;
}

/** The server that transfers live streams from publishers to viewers. */
export interface Gateway {
  /** Port for WebSockets, reachable only from this machine. */
  port: number;
  /** Clients need a token for every request, so it is valid for longer than any stream. */
  createToken(): string;
  createRoom(): Promise<GatewayRoom>;
  /** Id of the publisher's stream, or undefined while nobody is publishing. */
  findPublisher(room: GatewayRoom): Promise<number | undefined>;
  destroyRoom(room: GatewayRoom): Promise<void>;
  stop(): Promise<void>;
}

interface Visit {
  request: IncomingMessage;
  socket: Duplex;
  head: Buffer;
  /** Closes the socket and with it the stream. */
  signal: AbortSignal;
}

/** Forwards a WebSocket to the gateway, so that phones need only the service's address. */
export function relaySocket({ port }: Gateway, { request: { rawHeaders }, socket, head, signal }: Visit): void {
  const headers = rawHeaders.map((text, index) => (index % 2 ? `${text}\r\n` : `${text}: `)).join('');
  const gateway = connect(port, '127.0.0.1');
  gateway.write(`GET / HTTP/1.1\r\n${headers}\r\n`);
  gateway.write(head);
  addAbortSignal(signal, socket);
  // if either connection ends or fails, the other one is closed too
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

/**
 * The gateway can't send over loopback. If there is no other network address, this creates one, which needs root.
 * Returns a function that removes it.
 */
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
      // it was already removed
    }
  };
}

/**
 * Starts a gateway on free ports, which ends together with this program. Rejects if none is installed or it can't run.
 */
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

  // `setpriv` ends the gateway when this program ends, even if that is killed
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
  const answers = () =>
    fetch(`${url}/info`).then(
      ({ ok }) => ok,
      () => false,
    );
  while (isRunning && !(await answers())) await wait(10);
  const lastLogLine = readFileSync(logFile, 'utf8').trim().split('\n').at(-1);
  // the gateway has read its settings; remove them now, since this program may be killed later
  rmSync(folder, { recursive: true });
  if (!isRunning) {
    await stop();
    throw new Error(lastLogLine || 'The video gateway did not start.');
  }

  const createToken = () => {
    const text = [Math.floor((Date.now() + TIME_DAY) / 1000), 'janus', ...PLUGINS].join(',');
    return `${text}:${createHmac('sha1', tokenSecret).update(text).digest('base64')}`;
  };
  const api = { url, createToken };
  return {
    port,
    createToken,
    createRoom: () => createRoom(api),
    findPublisher: (room) => findPublisher(api, room),
    destroyRoom: (room) => destroyRoom(api, room),
    stop,
  };
}
