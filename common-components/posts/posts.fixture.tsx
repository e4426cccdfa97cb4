// Posts as in the home feed, one below the other. `&card=` and an id show only the card of that post.
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider, useSelector } from 'react-redux';
import { setReduxContext } from 'common-components/registries';
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { ScrollView } from 'platform/lists';
import { loadComments } from 'zelto-app-base/comments/threads/operations';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { HOME_PAGE_ID } from 'zelto-app-base/feed/state';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';
import { FeedActivity } from './FeedActivity';
import { FeedCard } from './FeedCard';
import { FeedInfo, type FeedInfoProps } from './FeedInfo';

/**
 * Declared globally because the browser test calls it from inside the page, where it cannot import
 * anything.
 */
declare global {
  /** Redraws the posts with other properties. */
  var drawPosts: (props: Partial<FeedInfoProps>) => void;
}

// Comes before the first render, since the components look up their operations in this registry.
setReduxContext(offeredOperations, store);
// Dispatched before `loadPosts`, so that loading starts with a user and token in the store.
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
void store.dispatch(loadPosts());

function Posts() {
  // Undefined until the feed has arrived; the list is simply empty until then.
  const ids = useSelector((state: RootState) => state.pageState.pages.get(HOME_PAGE_ID)?.feeds);
  // Spread last into `FeedInfo`, so these values override the fixed ones there.
  const [props, setProps] = useState<Partial<FeedInfoProps>>({ active: true });
  // Each call replaces the whole object: `{ active: true }` after `{ active: false, focused: false
  // }` also drops `focused`. The `void` matters, because React would take the object returned by
  // `Object.assign` for a cleanup function.
  useEffect(() => void Object.assign(globalThis, { drawPosts: setProps }), []);
  return (
    <ScrollView style={{ flex: 1, backgroundColor: APP_BACKGROUND }}>
      {Array.from(ids ?? [], (id) => (
        <View key={id} testID={id} style={{ margin: 8, borderRadius: 8, backgroundColor: 'white' }}>
          <FeedActivity id={id} onPress={() => undefined} />
          <FeedInfo id={id} followButtonHidden={false} onShowOptions={() => undefined} {...props} />
        </View>
      ))}
    </ScrollView>
  );
}

const cardId = new URLSearchParams(location.search).get('card');
// Comments are loaded only for a single card, under the id of its post. The feed itself is loaded
// in both cases.
if (cardId) void store.dispatch(loadComments({ threadId: cardId, isRefresh: true }));

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    {cardId ? <FeedCard id={cardId} focused style={{ backgroundColor: APP_BACKGROUND }} /> : <Posts />}
  </Provider>,
);
