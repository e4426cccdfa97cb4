/*
 * Checks through the posts client when an answer is in doubt and asked for again, and which parts
 * are left out instead. A local service is shared by the tests; faults delay its answers or hold
 * them until the test lets them go.
 */
import { overtake, startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { noteChange } from './certainty';
import * as client from './posts';
import { paths } from './paths';

const service = await startServiceForLan();
const POST = 'meo-moi';
const read = (id = POST) => client.getPostInfos('lan.test', { ids: [id] });

it('asks again after a change of the same record, with one request for all who ask, and not after other changes', async () => {
  const sent = vi.spyOn(globalThis, 'fetch');
  const countAsked = () => sent.mock.calls.filter(([address]) => String(address).endsWith(paths.getPostInfos)).length;
  let answers: Awaited<ReturnType<typeof read>>[] = [];
  const readTwice = async () => void (answers = await Promise.all([read(), read()]));
  await overtake(
    service,
    paths.getPostInfos,
    async () => void (answers = [await read()]),
    async () => {
      await client.postComment('lan.test', { threadId: POST, message: 'Dễ thương!' });
    },
  );
  // The comment was sent after the read began, so the first answer is dropped and the second
  // request brings the fifth reply.
  expect([answers[0]?.[0]?.numberOfReplys, countAsked()]).toEqual([5, 2]);
  await overtake(
    service,
    paths.getPostInfos,
    async () => void (answers = [await read()]),
    async () => noteChange(['vop-1']),
  );
  // A change of an id that isn't in the answer costs no further request: 2 + 1 = 3.
  expect(countAsked()).toBe(3);

  // both answers arrive while a change is under way
  service.fault({ path: paths.postComment, delayMs: 200 });
  // Not awaited, so that the reads below start while this change is still under way.
  const changing = client.postComment('lan.test', { threadId: POST, message: 'Quá!' });
  await readTwice();
  await changing;
  // Both readers share one request, wait for the comment and share another one: 3 + 2 = 5.
  expect([answers.map((answer) => answer?.[0]?.numberOfReplys), countAsked()]).toEqual([[6, 6], 5]);
});

it('waits for no reaction, but leaves out the counts that lack it', async () => {
  let send = () => {};
  service.fault({ path: paths.reactFeed, until: new Promise((resolve) => (send = resolve)) });
  const reacting = client.reactFeed('lan.test', { id: POST, type: 'LOVE' });
  // The reaction is held until `send()` below, so this read has to finish without it.
  const [post] = (await read())!;
  expect([post?.numberOfReplys, post?.reactions]).toEqual([4, undefined]);
  send();
  await reacting;
  await vi.waitFor(async () => expect((await read())![0]?.reactions).toBeDefined());
});

// The outdated page can't name the new topic, so the doubt has to come from the list rather than
// from the ids in the answer.
it('asks again for a list that lacks what was created meanwhile', async () => {
  let page: Awaited<ReturnType<typeof client.getFeedTopicList>>;
  await overtake(
    service,
    paths.getFeedTopicList,
    async () => void (page = await client.getFeedTopicList('lan.test', { userId: 'lan' })),
    async () => void (await client.createFeedTopic('lan.test', { name: 'Mèo' })),
  );
  expect(page!.topics?.map(({ name }) => name)).toContain('Mèo');
});
