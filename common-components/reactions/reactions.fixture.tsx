// The bar of a post without a reaction of the user, that of a post with one, and rows that share one selector.
import { useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { Provider } from 'react-redux';
import { setReduxContext } from 'common-components/registries';
import type { ReactionType } from 'zelto-app-base/model/domain';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { store } from 'zelto-app-base/store/store';
import { InteractionBar } from './InteractionBar';
import { ReactionSelector, type ReactionSelectorHandle } from './ReactionSelector';
import { ReactionSummary } from './ReactionSummary';
import { TextReactionButton } from './TextReactionButton';

/**
 * It has to be `var`, since `let` and `const` don't add a property to the type of `globalThis`.
 */
declare global {
  var sent: unknown[][];
}
globalThis.sent = [];
/**
 * Stores the arguments of one call as one entry, such as `['new', 'HAHA']`. The returned thunk
 * resolves without touching the store, so the posts keep the reactions given below.
 */
const record = (...values: unknown[]) => {
  globalThis.sent.push(values);
  return () => Promise.resolve();
};
// The store is passed along because leaving it out would set `reduxStore` to null.
setReduxContext({ reactFeed: record, openFeedDetail: record }, store);

const post = { owner: { id: 'lan' }, title: 'Mưa', visibility: 'PUBLIC', totalReplys: 12, heat: 66 };
// Only "liked" has an `interact` entry, so the bar of "new" starts without a reaction of the user.
store.dispatch(
  updateFeedInfos([
    { ...post, id: 'new', reactions: { LIKE: 3, HAHA: 1200 } },
    { ...post, id: 'liked', reactions: { LOVE: 2, SHARE: 4 }, interact: { lastReaction: 'LOVE' } },
  ]),
);

/**
 * The selector is told by each request whom to answer: the request carries `setPicked`, so the
 * choice lands in this row's state and comes back as the button's `reaction`.
 */
function Rows() {
  const selector = useRef<ReactionSelectorHandle>(null);
  const [picked, setPicked] = useState<ReactionType>();
  // A press on the summary puts a new object in place, with LIKE going from 1 to 2, so that the
  // change can be animated.
  const [counts, setCounts] = useState({ LIKE: 1 });
  return (
    <View style={{ height: 420 }}>
      <View style={{ flex: 1 }} />
      <TextReactionButton
        reaction={picked}
        onSelectReaction={setPicked}
        onRequestOpenReactionSelector={(request) => selector.current?.show(request, counts, 'row')}
      />
      <View style={{ flexDirection: 'row', margin: 40 }}>
        <ReactionSummary reactions={counts} enableAnimation onPress={() => setCounts({ LIKE: counts.LIKE + 1 })} />
      </View>
      <ReactionSelector ref={selector} />
    </View>
  );
}

function Page() {
  // Changing the id gives the first bar another post without remounting it, as it has no `key`. A
  // reaction chosen just before must survive that.
  const [id, setId] = useState('new');
  return (
    <View style={{ flex: 1, padding: 12 }}>
      <View testID="first">
        <InteractionBar id={id} />
      </View>
      <Text onPress={() => setId('liked')}>Bài khác</Text>
      <View testID="second">
        <InteractionBar id="liked" />
      </View>
      <Rows />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <Page />
  </Provider>,
);
