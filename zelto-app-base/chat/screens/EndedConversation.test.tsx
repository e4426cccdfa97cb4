/*
 * Runs useConversationEnd inside a tiny component and reads its answer as text while actions
 * change the real store. The tests check transitions, since the same store content can mean "still
 * loading" or "gone" depending on what the mounted component saw before. The store isn't reset in
 * between, so 'room' is left over from one test to the next.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { deleteConversations, deleteTopics, updateConversations, updateTopics } from 'zelto-app-base/chat/actions';
import 'zelto-app-base/chat/slices';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { useConversationEnd } from './EndedConversation';

/**
 * Turns the hook's undefined into 'open', so each state has a visible text.
 */
const End = ({ topicId }: { topicId?: string }) => useConversationEnd('room', topicId) ?? 'open';

it('a room ends for a removed member, but not for a visitor who never joined', () => {
  const { container, draw } = newDrawing();
  const shown = (attending: boolean) => {
    // The void drops the result of dispatch, so act gets nothing to await and finishes
    // synchronously.
    act(() => void store.dispatch(updateConversations([{ id: 'room', conversationType: 'room', attending }])));
    return container.textContent;
  };
  draw(
    <Provider store={store}>
      <End />
    </Provider>,
  );
  // The array is evaluated from left to right, so the order matters. The first false comes before
  // any attendance and stays open, the second follows a true and ends the room, and the last true
  // opens it again.
  expect([shown(false), shown(true), shown(false), shown(true)]).toEqual(['open', 'open', sentences.noLongerInRoom, 'open']);
});

it('the screen of a topic ends when the topic is deleted, but not while it is loading', () => {
  const { container, draw } = newDrawing();
  const topic = { conversationId: 'room', topics: [{ id: 'lunch', title: 'Lunch' }] };
  const shownAfter = (action: Parameters<typeof store.dispatch>[0]) => {
    act(() => void store.dispatch(action));
    return container.textContent;
  };
  draw(
    <Provider store={store}>
      <End topicId="lunch" />
    </Provider>,
  );
  // The topic isn't in the store yet and this component has never seen it, so its absence doesn't
  // count as a deletion.
  expect(container.textContent).toBe('open');
  expect(shownAfter(updateTopics(topic))).toBe('open');
  expect(shownAfter(deleteTopics({ conversationId: 'room', topicIds: ['lunch'] }))).toBe(sentences.topicIsDeleted);
});

it('a chat ends when it is no longer listed, but not while it is loading', () => {
  // Removes the room left by the earlier tests before drawing, so that the new component starts
  // without having known it.
  store.dispatch(deleteConversations(['room']));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <End />
    </Provider>,
  );
  expect(container.textContent).toBe('open');
  act(() => void store.dispatch(updateConversations([{ id: 'room', conversationType: 'group' }])));
  expect(container.textContent).toBe('open');
  act(() => void store.dispatch(deleteConversations(['room'])));
  expect(container.textContent).toBe(sentences.conversationIsDeleted);
});
