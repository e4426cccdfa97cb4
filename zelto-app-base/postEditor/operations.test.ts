/*
 * Checks with a local service that a linked video or page gives the draft its title, and that a
 * title typed before the answer arrives stays.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { startServiceForLan } from 'service/testing';
import { expect, it } from 'vitest';
import { store } from 'zelto-app-base/store/store';
import { addMedias, changeLink } from './operations';
import { changeTitle, clear } from './state';

const service = await startServiceForLan();
const { dispatch, getState } = store;

const VIDEO = { type: 'video', provider: 'youtube', url: 'https://www.youtube.com/watch?v=dQw4w9WgXcQ' } as const;
const ARTICLE = `${service.url}/pages/ca-phe-sua-da`;

it.each([
  ['a video', () => dispatch(addMedias([VIDEO]))],
  ['an article', () => void dispatch(changeLink(ARTICLE))],
])('%s gives a post its title, unless the user writes one meanwhile', async (_name, add) => {
  const findTitle = () => getState().feedEditorState.title;
  dispatch(clear());
  add();
  await expect.poll(findTitle).toMatch(/ .* /);
  dispatch(clear());
  add();
  dispatch(changeTitle('Của tôi'));
  // The lookup started by `add` needs time to finish. Checked at once, the typed title would still
  // be there even if the answer replaced it later.
  await wait(10);
  expect(findTitle()).toBe('Của tôi');
});
