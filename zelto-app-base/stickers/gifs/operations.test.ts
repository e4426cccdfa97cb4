/*
 * Tests the trending lists in two ways: the operations run with the real store against a local
 * service that records requests and can be told to fail, and the reducer is called directly for
 * merging, storing and clearing.
 */
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { store } from 'zelto-app-base/store/store';
import { loadMoreTrending, refreshTrending, refreshTrendingStickers } from './operations';
import { addGifs, clearGifs, fromJs, giphyStateReducer as reduce, SECTION_TRENDING, toJs } from './state';

const service = await startServiceForLan();
const PATH = '/v1/gifs/trending';
const getSection = () => store.getState().giphyState.sections.get(SECTION_TRENDING);

// The tests share one store and one configuration, so each begins with a key and without any
// lists.
beforeEach(() => {
  setConfigs({ gifUrl: service.url, gifKey: 'key' });
  store.dispatch(clearGifs());
});

it('lists trending GIFs page by page, and reloads them after 15 minutes', async () => {
  // The list of requests grows while the test runs: one for the first refresh, none for the second
  // because the list is current, one for the next page, and one after the lifetime has passed.
  const asked = service.record(PATH);
  await store.dispatch(refreshTrending());
  await store.dispatch(refreshTrending());
  expect(asked).toHaveLength(1);
  expect(getSection()).toMatchObject({ gifIds: { size: 25 }, nextOffset: 25 });
  expect(store.getState().giphyState.gifMap.get('gif-0')).toMatchObject({
    url: `${service.url}/gif/0.gif`,
    width: 200,
    height: 150,
    ratio: 4 / 3,
    thumbInfo: { url: `${service.url}/gif/0-still.gif`, ratio: 4 / 3 },
    isSticker: false,
  });
  await store.dispatch(loadMoreTrending());
  expect(getSection()).toMatchObject({ gifIds: { size: 50 }, nextOffset: 50 });

  // Sixteen minutes is just beyond the lifetime of 15. The inner `Date.now()` still gives the real
  // time, as a spy calls through until it has a return value.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 16 * TIME_MIN);
  await store.dispatch(refreshTrending());
  expect(asked).toHaveLength(3);
  // The refresh replaces both loaded pages, so 50 entries shrink to 25.
  expect(getSection()!.gifIds.size).toBe(25);
  await store.dispatch(refreshTrendingStickers());
  expect(store.getState().giphyState.stickerPacks.get('trending')!.stickerIds!.size).toBe(25);
});

it('sends no request without a key, and keeps the list when the GIF service fails', async () => {
  const asked = service.record(PATH);
  setConfigs({ gifKey: '' });
  await store.dispatch(refreshTrending());
  expect(asked).toHaveLength(0);

  setConfigs({ gifKey: 'key' });
  const before = store.getState().giphyState;
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
  // A refused request, a dropped connection, a JSON null, a body that isn't JSON and a GIF without
  // images must all count as failures.
  const answers = [
    { status: 429 },
    { drop: true },
    { body: 'null' },
    { body: 'GIF' },
    { body: { data: [{ id: 'a', images: {} }] } },
  ];
  for (const answer of answers) {
    service.fault({ path: PATH, ...answer });
    await store.dispatch(refreshTrending());
  }
  // The list stays empty after each failure and is therefore due again, so every round sends a
  // request.
  expect(asked).toHaveLength(answers.length);
  expect(store.getState().giphyState).toBe(before);
});

const gif = (id: string, title = id) => ({ id, title, isSticker: false, createdTime: 1 });

it('lists each GIF only once, and stores only listed ones', () => {
  let state = reduce(undefined, addGifs('trending', [gif('a'), gif('b')], { nextOffset: 1 }));
  // `a` comes a second time: it keeps its first place but gets the new title, and `c` goes to the
  // end.
  state = reduce(state, addGifs('trending', [gif('c'), gif('a', 'new')], { nextOffset: null }));
  expect(state.sections.get('trending')).toMatchObject({ nextOffset: null });
  expect(state.sections.get('trending')!.gifIds.keySeq().toArray()).toEqual(['a', 'b', 'c']);
  expect(state.gifMap.get('a')!.title).toBe('new');

  // After this refresh the section holds `d` and `c`, while the records of `a` and `b` are still
  // in memory. Storing has to leave those out.
  state = reduce(state, addGifs('trending', [gif('d'), gif('c')], { refresh: true }));
  const restored = fromJs(JSON.parse(JSON.stringify(toJs(state))));
  expect(restored.sections).toEqual(state.sections);
  expect(restored.gifMap.keySeq().toArray().toSorted()).toEqual(['c', 'd']);
  expect(reduce(restored, clearGifs('trending'))).toMatchObject({ gifMap: { size: 0 }, sections: { size: 0 } });
});
