/*
 * Checks both forms of a quotation side by side, on one message "m" in the app's real store. hold
 * writes the message, open draws the two components, and texts returns one string for each,
 * QuotedMessage first. The operations are replaced by functions that do nothing, so loading and
 * opening a chat are merely recorded.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, test, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { deleteMessages, updateMessages } from 'zelto-app-base/chat/actions';
import type { Attachment, ChatMessageWire } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { NestedQuotedMessage } from './NestedQuotedMessage';
import { QuotedMessage } from './QuotedMessage';

/**
 * These load nothing, so a missing message stays missing until a test calls hold.
 */
const operations = {
  getChatMessageInfo: vi.fn(() => () => undefined),
  getUserProfiles: () => async () => undefined,
  openChat: vi.fn(() => () => undefined),
};

beforeEach(() => {
  // Forgets the recorded calls but keeps the functions given to vi.fn.
  vi.clearAllMocks();
  setLanguage('en');
  setReduxContext(operations as never, store);
  // The store outlives each test. Without this the message of an earlier case would still be there
  // when the last test expects none.
  store.dispatch(deleteMessages(['m']));
  store.dispatch(updateContacts([{ id: 'minh', name: 'Minh' }]));
});

/**
 * The given fields come last and can replace the defaults. act lets the components draw again
 * before the next line reads them.
 */
const hold = (fields: Partial<ChatMessageWire>) =>
  act(() => void store.dispatch(updateMessages([{ id: 'm', conversationId: 'c', ownerId: 'minh', ...fields }])));

function open() {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <QuotedMessage id="m" prefixText="Reply" />
      <NestedQuotedMessage id="m" messageWidth={300} />
    </Provider>,
  );
  // Reads the container at each call, so the same texts function also works after an update.
  return { container, texts: () => Array.from(container.children, ({ textContent }) => textContent) };
}

const of = (type: Attachment['type']): Attachment => ({ type, url: 'https://example.com/a' });

// The third column leaves out the prefix and the author, which the test adds: "Hi" becomes
// "ReplyMinhHi". A picture gives an empty last column because the nested form draws it without
// words.
it.each<[what: string, message: Partial<ChatMessageWire>, quoted: string, faded: string]>([
  ['a text', { text: 'Hi' }, 'Hi', 'Hi'],
  ['a picture with a text', { text: 'Hi', attachments: [of('image')] }, 'Sent photo', ''],
  ['a sticker', { attachments: [of('sticker')] }, 'Sent sticker', 'Sticker'],
  ['a link', { attachments: [of('web')] }, 'Sent a web link', 'Link'],
  ['a voice note', { attachments: [of('audio')] }, '', 'Voice record'],
  ['a post', { attachments: [{ type: 'feed', feedId: 'p' }] }, '', ''],
  ['a deleted message', { text: 'Oops', status: 'deleted' }, 'Message was deleted', 'Message was deleted'],
])('quotes %s in a few words', (_, message, quoted, faded) => {
  hold(message);
  expect(open().texts()).toEqual([`ReplyMinh${quoted}`, faded]);
});

test('a missing message is loaded once, and opens at its place among the replies', () => {
  const { container, texts } = open();
  // Both components show a spinner, which has no text.
  expect(texts()).toEqual(['', '']);
  // one call from each of the two components
  expect(operations.getChatMessageInfo.mock.calls).toEqual([['m'], ['m']]);
  hold({ text: 'Hi', repliedThreadId: 'root' });
  expect(texts()).toEqual(['ReplyMinhHi', 'Hi']);
  // The first touchable element belongs to QuotedMessage, which is drawn first.
  act(() => container.querySelector<HTMLElement>('[data-touchable]')!.click());
  expect(operations.openChat).toHaveBeenCalledExactlyOnceWith({
    conversationId: 'c',
    repliedThreadId: 'root',
    targetMessageId: 'm',
  });
});
