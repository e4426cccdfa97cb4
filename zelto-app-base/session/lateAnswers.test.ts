/*
 * Plays a seeded run of Lan's actions against the test service, then compares her store with one
 * freshly filled from that service. Requests go through `line.send`, which delays or refuses them
 * by rolls of the dice, and `pass` moves the fake clock so that those delays end. `signIn`
 * switches the delays off by making `roll` return zero, so the dice must be set after it.
 */
import { setImmediate } from 'node:timers/promises';
import { startServiceForLan } from 'service/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { deleteConversations, getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { unmuteConversation } from 'zelto-app-base/chat/conversations/muting';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { getUserProfiles, setFollow } from 'zelto-app-base/people/operations';
import { deleteFeed, reactFeed } from 'zelto-app-base/posts/operations';
import { createStore } from 'zelto-app-base/store/store';
import type { AppStore, ThunkAction } from 'zelto-app-base/store/types';
import { openSession } from './state';

// Lan does things at random while answers are late and some changes are refused. When everything has come to rest, her
// phone must show what the service has.

vi.mock('platform/dialogs');
/**
 * `vi.mock` is moved above the imports, so its factory needs an object that `vi.hoisted` creates
 * just as early. `send` gets its function further down.
 */
const line = vi.hoisted(() => ({ send: undefined as unknown as (address: string, options: RequestInit) => Promise<unknown> }));
vi.mock('platform/http', () => ({ request: (address: string, options: RequestInit) => line.send(address, options) }));

await startServiceForLan();
afterEach(() => void vi.useRealTimers());

const STEP = 1000;
const PEOPLE = ['minh', 'thao', 'yen'];
const POSTS = ['vop-1', 'vop-2', 'mua-an-gi'];
const CHATS = ['lan-minh', 'lan-thao', 'hoi-me-an'];

/** Returns numbers from 0 to below `end` that depend only on the seed. */
function createDice(seed: number): (end: number) => number {
  let state = seed * 2654435761;
  return (end) => {
    state = Math.imul(state ^ (state >>> 15), 2246822519) + 374761393;
    return ((state ^ (state >>> 13)) >>> 0) % end;
  };
}

let calls = 0;
/** Returns how many steps something takes. */
let roll: (end: number) => number;

line.send = async (address, options) => {
  const pause = (steps: number) => steps && new Promise((resolve) => setTimeout(resolve, steps * STEP));
  // Drawn before the first await, so that the order of the draws follows the order of the calls.
  // While `roll` returns zero there is no pause and no refusal, as 0 is not 1.
  const [way, back, isRefused] = [roll(3), roll(5), roll(10) === 1];
  await pause(way);
  if (isRefused && /follow|delete|setting/.test(address)) return { status: 400, json: async () => ({ error: 'Refused' }) };
  calls += 1;
  const reply = await fetch(address, { method: 'POST', headers: options.headers, body: options.body });
  const text = await reply.text();
  calls -= 1;
  // The text has been read already, so a reply can be up to four steps out of date when the store
  // gets it.
  await pause(back);
  return { status: reply.status, json: async () => JSON.parse(text) as unknown };
};

async function pass(steps: number): Promise<void> {
  for (let step = 0; step < steps; step += 1) {
    // Real requests don't follow the fake clock, so time stands still until the service has
    // answered them. One turn of the event loop passes even without calls, to let promises go on.
    do await setImmediate();
    while (calls);
    vi.advanceTimersByTime(STEP);
  }
}

const reads = (): ThunkAction[] => [
  loadPosts({ refreshed: true }),
  getConversationList(),
  getUserProfiles({ ids: PEOPLE, refresh: true }),
];

async function signIn(): Promise<AppStore> {
  roll = () => 0;
  const store = createStore();
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  for (const read of reads()) void store.dispatch(read);
  await pass(20);
  return store;
}

function look({ getState }: AppStore) {
  const { contactState, pageState, postInfoState } = getState();
  const listed = pageState.pages.get('~')!.feeds;
  const chats = selectConversations(getState())!;
  // Goes through the fixed lists, so that a different order in the store doesn't count as a
  // difference.
  return {
    following: PEOPLE.filter((id) => contactState.contacts.get(id)?.following),
    posts: POSTS.filter((id) => listed.has(id)).map((id) => [id, postInfoState.postInfos.get(id)!.reactions]),
    chats: CHATS.filter((id) => chats.has(id)).map((id) => [id, chats.get(id)!.settings.muteInMs]),
  };
}

it.each(Array.from({ length: 30 }, (_, index) => index + 1))('late answers leave nothing wrong behind: %i', async (seed) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const store = await signIn();
  roll = createDice(seed);
  const one = (ids: string[]) => ids[roll(ids.length)]!;
  const shown = (name: 'posts' | 'chats') => look(store)[name].map(([id]) => id as string);
  for (let act = 0; act < 15; act += 1) {
    // Only the one picked below is dispatched. With three posts and three chats still shown, there
    // are 3 + 2 + 6 + 6 = 17 to choose from.
    const acts = [
      ...reads(),
      setFollow(one(PEOPLE), roll(2) === 1),
      setFollow(one(PEOPLE), roll(2) === 1),
      ...shown('posts').flatMap((id) => [reactFeed(id), deleteFeed(id)]),
      ...shown('chats').flatMap((id) => [unmuteConversation(id), deleteConversations([id])]),
    ];
    void store.dispatch(acts[roll(acts.length)]!);
    await pass(1);
  }
  await pass(60);
  expect(look(store)).toEqual(look(await signIn()));
});
