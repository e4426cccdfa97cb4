/*
 * Tests how reads behave when records change while an answer is on its way: when a request is
 * repeated, when equal requests share one, and which answer people see first. `overtake` lets a
 * change finish before the answer to an earlier request arrives, and faults make single answers
 * late or fail. Calls of fetch are counted, because correct answers alone wouldn't reveal
 * superfluous requests.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { overtake, repeat, startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { store } from 'zelto-app-base/store/store';
import { noteChange } from './askAgain';
import { paths } from './paths';
import { blockUsers, getBlockedList } from './people';
import * as client from './posts';

const service = await startServiceForLan();
const POST = 'meo-moi';

it('asks again if something in the answer has changed meanwhile, once for all who ask the same', async () => {
  const sent = vi.spyOn(globalThis, 'fetch');
  const countAsked = () => sent.mock.calls.filter(([address]) => String(address).endsWith(paths.getPostInfos)).length;
  const counts: unknown[] = [];
  const read = async () => {
    const [post] = (await client.getPostInfos('lan.test', { ids: [POST] }))!;
    counts.push(post!.numberOfReplys);
  };
  const comment = async () => void (await client.postComment('lan.test', { threadId: POST, message: 'Dễ thương!' }));

  const readTwice = async () => void (await Promise.all([read(), read()]));
  await overtake(service, paths.getPostInfos, readTwice, comment);
  // Both reads have the same path, fields and token, so they share the first request and also its
  // repetition: two requests for two readers.
  expect([counts, countAsked()]).toEqual([[5, 5], 2]);
  await overtake(service, paths.getPostInfos, read, async () => noteChange(['vop-1']));
  // The post's answer doesn't contain 'vop-1', so this read adds just one request to the two
  // before.
  expect(countAsked()).toBe(3);

  // an outdated answer is better than none
  service.fault({ path: paths.getPostInfos, lateUntil: vi.waitFor(() => expect(countAsked()).toBe(4)).then(comment) });
  // The repetition after the late answer fails, so `read` falls back to the answer it already has.
  service.fault({ path: paths.getPostInfos, status: 500 });
  await read();
  // The count stays at 5 despite another comment; the late request and the failed one raise the
  // total from 3 to 5.
  expect([counts.at(-1), countAsked()]).toEqual([5, 5]);
});

// An outdated list can't contain the id of the new item, so the ids in the answer don't reveal the
// change. What the request itself reads must do so.
it.each([
  {
    change: 'created',
    path: paths.getFeedTopicList,
    read: () => client.getFeedTopicList('lan.test', { userId: 'lan' }),
    add: () => client.createFeedTopic('lan.test', { name: 'Mèo' }),
    added: 'Mèo',
  },
  {
    change: 'added by its id',
    path: paths.getBlockedList,
    read: () => getBlockedList('lan.test', {}),
    add: () => blockUsers('lan.test', { ids: ['minh'] }),
    added: 'Trần Minh',
  },
])('asks again for a list that lacks what was $change meanwhile', async ({ path, read, add, added }) => {
  let list: unknown;
  await overtake(
    service,
    path,
    async () => void (list = await read()),
    async () => void (await add()),
  );
  expect(JSON.stringify(list)).toContain(added);
});

it('shows an older answer while a newer one takes long, unless the user has changed something', async () => {
  const count = () => store.getState().postInfoState.postInfos.get(POST)?.numberOfReplys;
  const load = async () => void (await store.dispatch(getPostInfos([POST])));
  await overtake(service, paths.getPostInfos, load, async () => {
    // as if from another phone
    await repeat(service, paths.postComment, { threadId: POST, message: 'Dễ thương!' });
    // Takes the place of a push. A comment sent through the client would count as the user's own
    // change, and the older answer would be held back.
    noteChange([POST]);
    // The second answer is held until the store shows the older count of 4, so the test can only
    // go on if that one is offered after `LONGEST_WAIT`.
    const isShown = vi.waitFor(() => expect(count()).toBe(4), { timeout: 5000 });
    service.fault({ path: paths.getPostInfos, lateUntil: isShown });
  });
  await vi.waitFor(() => expect(count()).toBe(5));
});

it('brings what others have changed until the user pulls, although the same request is under way', async () => {
  const count = async () => (await client.getPostInfos('lan.test', { ids: [POST] }))![0]!.numberOfReplys!;
  let answer = () => {};
  service.fault({ path: paths.getPostInfos, lateUntil: new Promise<void>((resolve) => (answer = resolve)) });
  const before = count();
  // Longer than `SHARING_TIME` (200 ms), so the next read sends its own request instead of joining
  // the one that is held.
  await wait(300);
  await repeat(service, paths.postComment, { threadId: POST, message: 'Dễ thương!' });
  const pulled = await count();
  answer();
  // The test notes no change here. The held answer counts as outdated because a later request of
  // the same kind has been answered.
  expect(await before).toBe(pulled);
  expect(await count()).toBe(pulled);
});
