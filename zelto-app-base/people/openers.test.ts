/*
 * Checks the actions that open a person's pages, with the real store and a spy in place of native
 * navigation. What counts is the screen that is pushed, the traces left in contacts and search
 * history, and the logged event.
 */
import { alert } from 'platform/dialogs';
import { phoneTest } from 'platform/phoneTest';
import { Navigation } from 'platform/navigation';
import { beforeEach, expect, it, type MockInstance, vi } from 'vitest';
import { releasePresentation } from 'zelto-app-base/navigation/presentation';
import { selectUserPageHistory } from 'zelto-app-base/search/history/selectors';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { openUserPage, openUserTopicPage } from './openers';

// Replaces the dialogs by mocks, so the prompt to sign in can be counted.
vi.mock('platform/dialogs');

let push: MockInstance<typeof Navigation.push>;
const { dispatch, getState } = store;

beforeEach(() => {
  // The spy resolves at once, so no native screen is needed.
  push = vi.spyOn(Navigation, 'push').mockResolvedValue('');
  releasePresentation();
});

it('asks guests to sign in', () => {
  dispatch(openSession({ token: 'guest.1', userId: 'guest' }, true));
  dispatch(openUserPage({ id: 'minh' }));
  dispatch(openUserTopicPage({ userId: 'minh' }));
  // Both openers stop at the prompt: two alerts and no screen.
  expect([push.mock.calls.length, vi.mocked(alert).mock.calls.length]).toEqual([0, 2]);
});

it.each([
  ['another person', { id: 'minh', componentId: 'front' }, 'front', 'minh', ['minh']],
  ['the user', {}, undefined, 'lan', []],
])('opens the page of %s and remembers the visit', (_, request, parentId, id, visited) => {
  // The history outlives each row, because the store is shared. Skipping the entries counted here
  // leaves those that this visit added: one for another person, none for the user's own page.
  const before = selectUserPageHistory(getState())!.size;
  dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false));
  dispatch(openUserPage(request));
  const passProps = { id, accountId: 'lan' };
  expect(push).toHaveBeenCalledExactlyOnceWith(parentId, expect.objectContaining({ id: `USER_PAGE_${id}`, passProps }));
  expect(getState().contactState.contacts.get(id)?.interactTime).toBeGreaterThan(0);
  expect(selectUserPageHistory(getState())!.keySeq().skip(before).toArray()).toEqual(visited);
});

it('opens a topic and logs where it was opened from', () => {
  dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false));
  dispatch(openUserTopicPage({ userId: 'minh', topicId: 'chay-bo', analysisSource: 'feed-info' }));
  const passProps = { id: 'minh', topicId: 'chay-bo' };
  expect(push).toHaveBeenCalledExactlyOnceWith(undefined, expect.objectContaining({ passProps }));
  // Only the latest event matters, since earlier ones may still be in the list.
  expect(phoneTest?.events?.at(-1)).toEqual({ name: 'open_user_page', parameters: { source: 'feed-info' } });
});
