import { delay } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { changesNothing, findChanged, findIds, findRead, isReading } from './effects';

// An answer is outdated if something in it has changed since its request was sent. Then the same request is sent again.

/** Counts requests and changes, to know their order. Two of them can happen in the same millisecond. */
let lastEvent = 0;
let lastChange = 0;
/** The last change of each record, by its id. Kept only while something is being read. */
const changes = new Map<string, number>();
/** Those of the user's own changes. */
const ownChanges = new Map<string, number>();
let readers = 0;

/** Notes that something has changed. For pushes; what the user changes is noted when the service has answered. */
export function noteChange(ids: Iterable<string | undefined>): void {
  lastChange = lastEvent += 1;
  if (readers) for (const id of ids) if (id) changes.set(id, lastEvent);
}

/** Notes what the user has changed. Seeing messages changes no records, only the paths of lists. */
function noteOwnChange(ids: Iterable<string>): void {
  noteChange(ids);
  if (readers) for (const id of ids) if (!id.startsWith('/')) ownChanges.set(id, lastEvent);
}

interface SentRequest {
  event: number;
  time: number;
  answer: Promise<unknown>;
  isAnswered: boolean;
}

/** The last of each kind of request. Kept only while something is being read. */
const requests = new Map<string, SentRequest>();

/** How long equal requests share an answer, in ms. A pull takes longer, and must bring what has happened until then. */
const SHARING_TIME = 200;

function share(name: string, send: () => Promise<unknown>): SentRequest {
  const running = requests.get(name);
  const time = Date.now();
  if (running && !running.isAnswered && running.event > lastChange && time - running.time < SHARING_TIME) return running;
  const request: SentRequest = { event: (lastEvent += 1), time, answer: send(), isAnswered: false };
  const end = () => void (request.isAnswered = true);
  request.answer.then(end, end);
  requests.set(name, request);
  return request;
}

const MOST_TRIES = 8;

/** How long people wait for a newer answer when they already could see one, in ms. */
const LONGEST_WAIT = TIME_SEC;

let lastAnswerTime = -Infinity;
/** How much the clocks of the phone and the service may differ, in ms. */
const CLOCK_TOLERANCE = 5 * TIME_SEC;

/** Whether the phone has read anything since the service sent a push. The answer may contain the news already. */
export const hasReadSince = (sentTime: number) => lastAnswerTime > sentTime - CLOCK_TOLERANCE;

const hasChangedSince = (event: number, ids: string[], notes: ReadonlyMap<string, number>) =>
  ids.some((id) => (notes.get(id) ?? 0) > event);

async function read(
  name: string,
  subjects: Set<string>,
  send: () => Promise<unknown>,
  offerOlder: (answer: unknown) => void,
): Promise<unknown> {
  let request = share(name, send);
  let answer = await request.answer;
  const idsIn = (given: unknown) => [...subjects, ...findIds(given)];
  const isOutdated = () => {
    const latest = requests.get(name)!;
    if (latest !== request && latest.isAnswered) return true;
    return lastChange > request.event && hasChangedSince(request.event, idsIn(answer), changes);
  };
  const { event } = request;
  const first = answer;
  const offer = () => {
    // people must not see their own changes vanish for a moment
    if (!hasChangedSince(event, idsIn(first), ownChanges)) offerOlder(first);
  };
  const timer = isOutdated() ? setTimeout(offer, LONGEST_WAIT) : undefined;
  for (let tries = 1; tries < MOST_TRIES && isOutdated(); tries += 1) {
    // in a busy group, something changes with every answer
    if (tries > 2) await delay(TIME_SEC * 2 ** (tries - 3));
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

async function follow(
  path: string,
  fields: object | undefined,
  token: string,
  send: () => Promise<unknown>,
  offerOlder: (answer: unknown) => void,
): Promise<unknown> {
  if (changesNothing(path)) return send();
  if (!isReading(path)) {
    let answer: unknown;
    try {
      return (answer = await send());
    } finally {
      noteOwnChange(findChanged(path, fields, answer));
    }
  }
  readers += 1;
  try {
    return await read(JSON.stringify([path, fields, token]), findRead(path, fields), send, offerOlder);
  } finally {
    lastAnswerTime = currentTime();
    readers -= 1;
    if (!readers) for (const notes of [changes, ownChanges, requests]) notes.clear();
  }
}

/** Resolves to an outdated answer if a newer one takes long. */
export interface Answer<Reply> extends Promise<Reply> {
  /** Resolves to the newer answer after an outdated one, and otherwise never. */
  newer: Promise<Reply>;
}

/** Sends a request. If it reads something that changes meanwhile, sends it again. */
export function askAgain<Reply>(
  path: string,
  fields: object | undefined,
  token: string,
  send: () => Promise<Reply>,
): Answer<Reply> {
  let offerOlder!: (answer: unknown) => void;
  const older = new Promise((resolve) => (offerOlder = resolve));
  const last = follow(path, fields, token, send, offerOlder);
  return Object.assign(Promise.race([older, last]), { newer: older.then(() => last) }) as Answer<Reply>;
}
