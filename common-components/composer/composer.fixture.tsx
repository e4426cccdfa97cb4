// Comments on a post above the input bar.
import { useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { Provider } from 'react-redux';
import { RichContentText } from 'common-components/richText/RichContentText';
import { setReduxContext } from 'common-components/registries';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import { Touchable } from 'common-components/touch/Touchable';
import { ScrollView } from 'platform/lists';
import { answerBack } from 'platform/navigation/back';
import { watchCameraRoll } from 'zelto-app-base/cameraRoll/operations';
import { updateContacts } from 'zelto-app-base/people/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { RichInputToolbar, type RichInputToolbarHandle } from './RichInputToolbar';

/**
 * Tests compare this whole list, so an additional handler that writes to it changes their expected
 * results.
 */
const events: string[] = [];
/**
 * The handle that tests use to reach the page. `places` is filled by the test itself, and `bar`
 * stays null until the toolbar is mounted.
 */
const composer = { events, store, places: new Set<string>(), pressBack: answerBack, bar: null as RichInputToolbarHandle | null };
declare global {
  // Only `var` adds a property to the type of globalThis; `let` or `const` would not.
  var composerFixture: typeof composer;
}
globalThis.composerFixture = composer;

setReduxContext(offeredOperations, store);
store.dispatch(watchCameraRoll());
// Followed, since people who are neither friends nor followed can't be mentioned.
store.dispatch(updateContacts([{ id: 'minh', name: 'Trần Minh', following: true }]));

/**
 * Makes a handler that notes its event. `void` drops the new length that push returns.
 */
const tell = (event: string) => () => void events.push(event);

function Page() {
  const bar = useRef<RichInputToolbarHandle>(null);
  // Enough comments to need scrolling. The test looks up the last one by its text, "Bình luận 30".
  const [comments, setComments] = useState(() => Array.from({ length: 30 }, (_, index) => `Bình luận ${index + 1}`));
  // Reported by the toolbar and used as the bottom padding of the list, so that the last comment
  // can be scrolled clear of the bar.
  const [height, setHeight] = useState(0);
  // Reads the text before clearing it. An empty text adds no comment.
  const send = () => {
    const text = bar.current?.getText();
    if (text) setComments((earlier) => [...earlier, text]);
    bar.current?.clearText();
  };
  return (
    <View style={{ flex: 1 }}>
      <ScrollView
        style={{ flex: 1 }}
        contentContainerStyle={{ padding: 16, gap: 12, paddingBottom: height }}
        keyboardShouldPersistTaps="always"
      >
        {comments.map((comment, index) => (
          <RichContentText key={index} content={comment} />
        ))}
      </ScrollView>
      <RichInputToolbar
        ref={(handle) => {
          // An inline ref function is called again on every render, first with null and then with
          // the handle, so both places are updated together and are null after unmounting.
          bar.current = handle;
          composer.bar = handle;
        }}
        hintStrings={['Viết bình luận']}
        maxLength={280}
        overLimitColor="pink"
        instantPhotoProps={{ onPickMedias: (medias) => events.push(`picked ${medias.length}`) }}
        CommitButton={() => (
          <Touchable accessibilityLabel="Gởi" onPress={send} style={{ height: 37, justifyContent: 'center' }}>
            <Text style={{ color: PRIMARY_DARK }}>Gởi</Text>
          </Touchable>
        )}
        onEditing={tell('editing')}
        onEndEditing={tell('end')}
        onFocus={tell('focus')}
        onBlur={tell('blur')}
        onToolbarHeightChange={setHeight}
      />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <Page />
  </Provider>,
);
