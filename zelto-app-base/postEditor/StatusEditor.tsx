/*
 * Connects the text input, the name suggestions, the recent photos and the toolbar with the draft
 * in the store. Changes come in as callbacks, are dispatched, and return as a new draft through
 * useSelector. Text lengths are kept locally, because the fields count mentions as the names they
 * show, which the stored text doesn't tell. Posting and clearing must also empty the fields
 * through the input handle.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { KeyboardAccessoryHost } from 'common-components/composer/KeyboardAccessoryHost';
import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { toRichTag } from 'common-components/composer/people';
import { PeopleTagSuggestions, type PickedPerson } from 'common-components/composer/PeopleTagSuggestions';
import type { RichTextInputHandle } from 'common-components/richText/RichTextInput';
import { changeLastAccessCameraRollTime } from 'zelto-app-base/cameraRoll/state';
import { selectActivePlayerId } from 'zelto-app-base/media/selectors';
import { setActivePlayer } from 'zelto-app-base/media/operations';
import { FEED_CONTENT_MAX_LENGTH, FEED_TITLE_MAX_LENGTH } from 'zelto-app-base/model/appConstants';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { EditorToolbar } from './EditorToolbar';
import { replaceDraft } from './openers';
import { addMedias, changeLink } from './operations';
import { postFeed } from './publishing';
import { RecentPhotos } from './RecentPhotos';
import { changeBody, changeFeedId, changeTitle, clear, hasContent, removeMedias } from './state';
import { playerIdOf, StatusInput, type StatusInputHandle } from './StatusInput';

interface StatusEditorProps {
  /**
   * Identifies the modal to dismiss after posting, and serves as the route key of the media.
   */
  componentId: string;
  /** Whether it was opened to change a post. */
  isEditing: boolean;
  isInFront: boolean;
}

/** The editor with its toolbar. Every change is stored in the draft at once. */
export function StatusEditor({ componentId, isEditing, isInFront }: StatusEditorProps) {
  const dispatch = useDispatch<Dispatch>();
  const draft = useSelector((state: RootState) => state.feedEditorState);
  const activePlayerId = useSelector(selectActivePlayerId);
  // Two handles: this one empties both fields, while contentField reaches the body for its focus
  // and its people tags.
  const input = useRef<StatusInputHandle>(null);
  const contentField = useRef<RichTextInputHandle>(null);
  // A ref and not state, because the change callbacks must see it at once, before any new render.
  const isPosted = useRef(false);
  const [lengths, setLengths] = useState({ title: 0, body: 0 });
  // Height of the bar at the bottom. A spacer of the same height below the input keeps the bar
  // from covering it.
  const [barHeight, setBarHeight] = useState(0);
  const [isWriting, setWriting] = useState(false);
  // The word that filters the suggestions, as reported by the input; null once a person was
  // picked.
  const [nameWord, setNameWord] = useState<string | null>(null);

  // Media or a link alone isn't enough for posting.
  const hasText = !isBlank(draft.title) || !isBlank(draft.body);
  // Both limits are inclusive, so a text of exactly the maximum length can be posted.
  const canPost = hasText && lengths.title <= FEED_TITLE_MAX_LENGTH && lengths.body <= FEED_CONTENT_MAX_LENGTH;

  // the draft may be the unfinished change of an old post
  const isNew = !isEditing && !hasContent(draft);
  // Runs on mounting and whenever isNew changes, not on each keystroke. If the change of post p is
  // emptied in an editor opened for a new post, the id is dropped and the next text becomes a new
  // post. With isEditing the id stays, and the text still belongs to p.
  useEffect(() => {
    if (isNew) dispatch(changeFeedId());
  }, [isNew, dispatch]);

  function writeTitle(title: string, length: number) {
    if (isPosted.current) return;
    // Built on the held value, so that reports of title and body in the same batch don't overwrite
    // each other.
    setLengths((held) => ({ ...held, title: length }));
    dispatch(changeTitle(title));
  }

  function writeBody(body: string, length: number) {
    if (isPosted.current) return;
    setLengths((held) => ({ ...held, body: length }));
    // The text can also change without the user typing, for example when it is cleared, and that
    // must not bring up the suggestions.
    setWriting(contentField.current?.isFocused() ?? false);
    dispatch(changeBody(body));
  }

  // Shared by the strip of photos and the toolbar. The flush follows both dispatches.
  function pickMedias(medias: PickedMedia[]) {
    dispatch(addMedias(medias));
    dispatch(changeLastAccessCameraRollTime());
    flushReduxStore();
  }

  function removeMedia(medium: Attachment) {
    dispatch(removeMedias([medium]));
    // An attachment that is playing must not stay the active player once removed. The first check
    // keeps a missing active id from matching an attachment without any id.
    if (activePlayerId && activePlayerId === playerIdOf(medium)) dispatch(setActivePlayer());
  }

  function mention(person: PickedPerson) {
    // Someone without an id can't be tagged, but the suggestion is closed all the same.
    if (person.id) contentField.current?.onAddPeopleTag(toRichTag(person));
    setNameWord(null);
  }

  /** Asks for confirmation, because scrolling up too far triggers this by accident. */
  function clearAll() {
    dispatch(
      replaceDraft(() => {
        // The fields hold their own text, so clearing the store isn't enough. Unlike in post,
        // isPosted stays false here, and what is typed next is stored again.
        dispatch(clear());
        input.current?.clear();
        flushReduxStore();
      }),
    );
  }

  function post() {
    // The order matters. The flag comes first, so that the change events caused by emptying the
    // fields are ignored and can't overwrite the draft being posted. The post is dispatched before
    // that and not awaited, so the editor closes without waiting for the result.
    isPosted.current = true;
    void dispatch(postFeed());
    input.current?.clear();
    dismissModal(componentId);
    flushReduxStore();
  }

  const medias = Array.from(draft.medias?.values() ?? []);
  // Suggestions show only while the body is being written. The photos take their place otherwise,
  // but only until something is attached; the toolbar is always there.
  return (
    <View style={styles.page}>
      <StatusInput
        ref={input}
        contentRef={contentField}
        draft={draft}
        lengths={lengths}
        componentId={componentId}
        onChangeTitle={writeTitle}
        onChangeTextContent={writeBody}
        onChangeLink={(link) => void dispatch(changeLink(link))}
        onAddMedias={(videos) => dispatch(addMedias(videos))}
        onRemoveMedia={removeMedia}
        onSuggestPeople={setNameWord}
        onClearAll={clearAll}
        onContentInputBlur={() => setWriting(false)}
      />
      <View style={{ height: barHeight }} />
      <KeyboardAccessoryHost
        onHeightChange={setBarHeight}
        renderContent={() => (
          <>
            {isWriting ? (
              <PeopleTagSuggestions
                filterText={nameWord}
                onFriendTagPick={mention}
                onNoTag={() => contentField.current?.onNoTag()}
              />
            ) : null}
            {isWriting || medias.length ? null : <RecentPhotos routeKey={componentId} onPickMedias={pickMedias} />}
            <EditorToolbar medias={medias} canPost={canPost} isInFront={isInFront} onPickMedias={pickMedias} onPost={post} />
          </>
        )}
      />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: 'white' } });
