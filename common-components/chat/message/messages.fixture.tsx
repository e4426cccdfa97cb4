// One message of each kind, like in a chat. `&in=room` shows them in a room that Lan manages, `&size=1.5` enlarges the
// text.
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { setAppSelectors, setReduxContext } from 'common-components/registries';
import { APP_BACKGROUND, OUT_MESSAGE_BUBBLE_COLOR } from 'common-components/theme/colors';
import { ScrollView } from 'platform/lists';
import { updateConversations, updateMessages, updateTopics } from 'zelto-app-base/chat/actions';
import { configs } from 'zelto-app-base/model/configs';
import { TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import * as words from 'zelto-app-base/model/messages';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import { getUserProfiles } from 'zelto-app-base/people/operations';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ChatMessageRow } from './ChatMessageRow';
import { QuotedMessage } from './QuotedMessage';

/**
 * The parameters are read once, so changing them needs a reload.
 */
const query = new URLSearchParams(location.search);
const CONVERSATION = 'chat';
const GIF = `${location.origin}/common-components/res/tv_static_effect.gif`;
/**
 * Cover images need a full address, whereas `mediaCode` takes the bare code.
 */
const address = (code: string) => configs.mediaCdnUrl + code;
const image = (mediaCode: string, ratio: number) => ({ type: 'image' as const, provider: 'zelto' as const, mediaCode, ratio });

/**
 * Base of the replies in the thread of `hello`. Where `own` is spread after it, as in `answer`,
 * the author becomes Lan.
 */
const root = { repliedThreadId: 'hello', ownerId: 'minh' };
const own = { ownerId: 'lan' };
/**
 * The default owner comes first, so an event can name another one in its data. This is the `owner`
 * that the sentence names, separate from the message's `ownerId`.
 */
const event = (code: string, data: object): Partial<ChatMessageWire> => ({
  type: words.MESSAGE_TYPE_SYSTEM,
  code,
  data: { owner: 'minh', ...data },
});
/**
 * Shared by the topic events and the stored topic, so title and colour agree everywhere.
 */
const topic = { topicId: 'food', title: 'Quán ngon khu phố', color: '#EF5350' };

/**
 * The keys become message ids and test ids, so renaming one breaks the browser tests that look for
 * it. Entries hold only what differs from the defaults given when they are stored. Some belong
 * together: the deleted messages cover no `revokedBy`, the author and another person. The group
 * title with `{0}` shows that placeholders in user text stay as typed, and `topicRenamed` changes
 * title and colour at once.
 */
const messages: Record<string, Partial<ChatMessageWire>> = {
  hello: { text: 'Chào cả nhà! Tối nay đi ăn ở đâu?', reactions: { LIKE: 3, LOVE: 1 }, lastReactUserId: 'hoa' },
  long: {
    ...own,
    text: `Quán bún bò đầu ngõ nhé ${encodePeopleTag({ id: 'minh', name: 'Minh' })}, hôm trước ăn #bunbo ngon lắm. Đường đi ở https://example.com/ban-do, gọi 0901234567 để giữ chỗ trước sáu giờ.`,
    reactions: { HAHA: 2 },
    interact: { lastReaction: 'HAHA' },
    memberSeenCount: 3,
  },
  short: { ...own, text: 'Ok', status: 'sent' },
  topic: { text: 'Thêm quán này vào danh sách đi', topicId: 'food' },
  face: { text: '😍' },
  sending: { ...own, text: 'Đang gởi', status: 'sending' },
  failed: { ...own, text: 'Không có mạng rồi', status: 'fail' },
  photo: { attachments: [image('vinh-ha-long', 1.5)], text: 'Vịnh Hạ Long hôm qua' },
  album: { ...own, attachments: [image('pho', 1), image('meo', 1), image('vinh-ha-long', 1.5)] },
  uploading: { ...own, attachments: [image('meo', 1)], status: 'sending', uploadProgress: 40 },
  video: {
    attachments: [{ type: 'video', provider: 'zelto', mediaCode: 'thuyen', coverUrl: address('thuyen-bia'), ratio: 16 / 9 }],
  },
  voice: { attachments: [{ type: 'audio', provider: 'zelto', mediaCode: 'loi-nhan', timeMs: 4000 }] },
  sticker: { ...own, attachments: [{ type: 'sticker', url: GIF, ratio: 1 }] },
  gif: { attachments: [{ type: 'dynamic_image', url: GIF, coverUrl: address('meo'), ratio: 1.5 }] },
  link: { attachments: [{ type: 'web', url: 'https://example.com/tin' }], text: 'Đọc bài này đi' },
  post: { ...own, attachments: [{ type: 'feed', feedId: 'mua-an-gi' }] },
  reply: { ...root, text: 'Mình cũng đi!', targetMessageId: 'hello' },
  answer: { ...root, ...own, text: 'Vậy bảy giờ nhé', targetMessageId: 'reply' },
  photoAnswer: { ...root, text: 'Đẹp quá', targetMessageId: 'photo' },
  voiceAnswer: { ...root, text: 'Nghe rồi', targetMessageId: 'voice' },
  takenBack: { text: 'Nhầm', status: 'deleted' },
  takenBackByOwner: { text: 'Nhầm', status: 'deleted', revokedBy: 'minh' },
  removed: { text: 'Mua hàng giá rẻ', status: 'deleted', revokedBy: 'hoa' },
  added: event(words.MESSAGE_SYSTEM_ADD_MEMBER, { addedMember: 'hoa' }),
  removedMember: event(words.MESSAGE_SYSTEM_REMOVE_MEMBER, { removedMember: 'bao' }),
  quit: event(words.MESSAGE_SYSTEM_MEMBER_QUIT, {}),
  promoted: event(words.MESSAGE_SYSTEM_PROMOTE_ADMIN, { otherMember: 'lan' }),
  demoted: event(words.MESSAGE_SYSTEM_DEMOTE_ADMIN, { otherMember: 'hoa' }),
  background: event(words.MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND, {}),
  renamed: event(words.MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE, { title: '{0} và những người bạn' }),
  topicCreated: event(words.MESSAGE_SYSTEM_CREATED_TOPIC, topic),
  topicRenamed: event(words.MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE, { ...topic, oldTitle: 'Ăn gì', oldColor: '#FABBB8' }),
  topicDeleted: event(words.MESSAGE_SYSTEM_DELETED_TOPIC, topic),
};

