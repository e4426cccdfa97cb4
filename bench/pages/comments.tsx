// The comment list of a post with `&count=` comments, every fifth with two replies. `&plain` draws all of them in a
// plain scroll box.
import { createRoot } from 'react-dom/client';
import { View, type ViewStyle } from 'react-native';
import { Provider } from 'react-redux';
import { CommentItem } from 'common-components/comments/CommentItem';
import { CommentList } from 'common-components/comments/CommentList';
import { setReduxContext } from 'common-components/registries';
import { seenComments } from 'zelto-app-base/comments/operations';
import { addComments } from 'zelto-app-base/comments/state';
import { setActivePlayer, autoPlay } from 'zelto-app-base/media/operations';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { servePictures } from './pictures';
import { samples } from './samples';

const query = new URLSearchParams(location.search);
const now = Date.now();

/**
 * Numbers 0, 4, 8 and so on are online, and 0, 3, 6 and so on are friends, so both kinds of each
 * are mixed among the owners.
 */
const people = Array.from({ length: 40 }, (_, number) => ({
  id: `person-${number}`,
  name: `Người dùng ${number}`,
  revision: 1,
  isFriend: number % 3 === 0,
  onlineStatus: { status: number % 4 ? 'offline' : 'online', lastOnline: now },
}));

/**
 * Comment 7 belongs to person-7, is 7 minutes old and sorts at -7, so age and sort value run in
 * step. Owners repeat after 40 comments. Without `count`, Number(null) is 0 and there are no
 * comments.
 */
const comments = samples(Number(query.get('count'))).map(({ key, number, text }): CommentInfo => {
  return {
    id: key,
    feed: 'post',
    owner: people[number % people.length],
    message: text,
    device: { os: 'Android' },
    createdTimeMs: now - number * 60_000,
    sortValue: -number,
    reactions: { LIKE: number % 4, HAHA: number % 7 },
    numberOfReplys: number % 5 ? 0 : 2,
  };
});

// Has to come before the first drawing, since it replaces `fetch`, and requests sent earlier would
// go to the network.
await servePictures();

setReduxContext({ seenComments, autoPlay, setActivePlayer }, store);
// The store is filled completely before anything is drawn, so the first drawing already has all
// comments and replies.
store.dispatch(openSession({ token: 'sesame', userId: 'lan' }, false));
store.dispatch(updateContacts(people));
store.dispatch(addComments('post', comments, null));
// Taking `id` and `numberOfReplys` out keeps them from being copied into the replies. Comment
// row-5 gets row-5-a and row-5-b, whose `father` is row-5 and which are stored under row-5 instead
// of `post`.
for (const { id, numberOfReplys, ...comment } of comments) {
  if (!numberOfReplys) continue;
  const replies = ['a', 'b'].map((name) => ({ ...comment, id: `${id}-${name}`, father: id }));
  store.dispatch(addComments(id, replies, null));
}

// The plain box builds the ids of the replies again, so the suffixes must stay the same as in the
// loop above. An id that differs from that of its comment is a reply and drawn as nested.
createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    {query.has('plain') ? (
      <View style={{ flex: 1, overflowY: 'auto' } as ViewStyle}>
        {comments.flatMap(({ id, numberOfReplys }) =>
          (numberOfReplys ? [id, `${id}-a`, `${id}-b`] : [id]).map((each) => (
            <View key={each} testID={each}>
              <CommentItem id={each} feedId="post" nested={each !== id} style={{ margin: 8 }} />
            </View>
          )),
        )}
      </View>
    ) : (
      <CommentList threadId="post" ListHeaderComponent={<View testID="row-post" style={{ height: 400 }} />} />
    )}
  </Provider>,
);
