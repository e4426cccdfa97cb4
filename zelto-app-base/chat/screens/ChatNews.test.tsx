/*
 * Checks which changes in the message store make ChatNews add a spoken line. It draws the
 * component on the real store, applies one change at a time and collects the paragraphs that each
 * change adds.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { appendMessage, updateMessages } from 'zelto-app-base/chat/actions';
import 'zelto-app-base/chat/slices';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ChatNews } from './ChatNews';

/**
 * Dated one second ahead, so that a message counts as newer than the moment the component was
 * drawn, unless a test overrides the time.
 */
const write = (id: string, fields: Partial<ChatMessageWire> = {}) => {
  const message = { id, conversationId: 'c', ownerId: 'minh', ownerName: 'Minh', text: id, createdTimeMs: Date.now() + 1000 };
  act(() => void store.dispatch(appendMessage({ type: 'user', status: 'delivered', ...message, ...fields })));
};

it('announces each new message of the open chat once, and each failed one', () => {
  setLanguage('en');
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  // New enough by its date, but stored before drawing, so it must not be read out.
  write('read before');
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <ChatNews threadId="c" />
    </Provider>,
  );
  const said: string[] = [];
  const hear = (change: () => void) => {
    // Compares elements and not texts, so that the same sentence counts again when it comes in a
    // new paragraph.
    const before = [...container.querySelectorAll('p')];
    change();
    said.push(...[...container.querySelectorAll('p')].filter((line) => !before.includes(line)).map((line) => line.textContent));
  };
  const setStatus = (status: 'sending' | 'fail') => act(() => void store.dispatch(updateMessages([{ id: 'mine', status }])));

  hear(() => write('older page', { createdTimeMs: Date.now() - 60_000 }));
  hear(() => write('elsewhere', { conversationId: 'd' }));
  hear(() => write('Phở!'));
  hear(() => write('Phở!', { status: 'seen' }));
  hear(() => write('Phở?', { repliedThreadId: 'Phở!' }));
  hear(() => write('mine', { ownerId: 'lan', status: 'sending' }));
  // The retry in between takes the message out of the failed ones, which is why the second failure
  // is announced as well.
  for (const status of ['fail', 'sending', 'fail'] as const) hear(() => setStatus(status));
  expect(said).toEqual(['Minh: Phở!', 'Minh: Phở?', 'Not sent: mine', 'Not sent: mine']);
});
