// Each comment twice: simplified for fast scrolling, and below it in full.
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { setReduxContext } from 'common-components/registries';
import { ScrollView } from 'platform/lists';
import { updateCommentInfos } from 'zelto-app-base/comments/state';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { CommentItem } from './CommentItem';
import { PassingComment, selectWords } from './PassingComment';

/**
 * Long enough to wrap on a narrow screen, and mixes accents, an emoji, a hashtag and a link, which
 * may affect line breaks and line heights.
 */
const LONG_TEXT =
  'Cuối tuần này cả nhà mình rủ nhau ra hồ uống cà phê rồi chụp vài tấm ảnh nhé 😀 xem #hanoi ở https://vnexpress.net';
const LONG_NAME = 'Công Tằng Tôn Nữ Hoàng Thị Mai Phương Thanh Trúc Quỳnh Như Ánh Nguyệt';

const owner = { id: 'minh', name: 'Trần Minh' };
/**
 * Base for the samples below, dated one hour back: 3,600,000 ms.
 */
const comment = { feed: 'p', owner, message: 'Ừ', device: { os: 'Android' }, createdTimeMs: Date.now() - 3_600_000 };
/**
 * The ids matter beyond being keys: `reply` and `target` select the nested and highlighted look
 * below. Each sample has text, an owner and a time and no attachments, as `selectWords` would
 * otherwise return undefined.
 */
const comments: CommentInfo[] = [
  { ...comment, id: 'short' },
  { ...comment, id: 'long', message: LONG_TEXT, reactions: { LIKE: 3, HAHA: 1 }, interact: { lastReaction: 'LIKE' } },
  { ...comment, id: 'own', owner: { id: 'lan', name: LONG_NAME } },
  { ...comment, id: 'long name', owner: { id: 'phuong', name: LONG_NAME, isFriend: true } },
  { ...comment, id: 'reply', message: LONG_TEXT.repeat(2) },
  { ...comment, id: 'target', message: `${LONG_TEXT}\n\n${LONG_TEXT}`, device: undefined },
];

setReduxContext(offeredOperations, store);
// Makes `lan` the current user, so the sample `own` is laid out without room for the chat button.
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
// Must come before the render, which reads the store at once and asserts that `selectWords` finds
// each comment.
store.dispatch(updateCommentInfos(comments));

// The test reads the two children of each pair by position, so the simplified version has to stay
// first.
createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <ScrollView>
      {comments.map(({ id }) => {
        // Both versions get this same object, so a difference in height can't come from their
        // props.
        const look = { nested: id === 'reply', isHighlighted: id === 'target', style: { marginHorizontal: 8 } };
        return (
          <View key={id} testID={id}>
            <View>
              <PassingComment comment={selectWords(store.getState(), id)!} {...look} />
            </View>
            <View>
              <CommentItem id={id} feedId="p" {...look} />
            </View>
          </View>
        );
      })}
    </ScrollView>
  </Provider>,
);
