import { TIME_SEC } from 'zelto-app-base/model/domain';
import { classify, findAlsoChanged, findIds, findSubjects, LASTING_FIELDS, LISTS, SEEING } from './effects';

// The service is the truth; when in doubt, ask again. An answer is in doubt if something that it contains has changed
// since its request was sent, or is being changed. It is never used: the phone shows what it has shown until then, and
// the request is sent again as soon as no such change is under way.

/** Counts events, because two of them can happen in the same millisecond. */
let moment = 0;
let lastChange = 0;
/** When something last changed, by its id. Kept only while something is being read. */
const changes = new Map<string, number>();

type UnderWay = Map<string, Set<Promise<void>>>;
/** The user's changes that aren't answered yet, by the ids of what they change. */
const underWay: UnderWay = new Map();
/** Those that may take long, such as reactions. They must not hold up answers. */
const lasting: UnderWay = new Map();

/** Whether a change of this record is under way. */
export const isChanging = (id: string) => underWay.has(id);

/** Notes that something has changed. For pushes; the user's own changes are noted when they are sent. */
export function noteChange(ids: Iterable<string | undefined>): void {
  lastChange = moment += 1;
  if (readers) for (const id of ids) if (id) changes.set(id, moment);
}

async function change<Reply>(ids: Set<string>, list: UnderWay, send: () => Promise<Reply>): Promise<Reply> {
  const answer = send();
  const ended = answer
    .then(
      (reply) => findAlsoChanged(ids, reply),
      () => [],
    )
    .then((others) => {
      for (const id of ids) {
        list.get(id)!.delete(ended);
        if (!list.get(id)!.size) list.delete(id);
      }
      noteChange([...ids, ...others]);
    });
  for (const id of ids) list.set(id, (list.get(id) ?? new Set()).add(ended));
  await ended;
  return answer;
}

interface Question {
  begin: number;
  time: number;
  answer: Promise<unknown>;
  isAnswered: boolean;
}

/** The last time that each question was asked. Kept only while something is being read. */
const questions = new Map<string, Question>();
let readers = 0;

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

const pause = (time: number) => new Promise<'over'>((resolve) => setTimeout(resolve, time, 'over'));

/** After so much waiting or asking, an answer is used as it is. */
const LONGEST_WAIT = 15 * TIME_SEC;
const MOST_TRIES = 8;

const hasChanged = (id: string, begin: number) => underWay.has(id) || (changes.get(id) ?? 0) > begin;

async function askUntilSure(name: string, subjects: Set<string>, send: () => Promise<unknown>): Promise<Question> {
  for (let tries = 1; ; tries += 1) {
    const question = ask(name, send);
    const answer = await question.answer;
    const newest = questions.get(name)!;
    const isOvertaken = newest !== question && newest.isAnswered;
    if (lastChange < question.begin && !underWay.size && !isOvertaken) return question;
    const doubts = [LISTS, ...subjects, ...findIds(answer)].filter((id) => hasChanged(id, question.begin));
    if ((!doubts.length && !isOvertaken) || tries === MOST_TRIES) return question;
    const rivals = doubts.flatMap((id) => [...(underWay.get(id) ?? [])]);
    if (rivals.length && (await Promise.race([Promise.all(rivals), pause(LONGEST_WAIT)])) === 'over') return question;
    if (tries > 2) await pause(TIME_SEC);
  }
}

/** Leaves out what must stay as the phone shows it: what a lasting change concerns, and unseen counts. */
function leaveOut<Value>(value: Value, areSeen: boolean): Value {
  if (typeof value !== 'object' || !value) return value;
  const record = value as Record<string, unknown>;
  if (lasting.has(record.id as string)) for (const name of LASTING_FIELDS) delete record[name];
  if (areSeen && record.id) delete record.unseenCount;
  for (const field of Object.values(record)) leaveOut(field, areSeen);
  return value;
}

async function read<Reply>(name: string, subjects: Set<string>, send: () => Promise<Reply>): Promise<Reply> {
  readers += 1;
  try {
    const { begin, answer } = await askUntilSure(name, subjects, send);
    const areSeen = hasChanged(SEEING, begin);
    return areSeen || lasting.size ? leaveOut((await answer) as Reply, areSeen) : ((await answer) as Reply);
  } finally {
    readers -= 1;
    if (!readers) for (const notes of [changes, questions]) notes.clear();
  }
}

/** Sends a request. If it reads something, sends it again as long as the answer is in doubt. */
export function sendSurely<Reply>(
  path: string,
  fields: object | undefined,
  token: string,
  send: () => Promise<Reply>,
): Promise<Reply> {
  const kind = classify(path);
  if (kind === 'harmless') return send();
  const subjects = findSubjects(path, fields);
  if (kind === 'reads') return read(JSON.stringify([path, fields, token]), subjects, send);
  return change(subjects, kind === 'lasts' ? lasting : underWay, send);
}
