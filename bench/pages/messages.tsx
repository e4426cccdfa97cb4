// A conversation with `&count=` messages, some with replies. `&plain` draws only the newest ones, as many as fit on the
// screen.
import { createRoot } from 'react-dom/client';
import { View, type ViewStyle } from 'react-native';
import { Provider } from 'react-redux';
import { MessageList } from 'common-components/chat/list/MessageList';
import { MessageListItem } from 'common-components/chat/list/MessageListItem';
import { setAppSelectors, setReduxContext } from 'common-components/registries';
import { addMessages, updateConversations } from 'zelto-app-base/chat/actions';
import { setActivePlayer } from 'zelto-app-base/media/operations';
import { selectActivePlayerId } from 'zelto-app-base/media/selectors';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { samples } from './samples';

const query = new URLSearchParams(location.search);
const CONVERSATION = 'group';
const ON_SCREEN = 12;
const now = Date.now();

const people = Array.from({ length: 40 }, (_, number) => ({ id: `person-${number}`, name: `Người dùng ${number}`, revision: 1 }));

/** Newest first. */
const messages = samples(Number(query.get('count'))).map(({ key, number, text }): ChatMessageWire => {
  // What a message shares with its replies: conversation, owner, text, time and reactions. `as
  // const` keeps the status a literal, as its type demands.
  const message = {
    conversationId: CONVERSATION,
    ownerId: people[number % people.length]!.id,
    text,
    status: 'delivered',
    createdTimeMs: now - number * 60_000,
    reactions: { LIKE: number % 4, HAHA: number % 7 },
  } as const;
  const replies = ['a', 'b'].map((name) => ({ ...message, id: `${key}-${name}`, repliedThreadId: key }));
  // Messages 3, 13, 23 and so on have a thread. It contains two replies but counts five, so it is
  // a thread of which only a part is loaded.
  return { ...message, id: key, thread: number % 10 === 3 ? { messages: replies, messageCount: 5 } : undefined };
});

/** Replaces the service. It returns no pictures, so initials are shown. */
globalThis.fetch = async () => Response.json({});

setReduxContext({ setActivePlayer }, store);
setAppSelectors({ selectActivePlayerId });
// Session, people, conversation and messages are all in the store before the first drawing, so
// opening the chat does not include loading them.
store.dispatch(openSession({ token: 'sesame', userId: 'person-1' }, false));
store.dispatch(updateContacts(people));
store.dispatch(updateConversations([{ id: CONVERSATION, roomType: 'group', members: people.map(({ id }) => ({ id })) }]));
store.dispatch(addMessages({ threadId: CONVERSATION, messages, prevToken: null, refresh: true }));

/**
 * The first twelve are the newest. Turning them round puts the newest at the bottom, as the last
 * element, which `timeOpening` relies on.
 */
const newest = messages.slice(0, ON_SCREEN).toReversed();

const Chat = () =>
  query.has('plain') ? (
    <View style={{ flex: 1, overflowY: 'auto' } as ViewStyle}>
      {newest.map(({ id, thread }) => (
        <MessageListItem key={id} messageId={id!} isThread={Boolean(thread)} />
      ))}
    </View>
  ) : (
    <MessageList conversationId={CONVERSATION} />
  );

const root = createRoot(document.getElementById('root')!);
/**
 * Closing removes the chat but keeps the root and the store, so opening again creates the
 * components anew from state that is already there.
 */
const draw = (isOpen: boolean) => root.render(<Provider store={store}>{isOpen ? <Chat /> : null}</Provider>);
/**
 * A frame callback runs before its frame is painted. The timeout set inside it runs later, usually
 * once that frame is on the screen.
 */
const nextPaint = () => new Promise<void>((resolve) => void requestAnimationFrame(() => setTimeout(resolve)));

async function timeOpening(): Promise<number> {
  // The old chat has to be gone first, otherwise its text would end the loop below at once.
  draw(false);
  await nextPaint();
  const start = performance.now();
  draw(true);
  // Looks once per frame, so the result is exact to about a frame. There is no limit: if the text
  // never appears, this never ends. It also needs at least one message to look for.
  do await nextPaint();
  while (!document.body.textContent!.includes(newest.at(-1)!.text!));
  return performance.now() - start;
}

declare global {
  /** Opens the chat again and returns the time until the newest message appeared, in ms. */
  var timeOpening: () => Promise<number>;
}
globalThis.timeOpening = timeOpening;

// The chat is open from the start, so the first call of `timeOpening` closes one that has been
// drawn before.
draw(true);
