import { TIME_SEC } from 'zelto-app-base/model/domain';
import { changesNothing, findChanged, findIds, findRead, isReading } from './effects';

// The service is the truth; when in doubt, ask again. An answer is in doubt if something in it has changed since its
// request was sent. Then the same request is sent again.

/** Counts events, because two of them can happen in the same millisecond. */
let moment = 0;
let lastChange = 0;
/** When something last changed, by its id. Kept only while something is being read. */
const changes = new Map<string, number>();
let readers = 0;

/** Notes that something has changed. For pushes; what the user changes is noted when the service has answered. */
export function noteChange(ids: Iterable<string | undefined>): void {
  lastChange = moment += 1;
  if (readers) for (const id of ids) if (id) changes.set(id, moment);
}

interface Question {
  begin: number;
  time: number;
  answer: Promise<unknown>;
  isAnswered: boolean;
}

/** The last time that each question was asked. Kept only while something is being read. */
const questions = new Map<string, Question>();

/** Those who ask the same within a second share one request. An older one may have got lost. */
function ask(name: string, send: () => Promise<unknown>): Question {
  const running = questions.get(name);
  const time = Date.now();
  if (running && !running.isAnswered && running.begin > lastChange && time - running.time < TIME_SEC) return running;
  const question: Question = { begin: (moment += 1), time, answer: send(), isAnswered: false };
  const end = () => void (question.isAnswered = true);
  question.answer.then(end, end);
  questions.set(name, question);
  return question;
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

const MOST_TRIES = 8;

type Receive = (answer: unknown) => void;

/** How long people wait for a newer answer when they already could see one. */
const MOMENT = TIME_SEC;
let receiveFirst: Receive | undefined;

let lastAnswer = -Infinity;
const LONGEST_DELAY = 5 * TIME_SEC;

/** Whether a push may be older than what was read last, so that the phone must not count it again. */
export const hasJustRead = () => Date.now() - lastAnswer < LONGEST_DELAY;

/** Sends a request like `ask`. If its answer is in doubt and a newer one takes long, `receive` gets the first one. */
export function askForFirst<Reply>(ask: () => Promise<Reply>, receive: (reply: Reply) => void): Promise<Reply> {
  receiveFirst = receive as Receive;
  try {
    return ask();
  } finally {
    receiveFirst = undefined;
  }
}

async function read(name: string, subjects: Set<string>, send: () => Promise<unknown>): Promise<unknown> {
  const receive = receiveFirst;
  let question = ask(name, send);
  let answer = await question.answer;
  const isInDoubt = () => {
    if (questions.get(name) !== question && questions.get(name)!.isAnswered) return true;
    if (lastChange < question.begin) return false;
    return [...subjects, ...findIds(answer)].some((id) => (changes.get(id) ?? 0) > question.begin);
  };
  const first = answer;
  const timer = receive && isInDoubt() ? setTimeout(() => receive(first), MOMENT) : undefined;
  for (let tries = 1; tries < MOST_TRIES && isInDoubt(); tries += 1) {
    if (tries > 2) await pause(TIME_SEC);
    const next = ask(name, send);
    try {
      [question, answer] = [next, await next.answer];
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
    lastAnswer = Date.now();
    readers -= 1;
    if (!readers) for (const notes of [changes, questions]) notes.clear();
  }
}