// The browser tests look for Vietnamese labels, so they depend on this default.
setLanguage(query.get('language') ?? 'vi');
// Operations and selectors are registered before the first drawing, because `selectMessageContext`
// already asks for the font size multiplier then.
setReduxContext(offeredOperations, store);
// Without the parameter the size is 1. An empty `size=` is not replaced by the default and becomes
// 0.
setAppSelectors({ selectFontSizeMultiplier: () => Number(query.get('size') ?? 1) });
// Makes Lan the user, so the entries with `own` are the user's own messages.
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
// Not awaited: drawing starts before the profiles have arrived, and the names follow when the
// store changes.
void store.dispatch(getUserProfiles({ ids: ['lan', 'minh', 'hoa', 'bao'] }));
// Lan is a moderator in both types, but `selectRoles` ignores managers outside rooms, so the
// manager buttons need `in=room`.
store.dispatch(
  updateConversations([
    {
      id: CONVERSATION,
      conversationType: query.get('in') === 'room' ? 'room' : 'group',
      managers: { mod: ['lan'] },
    },
  ]),
);
// The message `topic` refers to this entry by `topicId`. The store needs the `id` in addition to
// the `topicId` that events use.
store.dispatch(updateTopics({ conversationId: CONVERSATION, topics: [{ id: 'food', ...topic }] }));
/**
 * Messages are one minute apart from here on: the third has index 2 and is 58 minutes old. With
 * more than 61 entries, the last ones would lie in the future.
 */
const start = Date.now() - TIME_HOUR;
// The entry is spread last, so its own `type` or `ownerId` replaces the default; events rely on
// this to become system messages.
store.dispatch(
  updateMessages(
    Object.entries(messages).map(([id, message], index) => ({
      id,
      conversationId: CONVERSATION,
      ownerId: 'minh',
      type: words.MESSAGE_TYPE_USER,
      createdTimeMs: start + index * TIME_MIN,
      ...message,
    })),
  ),
);

/** The callbacks to the list, in order. */
const told: unknown[][] = [];
declare global {
  // Has to be `var`, because `let` and `const` don't become properties of `globalThis`.
  var told: unknown[][];
}
// The same array, not a copy, so callbacks recorded later are visible to the tests.
globalThis.told = told;
/**
 * Makes a callback that records its name and arguments: `tell('reply')('hello', undefined)` adds
 * `['reply', 'hello', undefined]`. `void` drops the new length that `push` returns.
 */
const tell =
  (what: string) =>
  (...values: unknown[]) =>
    void told.push([what, ...values]);
/**
 * Created once outside the rendering, so the rows receive the same functions each time.
 */
const reply = tell('reply');
const react = tell('react');
const choose = tell('choose');
const merge = tell('merge');

// Comes last, so the first drawing already finds the session, conversation, topic and messages in
// the store. An entry without `ownerId` is Minh's and gets no background colour from here. The
// quotes at the end stand outside the rows and have no test id; the one of `long` also tries an
// avatar size.
createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <ScrollView style={{ flex: 1, backgroundColor: APP_BACKGROUND }}>
      <View style={{ padding: 8, gap: 10 }}>
        {Object.entries(messages).map(([id, { ownerId }]) => (
          <View key={id} testID={id}>
            <ChatMessageRow
              messageId={id}
              conversationId={CONVERSATION}
              backgroundColor={ownerId === 'lan' ? OUT_MESSAGE_BUBBLE_COLOR : undefined}
              onReplyButtonPress={reply}
              onSelectReaction={react}
              onRequestOpenReactionSelector={choose}
              onMergeThreadButtonPress={merge}
            />
          </View>
        ))}
        {['photo', 'sticker', 'long', 'takenBack'].map((id) => (
          <QuotedMessage key={id} id={id} prefixText="Trả lời" avatarSize={id === 'long' ? 16 : undefined} />
        ))}
      </View>
    </ScrollView>
  </Provider>,
);
