/*
 * Checks that link and shortcut are each returned decoded and only once, while the other parameter
 * and the history state survive their removal from the URL.
 */
import { expect, test } from 'vitest';
import { launchLink } from './links';
import { launchItem } from './shortcuts';

test('returns launch parameters once and removes them from the URL', async () => {
  history.replaceState({ screen: 3 }, '', '/?link=zelto%3A%2F%2Fvop%2F12&shortcut=zelto.post&theme=dark');
  expect([await launchLink(), await launchLink()]).toEqual(['zelto://vop/12', undefined]);
  expect([await launchItem(), await launchItem()]).toEqual([{ type: 'zelto.post' }, undefined]);
  expect([location.search, history.state]).toEqual(['?theme=dark', { screen: 3 }]);
});
