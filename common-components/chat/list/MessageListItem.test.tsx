/*
 * Checks which parts of a MessageListItem are visible, and in which order, by drawing it with a
 * real store. Before each test, a new store gets a signed-in user, a conversation and one message
 * of somebody else. The tests then change the store through small helpers that dispatch actions,
 * and compare the short string returned by read. Everything relies on the shared store variable,
 * so the helpers work only after the setup has run.
 */
import { Provider } from 'react-redux';
import { beforeEach, expect, it } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import {
  addMessages,
  appendMessage,
  changeRepliesVisibleCount,
  updateConversations,
  updateMessages,
} from 'zelto-app-base/chat/actions';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import { changeValues } from 'zelto-app-base/forms/state';
import type { ConversationType } from 'zelto-app-base/model/domain';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { openSession } from 'zelto-app-base/session/state';
import { createStore } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { MessageListItem, type MessageListItemProps } from './MessageListItem';

/**
 * Replaced before each test. The helpers look it up when they are called, so they use the current
 * one.
 */
let store: ReturnType<typeof createStore>;
/**
 * Grows by 1 with each written message and isn't reset between tests, so a message written later
 * has a later creation time.
 */
let time = Date.now();

/**
 * The text is the id in parentheses, which is how read recognises messages. The fields come last
 * and can replace any default.
 */
const write = (id: string, fields: Partial<ChatMessageWire> = {}): ChatMessageWire => ({
  id,
  conversationId: 'c',
  ownerId: 'minh',
  text: `(${id})`,
  type: 'user',
  status: 'delivered',
  createdTimeMs: (time += 1),
  ...fields,
});

/** A conversation with one message and replies to it, oldest first. */
beforeEach(() => {
  // The pattern in read matches English wording, so the language has to be set before anything is
  // drawn.
  setLanguage('en');
  store = createStore();
  setReduxContext({}, store);
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  // The conversation is created before the first message is added to it.
  inConversation('group');
  store.dispatch(appendMessage(write('root')));
});
/**
 * Can be called again to change the type of the same conversation, as the test about deleted
 * messages does.
 */
const inConversation = (conversationType: ConversationType) =>
  store.dispatch(updateConversations([{ id: 'c', conversationType }]));

/**
 * Appends in the given order, so the last id is the newest reply.
 */
function reply(...ids: string[]) {
  for (const id of ids) store.dispatch(appendMessage(write(id, { repliedThreadId: 'root' })));
}
/**
 * Writes to the form of conversation c, which read passes as listId. That is how a drawn item
 * learns which message is being answered.
 */
const answer = (targetMessageId: string, isReplying = true) =>
  store.dispatch(changeValues(getChatFormId('c'), { targetMessageId, isReplying }));

/** The visible content from top to bottom, with ids instead of messages. */
function read(props: Partial<MessageListItemProps> = {}): string {
  // The props of the caller are spread last, so they can also remove a default, such as the
  // callback of the reply button.
  const { container, draw, clear } = newDrawing();
  draw(
    <Provider store={store}>
      <MessageListItem messageId="root" listId="c" fakeReplyInputHidden={false} onReplyButtonPress={() => undefined} {...props} />
    </Provider>,
  );
  // Finds message texts, the mark of a deleted message, links to replies and both states of the
  // reply field. Between the parentheses only word characters match, so an id with a hyphen needs
  // a different text to be found.
  const found = container.textContent!.match(/\(\w+\)|deleted|Read (more )?\d+ replies|Write your reply|is replying\.\.\./g);
  clear();
  // Without any match the result is an empty string, which is what a completely hidden item gives.
  return (found ?? []).join(' ').replaceAll(/[()]/g, '');
}

it('draws a single message, with a link to its replies if they are listed elsewhere', () => {
  expect(read()).toBe('root Write your reply');
  expect(read({ fakeReplyInputHidden: true })).toBe('root');
  // A thread without replies looks like a single message.
  expect(read({ isThread: true })).toBe('root Write your reply');
  reply('a', 'b');
  expect(read()).toBe('root Read 2 replies');
  expect(read({ readMoreHidden: true })).toBe('root');
});

it('draws the chosen number of newest replies below their message', () => {
  reply('a', 'b', 'd');
  const show = (count: number) => store.dispatch(changeRepliesVisibleCount({ threadId: 'root', count }));
  show(2);
  // 3 replies minus 2 shown leaves 1 for the link.
  expect(read({ isThread: true })).toBe('root Read more 1 replies b d Write your reply');
  // The prop takes precedence over the number in the store: 3 minus 1 leaves 2.
  expect(read({ isThread: true, maxVisibleCount: 1 })).toBe('root Read more 2 replies d Write your reply');
  // Without the callback, a thread has no reply field at its end.
  expect(read({ isThread: true, onReplyButtonPress: undefined })).toBe('root Read more 1 replies b d');
  // A number of 0 or less stands for all replies, so the link disappears too.
  show(-1);
  expect(read({ isThread: true })).toBe('root a b d Write your reply');
});

it('always shows unsent replies, and counts the hidden ones of the service without them', () => {
  // Needs its own text because of the hyphen in its id. It is written before e and d and is
  // therefore the oldest reply.
  const failed = write('message-1', { text: '(failed)', ownerId: 'lan', status: 'fail', repliedThreadId: 'root' });
  store.dispatch(appendMessage(failed));
  const messages = ['e', 'd'].map((id) => write(id, { repliedThreadId: 'root' }));
  store.dispatch(addMessages({ threadId: 'c', messages: [write('root', { thread: { messages, messageCount: 5 } })] }));
  // The limit of 1 covers d, and the unsent reply is kept in addition. The 5 replies of the
  // service plus the unsent one make 6, and 6 minus the 2 shown leaves 4.
  expect(read({ isThread: true, maxVisibleCount: 1 })).toBe('root Read more 4 replies failed d Write your reply');
});

it('shows the reply being written at its place', () => {
  reply('a', 'b');
  const thread = () => read({ isThread: true, maxVisibleCount: 2 });
  answer('root');
  // A reply to the first message or to the newest reply uses the field at the end, so no second
  // field appears.
  expect(thread()).toBe('root a b is replying...');
  answer('b');
  expect(thread()).toBe('root a b is replying...');
  answer('a');
  // Answering an older reply opens a field directly below it, while the one at the end stays in
  // its resting state.
  expect(thread()).toBe('root a is replying... b Write your reply');
  answer('a', false);
  // The target alone isn't enough: without isReplying, the field below a disappears.
  expect(thread()).toBe('root a b Write your reply');
});

it('offers no reply to a deleted message, and hides it in rooms if its author deleted it', () => {
  reply('a');
  const revoke = (revokedBy: string) => store.dispatch(updateMessages([{ id: 'root', status: 'deleted', revokedBy }]));
  revoke('minh');
  // A deleted message loses its replies as well as its reply field, even as a thread.
  expect(read({ isThread: true })).toBe('deleted');
  inConversation('userroom');
  expect(read({ isThread: true })).toBe('');
  // Somebody other than the author deleted it, so the mark stays visible even in a room.
  revoke('quan');
  expect(read({ isThread: true })).toBe('deleted');
});
