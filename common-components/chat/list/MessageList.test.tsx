/*
 * Tests the message list from the outside, by the operations it asks for and the text it draws.
 * The operations are replaced by functions that only write to a log, so nothing is loaded unless a
 * test puts messages into the store itself. Each check of the log also empties it, which means
 * that the order of the checks matters and an empty result proves that nothing happened in
 * between.
 */
import { act, createRef } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { addMessages, changeUnseenCount } from 'zelto-app-base/chat/actions';
import type { ThreadPlace } from 'zelto-app-base/chat/messages/model/place';
import { createStore } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { MessageList, type MessageListProps } from './MessageList';
import type { MessageListHandle } from './useMessageScroll';

/**
 * Created anew for each test, so threads loaded by one test are unknown to the next.
 */
let store: ReturnType<typeof createStore>;
let calls: unknown[];

beforeEach(() => {
  setLanguage('en');
  store = createStore();
  calls = [];
  const operations: Record<string, unknown> = {
    // Like the real operations these return a function to be dispatched, and the log is written
    // only when that function runs. A topic is logged with its id, the conversation itself without
    // one.
    refreshMessages:
      ({ topicId }: ThreadPlace) =>
      async () =>
        void calls.push(topicId ? `load ${topicId}` : 'load'),
    trimMessages: (trimmed: object) => async () => void calls.push(trimmed),
  };
  setReduxContext(operations, store);
});

/** The calls made by the lists since the last check. */
const asked = () => calls.splice(0);

/**
 * The asynchronous act lets effects and the promises they start settle before the test goes on.
 * Lists opened earlier stay mounted, so several can show the same thread at once.
 */
async function open(props: Partial<MessageListProps> = {}) {
  const { container, draw, clear } = newDrawing();
  const list = createRef<MessageListHandle>();
  await act(async () =>
    draw(
      <Provider store={store}>
        <MessageList ref={list} conversationId="c" refreshMessageOnMount {...props} />
      </Provider>,
    ),
  );
  return { container, list: list.current!, close: clear };
}

it('loads a thread for its first list or if there are unseen messages, and trims it with the last list', async () => {
  const chat = await open();
  expect(asked()).toEqual(['load']);
  // The topic is a thread of its own, so this is its first list although the conversation is
  // already open.
  const topic = await open({ topicId: 't' });
  expect(asked()).toEqual(['load t']);
  // A second list of a thread that is already shown has nothing to load.
  const preview = await open();
  expect(asked()).toEqual([]);
  preview.close();
  // Unseen messages make the thread out of date, so the next list loads again even though the
  // first is still open.
  act(() => void store.dispatch(changeUnseenCount({ conversationId: 'c', unseenCount: 2 })));
  const again = await open();
  expect(asked()).toEqual(['load']);

  // Only the topic is trimmed here. The conversation still has its first list, so closing the
  // other one must not trim it.
  topic.close();
  again.close();
  expect(asked()).toEqual([{ threadId: 't', count: 3 }]);
  chat.close();
  expect(asked()).toEqual([{ threadId: 'c', count: 3 }]);
});

it('asks for new messages at most once a second', async () => {
  // Only Date is faked. Real timers keep running, so the asynchronous act calls can finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { list } = await open({ refreshMessageOnMount: false });
  const refresh = () => act(async () => list.refreshNewMessages());
  await refresh();
  await refresh();
  expect(asked()).toEqual(['load']);
  // 1001 ms later is just past the one second during which a repeated request is ignored.
  vi.setSystemTime(Date.now() + 1001);
  await refresh();
  expect(asked()).toEqual(['load']);
  vi.useRealTimers();
});

it('offers to try again when the first messages failed to load', async () => {
  // The load operation finishes without adding anything to the store, which the list takes as a
  // failure.
  const { container } = await open();
  expect(container.textContent).toContain('RETRY');
  // An empty first page is a success: the thread is now known to have no messages, so there is
  // nothing to retry.
  act(() => void store.dispatch(addMessages({ threadId: 'c', messages: [], prevToken: null, refresh: true })));
  expect(container.textContent).not.toContain('RETRY');
});

it('shows a reply field below the newest message only', async () => {
  const write = (...times: number[]) =>
    times.map((time) => ({ id: `m${time}`, conversationId: 'c', text: `(${time})`, createdTimeMs: time }));
  // The page is passed with the newest message first, while the list is expected to draw the
  // oldest first.
  store.dispatch(addMessages({ threadId: 'c', messages: write(2, 1), prevToken: null }));
  const { container } = await open();
  // rows outside the visible area are drawn when the chat has opened
  await act(() => new Promise((resolve) => setTimeout(resolve, 310)));
  // Picks just the numbered texts and the hint of the reply field, in the order in which they are
  // drawn.
  const read = () => container.textContent!.match(/\(\d\)|Write your reply/g);
  expect(read()).toEqual(['(1)', '(2)', 'Write your reply']);
  // The field has to move: message 2 loses it when message 3 arrives, so it still appears once and
  // at the end.
  act(() => void store.dispatch(addMessages({ messages: write(3) })));
  expect(read()).toEqual(['(1)', '(2)', '(3)', 'Write your reply']);
});
