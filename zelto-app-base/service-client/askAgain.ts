import { delay } from 'es-toolkit';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { changesNothing, findChanged, findIds, findRead, isReading } from './effects';

// An answer is outdated if something in it has changed since its request was sent. Then the same request is sent again.

/** Counts requests and changes, to know their order. Two of them can happen in the same millisecond. */
let lastEvent = 0;
let lastChange = 0;
/** The last change of each record, by its id. Kept only while something is being read. */
const changes = new Map<string, number>();
let readers = 0;

/** Notes that something has changed. For pushes; what the user changes is noted when the service has answered. */
export function noteChange(ids: Iterable<string | undefined>): void {
  lastChange = lastEvent += 1;
  if (readers) for (const id of ids) if (id) changes.set(id, lastEvent);
}

interface SentRequest {
  event: number;
  time: number;
  answer: Promise<unknown>;
  isAnswered: boolean;
}

/** The last of each kind of request. Kept only while something is being read. */
const requests = new Map<string, SentRequest>();

/** Equal requests within a second share an answer. An older one may have got lost. */
function share(name: string, send: () => Promise<unknown>): SentRequest {
  const running = requests.get(name);
  const time = Date.now();
  if (running && !running.isAnswered && running.event > lastChange && time - running.time < TIME_SEC) return running;
  const request: SentRequest = { event: (lastEvent += 1), time, answer: send(), isAnswered: false };
  const end = () => void (request.isAnswered = true);
  request.answer.then(end, end);
  requests.set(name, request);
  return request;
}

const MOST_TRIES = 8;

type Receive = (answer: unknown) => void;

/** How long people wait for a newer answer when they already could see one, in ms. */
const LONGEST_WAIT = TIME_SEC;
/** Set only while `askForFirst` sends its request. */
let receiveFirst: Receive | undefined;

let lastAnswerTime = -Infinity;
/** How late a push can be, in ms. */
const LONGEST_DELAY = 5 * TIME_SEC;

/** Whether a push may be older than what was read last, so that the phone must not count it again. */
export const hasJustRead = () => Date.now() - lastAnswerTime < LONGEST_DELAY;

/** For a request that `send` sends at once. If its answer is outdated and a newer one takes long, `receive` gets the first one. */
export function askForFirst<Reply>(send: () => Promise<Reply>, receive: (reply: Reply) => void): Promise<Reply> {
  receiveFirst = receive as Receive;
  try {
    return send();
  } finally {
    receiveFirst = undefined;
  }
}

async function read(name: string, subjects: Set<string>, send: () => Promise<unknown>): Promise<unknown> {
  const receive = receiveFirst;
  let request = share(name, send);
  let answer = await request.answer;
  const isOutdated = () => {
    const latest = requests.get(name)!;
    if (latest !== request && latest.isAnswered) return true;
    if (lastChange < request.event) return false;
    return [...subjects, ...findIds(answer)].some((id) => (changes.get(id) ?? 0) > request.event);
  };
  const first = answer;
  const timer = receive && isOutdated() ? setTimeout(() => receive(first), LONGEST_WAIT) : undefined;
  for (let tries = 1; tries < MOST_TRIES && isOutdated(); tries += 1) {
    if (tries > 2) await delay(TIME_SEC);
    const next = share(name, send);
    try {
      [request, answer] = [next, await next.answer];
    } catch {
      // an outdated answer is better than none
      break;
    }
  }
  clearTimeout(timer);
  return answer;
}

/** Sends a request. If it reads something that changes meanwhile, sends it again. */
export async function askAgain<Reply>(
  path: string,
  fields: object | undefined,
  token: string,
  send: () => Promise<Reply>,
): Promise<Reply> {
  if (changesNothing(path)) return send();
  if (!isReading(path)) {
    let answer: Reply | undefined;
    try {
      return (answer = await send());
    } finally {
      noteChange(findChanged(path, fields, answer));
    }
  }
  readers += 1;
  try {
    return (await read(JSON.stringify([path, fields, token]), findRead(path, fields), send)) as Reply;
  } finally {
    lastAnswerTime = Date.now();
    readers -= 1;
    if (!readers) for (const notes of [changes, requests]) notes.clear();
  }
}
