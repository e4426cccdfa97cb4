// `&count=` conversations, newest first. `&plain` draws all of them in a plain scroll box.
import { createRoot } from 'react-dom/client';
import { View, type ViewStyle } from 'react-native';
import { Provider } from 'react-redux';
import { appendMessage, updateConversations } from 'zelto-app-base/chat/actions';
import { ConversationList } from 'zelto-app-base/chat/list/ConversationList';
import { ConversationRow } from 'zelto-app-base/chat/list/ConversationRow';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { servePictures } from './pictures';
import { samples } from './samples';

const query = new URLSearchParams(location.search);
const now = Date.now();
/**
 * Every fourth conversation is a group: 3, 7, 11 and so on. Its partner is thus never person-1 or
 * person-2, and no member appears twice. The unseen count runs through 0, 1 and 2.
 */
const conversations = samples(Number(query.get('count'))).map(({ key, number, text }) => {
  const partner = { id: `person-${number}`, name: `Người dùng ${number}`, revision: 1, onlineStatus: { status: 'online' } };
  // Conversation 0 is the newest and each further one is a minute older. The message and the
  // record share this time.
  const createdTimeMs = now - number * 60_000;
  const message = { id: `message-${number}`, conversationId: key, ownerId: partner.id, text, createdTimeMs };
  const isGroup = number % 4 === 3;
  const others = isGroup ? [partner, { id: 'person-1' }, { id: 'person-2' }] : [partner];
  return {
    partner,
    message,
    record: {
      id: key,
      roomType: isGroup ? ('group' as const) : ('solo' as const),
      title: isGroup ? `Nhóm ${number}` : undefined,
      members: [{ id: 'me' }, ...others.map(({ id }) => ({ id }))],
      updateTime: createdTimeMs,
      lastMessage: message,
      unseenCount: number % 3,
    },
  };
});

await servePictures();
// The user id is the `me` that is a member of each conversation above.
store.dispatch(openSession({ token: 'sesame', userId: 'me' }, false));
store.dispatch(updateContacts(conversations.map(({ partner }) => partner)));
store.dispatch(updateConversations(conversations.map(({ record }) => record)));

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    {query.has('plain') ? (
      <View style={{ flex: 1, overflowY: 'auto' } as ViewStyle}>
        {conversations.map(({ record: { id } }) => (
          <View key={id} testID={id}>
            <ConversationRow id={id} />
          </View>
        ))}
      </View>
    ) : (
      <ConversationList type="accepted" />
    )}
  </Provider>,
);

/**
 * Counts over all calls, so that each message goes to a conversation that has not had one yet.
 */
let received = 0;

/** Adds a message to the oldest conversation, which moves to the top. */
async function timeMessage(): Promise<number> {
  // A pause, so that work left over from the message before does not fall into this measurement.
  await new Promise((resolve) => setTimeout(resolve, 100));
  received += 1;
  // With 2000 conversations, the first call takes row-1999 and the second row-1998. There must be
  // at least as many conversations as calls, otherwise this is undefined and the call fails.
  const { message } = conversations.at(-received)!;
  const start = performance.now();
  // The copy keeps the text, which the check below looks for. The new id makes it another message,
  // and the current time makes it the newest.
  store.dispatch(appendMessage({ ...message, id: `new-${received}`, createdTimeMs: Date.now() }));
  // Covers what happens during the dispatch itself. Waiting for the frame comes afterwards and is
  // not counted.
  const time = performance.now() - start;
  await new Promise(requestAnimationFrame);
  // Guards against measuring a message that changed nothing: the first row of the list has to show
  // the text. The plain box keeps its order, so it is not checked.
  if (!query.has('plain') && !document.querySelector('[data-index="0"]')?.textContent?.includes(message.text)) {
    throw new Error('The conversation has not moved');
  }
  return time;
}

declare global {
  /** Receives some messages and returns how long each of them blocked the page, in ms. */
  var timeMessages: (count: number) => Promise<number[]>;
}
globalThis.timeMessages = async (count) => {
  const times: number[] = [];
  // One after the other, because each message changes the order that the next one finds.
  while (times.length < count) times.push(await timeMessage());
  return times;
};
