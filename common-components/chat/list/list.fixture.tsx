// Shows the conversation given by `&chat=`, above a bar that can grow like a keyboard.
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { setAppSelectors, setReduxContext } from 'common-components/registries';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { addMessages, appendMessage, replaceMessage } from 'zelto-app-base/chat/actions';
import { getConversationInfos } from 'zelto-app-base/chat/conversations/infos';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { CHANGE_APP_STATE } from 'zelto-app-base/shell/state';
import { store } from 'zelto-app-base/store/store';
import { MessageList, type MessageListProps } from './MessageList';
import type { MessageListHandle } from './useMessageScroll';

const conversationId = new URLSearchParams(location.search).get('chat')!;
/**
 * Read once, so that a message made twice for the same age has the same time, as when `replace`
 * changes only the status of `m4`.
 */
const start = Date.now();

interface Settings extends Partial<MessageListProps> {
  bar?: number;
}

/**
 * Ages divisible by 3 belong to lan, the user of the session, and the others to minh. The length
 * of the text varies with the age: 1 gives 7 % 5 = 2 extra sentences, 5 gives none. `Math.abs` is
 * needed for negative ages, as `repeat` throws on a negative count.
 */
const message = (minutes: number, fields?: Partial<ChatMessageWire>): ChatMessageWire => ({
  id: `m${minutes}`,
  conversationId,
  ownerId: minutes % 3 ? 'minh' : 'lan',
  text: `Tin nhắn ${minutes} phút trước. ${'Dài thêm một chút. '.repeat(Math.abs(minutes * 7) % 5)}`,
  createdTimeMs: start - minutes * 60_000,
  status: 'sent',
  ...fields,
});

const fixture = {
  /** The messages that were reported as seen. */
  seen: [] as unknown[],
  /** Distance from the newest message. */
  offset: 0,
  list: null as MessageListHandle | null,
  // Does nothing until `Chat` has mounted and put its own function here.
  draw(_settings: Settings) {},
  follow,
  /** Loads a page of messages whose ages in minutes go from `from` to `to`. */
  load(from: number, to: number, prevToken: string | null = null) {
    // `to` itself is left out: `load(1, 201)` makes the 200 messages `m1` to `m200`, newest first.
    const messages = Array.from({ length: to - from }, (_, place) => message(from + place));
    store.dispatch(addMessages({ messages, threadId: conversationId, prevToken }));
  },
  add: (minutes: number, fields?: Partial<ChatMessageWire>) => void store.dispatch(appendMessage(message(minutes, fields))),
  /** Hides or shows the page. */
  changeAppState: (nextState: 'active' | 'background') => void store.dispatch({ type: CHANGE_APP_STATE, nextState }),
  // The new id follows from `minutes`: `replace('message-1', -1)` yields `m-1`, while replacing
  // `m4` with age 4 keeps the id.
  replace: (id: string, minutes: number, fields?: Partial<ChatMessageWire>) =>
    void store.dispatch(replaceMessage(id, message(minutes, fields))),
};

/** Returns the largest distance that a message moves in any frame after a change. */
async function follow(id: string, change: () => void, time = 800): Promise<number> {
  // Looks the row up anew each time, by a piece of its text, because its element may have been
  // replaced. NaN means that no such row is drawn.
  const topOf = () =>
    Array.from(document.querySelectorAll('[data-index]'))
      .find((row) => row.textContent!.includes(id))
      ?.getBoundingClientRect().top ?? NaN;
  const before = topOf();
  change();
  let worst = 0;
  for (const end = performance.now() + time; performance.now() < end;) {
    await new Promise(requestAnimationFrame);
    // runs right after the frame, when sizes have been measured and positions corrected
    await scheduler.postTask(() => undefined, { priority: 'user-blocking' });
    const strayed = topOf() - before;
    // Keeps the sign of the largest distance: after 5, a distance of -12 takes its place but -3
    // does not. NaN also takes its place, since `<=` is false for it.
    if (!(Math.abs(strayed) <= Math.abs(worst))) worst = strayed;
  }
  return Math.round(worst);
}

declare global {
  var chat: typeof fixture;
}
globalThis.chat = fixture;

// `seenMessage` comes after the app's own operations so that it wins, and it only records the id
// for the tests to read.
setReduxContext(
  {
    ...offeredOperations,
    seenMessage: (id) => async () => void fixture.seen.push(id),
  },
  store,
);
setAppSelectors({ selectCurrentAppState: (state) => state.appState.currentAppState });
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
void store.dispatch(getConversationInfos({ ids: [conversationId] }));

function Chat() {
  const [{ bar = 56, ...settings }, setSettings] = useState<Settings>({});
  useEffect(() => {
    // Merges the changes, so that `draw({ bar: 350 })` leaves an earlier `active` as it was.
    fixture.draw = (changes) => setSettings((before) => ({ ...before, ...changes }));
  }, []);
  // `settings` is spread last and can therefore replace any prop above it, including `onScroll`,
  // after which `offset` is no longer updated.
  return (
    <View style={{ flex: 1, backgroundColor: APP_BACKGROUND }}>
      <MessageList
        ref={(list) => void (fixture.list = list)}
        conversationId={conversationId}
        refreshMessageOnMount
        onScroll={({ offset }) => void (fixture.offset = offset)}
        {...settings}
      />
      <View style={{ height: bar, backgroundColor: 'white' }} />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <Chat />
  </Provider>,
);
