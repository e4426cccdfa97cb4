// The input bar for comments with a long text. `&plain=` is the baseline: a text area of the given width.
import { createRoot } from 'react-dom/client';
import { TextInput, View } from 'react-native';
import { Provider } from 'react-redux';
import { RichInputToolbar } from 'common-components/composer/RichInputToolbar';
import { BODY1_TEXT_INPUT } from 'common-components/theme/styles';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';

const query = new URLSearchParams(location.search);
const length = Number(query.get('length'));
const SENTENCE = 'Sáng nay cả nhóm đi #ĐàLạt, trời mát và sương còn đọng trên lá. ';
/**
 * Repeats the sentence often enough to reach the length, then cuts it to exactly that many UTF-16
 * units, even within a word. A length of 0 gives an empty text.
 */
const text = SENTENCE.repeat(Math.ceil(length / SENTENCE.length)).slice(0, length);

/**
 * Has a meaning only with `&plain=`. Without it, this is 0 and not used.
 */
const width = Number(query.get('plain'));

/**
 * All 300 share the name from the address and differ in the number after it, so a search for that
 * name can match every one of them.
 */
const people = Array.from({ length: 300 }, (_, index) => {
  return { id: `person ${index}`, name: `${query.get('name')} ${index}`, isFriend: true };
});
store.dispatch(updateContacts(people));

// The text area stands alone, without the store, so it shows what the browser itself needs for the
// same text.
createRoot(document.getElementById('root')!).render(
  <View style={{ flex: 1 }}>
    {query.has('plain') ? (
      <TextInput multiline defaultValue={text} style={[BODY1_TEXT_INPUT, { width, height: 106, marginTop: 'auto' }]} />
    ) : (
      <Provider store={store}>
        <RichInputToolbar initValue={text} placeholder="Viết bình luận" />
      </Provider>
    )}
  </View>,
);
