// Each item twice: simplified for fast scrolling, and below it in full.
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { setReduxContext } from 'common-components/registries';
import { ScrollView } from 'platform/lists';
import { addMessages, updateConversations } from 'zelto-app-base/chat/actions';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { ListedMessage } from './ListedMessage';
import { PassingItem, selectPassingItem } from './PassingItem';

/**
 * Mixes a people tag, an emoji, a hashtag and a phone number, so that both forms have to wrap more
 * than plain words alike.
 */
const LONG_TEXT = `Cuối tuần này ${encodePeopleTag({ id: 'minh' })} rủ cả lớp ra hồ uống cà phê 😀 xem #hanoi, ai đi thì gọi 0901234567 nhé`;
const LONG_NAME = 'Công Tằng Tôn Nữ Hoàng Thị Mai Phương';

/**
 * A message sent an hour ago by minh to the group. Values in `fields` win, because they are spread
 * last.
 */
const message = (id: string, fields?: Partial<ChatMessageWire>): ChatMessageWire => ({
  id,
  conversationId: 'group',
  ownerId: 'minh',
  text: 'Ừ',
  status: 'sent',
  createdTimeMs: Date.now() - 3_600_000,
  ...fields,
});
const reply = (id: string, repliedThreadId: string, fields?: Partial<ChatMessageWire>) =>
  message(id, { repliedThreadId, ...fields });

/**
 * The replies are listed newest first. The thread counts 5 messages but carries only 2, so 3 more
 * are known by number alone.
 */
const messages = [
  message('short'),
  message('own', { ownerId: 'lan', text: LONG_TEXT, reactions: { LIKE: 3 }, interact: { lastReaction: 'LIKE' } }),
  message('long name', { ownerId: 'phuong', text: LONG_TEXT }),
  message('face', { text: '😀' }),
  message('in a room', { conversationId: 'room', ownerId: 'phuong' }),
  message('answered', {
    text: LONG_TEXT,
    thread: {
      messages: [
        reply('newer', 'answered', { ownerId: 'lan', text: LONG_TEXT }),
        reply('older', 'answered', { ownerId: 'phuong' }),
      ],
      messageCount: 5,
    },
  }),
];

setReduxContext({}, store);
// The session belongs to lan, which makes `own` and `newer` the user's own messages and the rest
// those of others.
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
store.dispatch(
  updateContacts([
    { id: 'minh', name: 'Trần Minh' },
    { id: 'lan', name: 'Lan' },
    { id: 'phuong', name: LONG_NAME, sex: 'female', interests: ['male', 'female'] },
  ]),
);
store.dispatch(
  updateConversations([
    { id: 'group', conversationType: 'group' },
    { id: 'room', conversationType: 'room' },
  ]),
);
// All go into the thread `group`, even the one whose conversation is `room`, since the items below
// name their message by id. The null token says that there is no older page.
store.dispatch(addMessages({ threadId: 'group', messages, prevToken: null, refresh: true }));

/**
 * Six messages become eight items: `answered` is listed on its own, with its replies, and through
 * its reply `older`.
 */
const items = messages.flatMap(({ id = '', conversationId = '', thread }): Parameters<typeof selectPassingItem>[1][] => {
  const item = {
    messageId: id,
    conversationId: conversationId!,
    olderId: 'short',
    width: innerWidth - 16,
    onReplyButtonPress() {},
  };
  return thread ? [item, { ...item, isThread: true }, { ...item, messageId: 'older' }] : [item];
});

// The test reads the two inner views by position, so the simplified one has to come first. The key
// includes `isThread` because `answered` occurs with and without it.
createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <ScrollView>
      {items.map((item) => (
        <View key={`${item.messageId} ${item.isThread}`} testID={`${item.messageId} ${item.isThread ? 'with replies' : ''}`}>
          <View>
            <PassingItem {...selectPassingItem(store.getState(), item)!} />
          </View>
          <View>
            <ListedMessage {...item} isLast={false} />
          </View>
        </View>
      ))}
    </ScrollView>
  </Provider>,
);
