// The comments below a post: `&thread=` names it, `&target=` the comment that the user has come for.
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { FeedInfo } from 'common-components/posts/FeedInfo';
import { setReduxContext } from 'common-components/registries';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { loadComments } from 'zelto-app-base/comments/threads/operations';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { CommentList } from './CommentList';

const query = new URLSearchParams(location.search);
const threadId = query.get('thread') ?? 'mua-an-gi';

setLanguage('vi');
setReduxContext(offeredOperations, store);
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
void store.dispatch(getPostInfos([threadId]));
void store.dispatch(loadComments({ threadId, isRefresh: true }));

const post = (
  <View style={{ margin: 8, borderRadius: 8, backgroundColor: 'white' }}>
    <FeedInfo id={threadId} active />
  </View>
);

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <CommentList
      threadId={threadId}
      targetCommentId={query.get('target') ?? undefined}
      autoFocusHighlightComment={query.has('target')}
      ListHeaderComponent={post}
      style={{ backgroundColor: APP_BACKGROUND }}
    />
  </Provider>,
);
