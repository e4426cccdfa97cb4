// A field with a mention, below the suggested people.
import { useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { setReduxContext } from 'common-components/registries';
import { RichContentText } from 'common-components/richText/RichContentText';
import { RichTextInput, type RichTextInputHandle } from 'common-components/richText/RichTextInput';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { PeopleTagSuggestions } from './PeopleTagSuggestions';

// Replaces the page opened from a mention by an operation that does nothing, so the fixture needs
// no navigation.
setReduxContext({ openUserPage: () => () => undefined }, store);

/**
 * Used both as a contact and in the draft below, so the mention in the draft refers to a known
 * person.
 */
const lan = { id: 'lan', name: 'Nguyễn Thị Lan', isFriend: true };
// One contact for each case: a friend, a followed person, the user and a stranger. Three of them
// are called Minh, but only the followed one may be suggested.
store.dispatch(
  updateContacts([
    lan,
    { id: 'minh', name: 'Trần Minh', following: true },
    { id: 'me', name: 'Minh Anh', isMe: true, isFriend: true },
    { id: 'stranger', name: 'Minh Khôi' },
  ]),
);

/**
 * The field reports its text and the word being typed. The word filters the suggestions, and a
 * picked person goes back to the field through its handle, which changes the text again.
 */
function Page() {
  const field = useRef<RichTextInputHandle>(null);
  // Starts empty rather than with the draft, so the displayed text shows what the field itself has
  // reported.
  const [text, setText] = useState('');
  const [word, setWord] = useState<string | null>(null);
  return (
    <View style={{ flex: 1 }}>
      <PeopleTagSuggestions
        filterText={word}
        onNoTag={() => field.current?.onNoTag()}
        onFriendTagPick={({ id, name = '', phoneBookName }) =>
          field.current?.onAddPeopleTag({ label: phoneBookName || name, value: encodePeopleTag({ id, name }) })
        }
      />
      <RichTextInput
        ref={field}
        placeholder="Viết bình luận"
        value={`${encodePeopleTag(lan)} ơi`}
        style={{ fontSize: 16, margin: 8 }}
        onChangeText={setText}
        onSuggestPeople={setWord}
      />
      <RichContentText testID="shown" content={text} />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <Page />
  </Provider>,
);
