import { overtake, startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { askForFirst, noteChange } from './askAgain';
import { paths } from './paths';
import { createFeedTopic, getFeedTopicList, getPostInfos, postComment } from './posts';

const service = await startServiceForLan();
const POST = 'meo-moi';

it('asks again if something in the answer has changed meanwhile, once for all who ask the same', async () => {
  const sent = vi.spyOn(globalThis, 'fetch');
  const countAsked = () => sent.mock.calls.filter(([address]) => String(address).endsWith(paths.getPostInfos)).length;
  const counts: unknown[] = [];
  const read = async () => {
    const [post] = (await getPostInfos('lan.test', { ids: [POST] }))!;
    counts.push(post!.numberOfReplys);
  };
  const comment = async () => void (await postComment('lan.test', { threadId: POST, message: 'Dễ thương!' }));

  const readTwice = async () => void (await Promise.all([read(), read()]));
  await overtake(service, paths.getPostInfos, readTwice, comment);
  expect([counts, countAsked()]).toEqual([[5, 5], 2]);
  await overtake(service, paths.getPostInfos, read, async () => noteChange(['vop-1']));
  expect(countAsked()).toBe(3);

  // an outdated answer is better than none
  service.fault({ path: paths.getPostInfos, lateUntil: vi.waitFor(() => expect(countAsked()).toBe(4)).then(comment) });
  service.fault({ path: paths.getPostInfos, status: 500 });
  await read();
  expect([counts.at(-1), countAsked()]).toEqual([5, 5]);
});

it('asks again for a list that lacks what was created meanwhile', async () => {
  let page: Awaited<ReturnType<typeof getFeedTopicList>>;
  await overtake(
    service,
    paths.getFeedTopicList,
    async () => void (page = await getFeedTopicList('lan.test', { userId: 'lan' })),
    async () => void (await createFeedTopic('lan.test', { name: 'Mèo' })),
  );
  expect(page!.topics?.map(({ name }) => name)).toContain('Mèo');
});

it('lets nobody wait for a newer answer that takes long', async () => {
  const counts: unknown[] = [];
  let asking: ReturnType<typeof getPostInfos>;
  await overtake(
    service,
    paths.getPostInfos,
    async () => {
      asking = askForFirst(
        () => getPostInfos('lan.test', { ids: [POST] }),
        (posts) => counts.push(posts![0]!.numberOfReplys),
      );
      service.fault({ path: paths.getPostInfos, lateUntil: vi.waitFor(() => expect(counts).toEqual([4])) });
    },
    async () => void (await postComment('lan.test', { threadId: POST, message: 'Dễ thương!' })),
  );
  expect((await asking!)![0]!.numberOfReplys).toBe(5);
  expect(counts).toEqual([4]);
});
