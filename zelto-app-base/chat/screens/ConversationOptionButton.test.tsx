/*
 * Renders the button against the real store to check when it offers a report and what follows one.
 * The report operation is replaced by a mock that does nothing, so the follow-up action runs only
 * when a test calls it. This lets the second test look at the state before and after a completed
 * report.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { Navigation } from 'platform/navigation';
import { sentTo } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { updateConversations } from 'zelto-app-base/chat/actions';
import 'zelto-app-base/chat/slices';
import 'zelto-app-base/live/slices';
import type { ConversationType } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { reportAccount } from 'zelto-app-base/moderation/operations';
import { type Profile, updateContacts } from 'zelto-app-base/people/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { ConversationOptionButton } from './ConversationOptionButton';

vi.mock('platform/dialogs');
vi.mock('platform/http');
// The outer function stands for the action creator and returns a thunk with no effect, which the
// real store can still dispatch.
vi.mock('zelto-app-base/moderation/operations', () => ({ reportAccount: vi.fn(() => () => undefined) }));

// The store is shared by the tests, so it is emptied and the session of 'lan' opened again before
// each one. That makes 'minh' the partner in the chat.
beforeEach(() => {
  store.dispatch(resetGlobal());
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
});

/**
 * Rows that pass undefined as the type get the default 'solo'. The contact is stored before
 * drawing, so the first render already knows whether it is a stranger.
 */
function open(minh: Profile, conversationType: ConversationType = 'solo') {
  store.dispatch(updateContacts([{ id: 'minh', ...minh }]));
  const members = ['lan', 'minh'].map((id) => ({ id }));
  store.dispatch(updateConversations([{ id: 'chat', conversationType, members }]));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <ConversationOptionButton conversationId="chat" screenComponentId="page" tintColor="black" />
    </Provider>,
  );
  return container;
}

// The first two rows have the same profile, so only the conversation type makes the difference.
// The last two each change one fact about the person.
it.each<[who: string, minh: Profile, type: ConversationType | undefined, isOffered: boolean]>([
  ['a stranger', { following: false }, undefined, true],
  ['a stranger in a group', { following: false }, 'group', false],
  ['a person whom the user follows', { following: true }, undefined, false],
  ['an acquaintance', { following: false, relationship: 'acquaintance' }, undefined, false],
])('offers to report only strangers in a private chat: %s', (_, minh, type, isOffered) => {
  expect(open(minh, type).textContent === 'TỐ GIÁC').toBe(isOffered);
});

it('deletes and closes the chat with a reported stranger', async () => {
  // The rejection checks that a failed pop is swallowed and doesn't keep the chat from being
  // deleted.
  const pop = vi.spyOn(Navigation, 'pop').mockRejectedValue(new Error('No screen'));
  const button = open({ following: false }).querySelector<HTMLElement>('[role=button]')!;
  act(() => button.click());
  const [{ contactId, postAction }] = vi.mocked(reportAccount).mock.lastCall!;
  // Pressing the button alone must not delete anything: no request has been sent until postAction
  // runs.
  expect([contactId, sentTo(paths.deleteConversations)]).toEqual(['minh', []]);
  await act(async () => postAction!());
  expect(pop).toHaveBeenCalledExactlyOnceWith('page');
  // The request may go out after postAction has returned, hence the wait.
  await vi.waitFor(() => expect(sentTo(paths.deleteConversations)).toMatchObject([{ ids: ['chat'] }]));
});
