/*
 * Tests the stranger warning against the real store: actions put a person, a conversation and a
 * message in place, the component is drawn, and its text is compared. An empty text means that the
 * component rendered nothing. The setup before each test signs in as 'lan' and allows strangers,
 * which is the state in which a warning is possible at all. Presses go through the registered
 * operation, so the first test covers the whole way from the button to the setting and back to the
 * label.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { appendMessage, updateConversations } from 'zelto-app-base/chat/actions';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import { type Profile, updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { changeStrangerChatEnable } from 'zelto-app-base/settings/operations';
import { isAllowedStrangerChat } from 'zelto-app-base/settings/selectors';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { setReduxContext } from '../registries';
import { StrangerChatWarning } from './StrangerChatWarning';

// Vitest moves this call above the imports, so the modules loaded by them already get the mock in
// place of the HTTP module.
vi.mock('platform/http');

// The store is one instance shared by all tests here, so the session and the setting have to be
// established again each time. The component finds its operation by name in the registry, which is
// why it is registered under the same key.
beforeEach(() => {
  setLanguage('en');
  store.dispatch(resetGlobal());
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  void store.dispatch(changeStrangerChatEnable(true));
  setReduxContext({ changeStrangerChatEnable }, store);
});

interface Writer extends Profile {
  id: string;
  source?: ChatMessageSource;
}

/** Shows a message from this person in a private conversation. */
function openChatWith({ source, ...person }: Writer, ownerId = person.id) {
  // The source belongs to the message and the other fields to the contact. Passing 'lan' as the
  // owner makes the message the user's own, so that the other person has not written yet.
  act(() => {
    store.dispatch(updateContacts([person]));
    store.dispatch(updateConversations([{ id: 'chat', conversationType: 'solo' }]));
    store.dispatch(appendMessage({ id: 'hello', conversationId: 'chat', ownerId, text: 'Chào', createdTimeMs: 1, source }));
  });
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <StrangerChatWarning id={person.id} messageId="hello" />
    </Provider>,
  );
  return container;
}

/**
 * Throws if there is no button, so a missing warning fails the test here and not in a later
 * comparison.
 */
const press = (container: HTMLElement) => act(() => container.querySelector<HTMLElement>('[role=button]')!.click());

it('offers to block messages from strangers, and to allow them again', () => {
  // The label refers to blocking, while the setting refers to permission. With strangers allowed
  // it reads "Turn on", and pressing it makes the permission false; the warning has to stay for
  // the second press to be possible.
  const container = openChatWith({ id: 'tuan', following: false });
  expect(container.textContent).toMatch(/^This message was sent from strangers\. .*Turn on$/i);
  press(container);
  expect(isAllowedStrangerChat(store.getState())).toBe(false);
  expect(container.textContent).toMatch(/Turn off$/i);
  press(container);
  expect(isAllowedStrangerChat(store.getState())).toBe(true);
  expect(container.textContent).toMatch(/Turn on$/i);
});

// Each row sets a single flag, which shows that any one of them is enough to suppress the warning.
it.each([
  ['a friend', { isFriend: true }],
  ['a person whom the user follows', { following: true }],
  ['a person whom the user has chatted with before', { isChatContact: true }],
])('shows no warning for %s', (_, person) => {
  expect(openChatWith({ id: 'tuan', ...person }).textContent).toBe('');
});

it('shows nothing before the stranger has written, or if strangers are blocked already', () => {
  expect(openChatWith({ id: 'tuan' }, 'lan').textContent).toBe('');
  // The setting changes before the second warning is mounted, because the component decides at
  // mount whether it is needed. One that is already visible would stay, as in the first test.
  act(() => void store.dispatch(changeStrangerChatEnable(false)));
  expect(openChatWith({ id: 'duc' }).textContent).toBe('');
});

it('shows the warning even if the stranger has written only a reply', () => {
  // The only message directly in the conversation is the user's own. The stranger's text sits in
  // the thread below 'hello', so the warning appears only if the search goes down into replies.
  const container = openChatWith({ id: 'tuan' }, 'lan');
  const answer = { id: 'answer', conversationId: 'chat', repliedThreadId: 'hello', ownerId: 'tuan', text: 'Ừ', createdTimeMs: 2 };
  act(() => void store.dispatch(appendMessage(answer)));
  expect(container.textContent).toMatch(/^This message was sent from strangers/);
});

// The first drawing happens before the room is known, so the sentence ends without a title. The
// title then contains {0} to prove that inserted text is not itself treated as a placeholder.
it('names the room that the stranger comes from', () => {
  const source = { type: 'room', id: 'phong' } as const;
  expect(openChatWith({ id: 'tuan', source }).textContent).toMatch(/ in room chat\. /);
  act(() => void store.dispatch(updateConversations([{ id: 'phong', roomType: 'room', title: 'Mèo {0}' }])));
  expect(openChatWith({ id: 'tuan', source }).textContent).toMatch(/ in room chat Mèo \{0\}\. /);
});
