/*
 * Lays out the title, the body, the link and the media in one scrolling sheet and keeps the part
 * being edited in view above the keyboard. Typed text goes up through the callbacks, with pasted
 * links and videos picked out of the body on the way; attachments come back down in the draft. The
 * focused field, the measured view height and the top of the body together control scrolling and
 * the height of the fields. Refs hold the last reported texts, which the next change or a new
 * draft title is compared with.
 */
import { type ReactNode, type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AntDesign } from 'common-components/icons/iconSets';
import { LinkPreview } from 'common-components/links/LinkPreview';
import { MediaView } from 'common-components/media/MediaView';
import { RichTextInput, type RichTextInputHandle } from 'common-components/richText/RichTextInput';
import { BLACK_60, BORDER, OVER_LIMIT_COLOR, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { useKeyboardHeight } from 'platform/keyboard';
import { nextFrame } from 'platform/layout';
import { ScrollView, type ScrollHandle } from 'platform/lists';
import { clearText } from 'platform/richText';
import { TapArea } from 'platform/touch';
import { FEED_CONTENT_MAX_LENGTH, FEED_TITLE_MAX_LENGTH } from 'zelto-app-base/model/appConstants';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { findPasted } from './pasting';
import { RemainCounter } from './RemainCounter';
import type { FeedDraft } from './state';

export interface StatusInputHandle {
  /**
   * Empties the two fields only; link and media belong to the draft and are shown until that
   * changes.
   */
  clear(): void;
}

interface StatusInputProps {
  /** Initial values of the fields. A title that arrives later is inserted only if the field is empty. */
  draft: FeedDraft;
  /** The text lengths as reported by the fields. */
  lengths: Readonly<Record<'title' | 'body', number>>;
  componentId: string;
  /** Both receive the typed text, and its length with mentions shown as names. */
  onChangeTitle(text: string, length: number): void;
  onChangeTextContent(text: string, length: number): void;
  /** Called when a link was pasted or removed. */
  onChangeLink(link?: string): void;
  /**
   * Called with the videos found in pasted text.
   */
  onAddMedias(medias: Attachment[]): void;
  onRemoveMedia(medium: Attachment): void;
  /**
   * Passed straight to the body field; the title offers no people.
   */
  onSuggestPeople(word: string | null): void;
  /**
   * Triggered by pulling the sheet down.
   */
  onClearAll(): void;
  onContentInputBlur(): void;
  /**
   * Gives the parent the body field itself, while ref offers just the clearing of both fields.
   */
  contentRef: Ref<RichTextInputHandle>;
  ref?: Ref<StatusInputHandle>;
}

/** Time for the keyboard to open, in ms. */
const KEYBOARD_TIME = 500;

const FIELD = { ...TEXT_INPUT_DEFAULT_PROPS, overLimitColor: OVER_LIMIT_COLOR };

/** An attachment with a button to remove it. */
function Removable({ label, onRemove, children }: { label: string; onRemove(): void; children: ReactNode }) {
  return (
    <View style={styles.attachment}>
      {children}
      <Touchable accessibilityLabel={label} style={styles.remove} onPress={onRemove}>
        <AntDesign name="close" size={16} color="white" />
      </Touchable>
    </View>
  );
}

/**
 * The first value that isn't empty wins: a medium without id and mediaCode is known by its url.
 * Exported because the editor compares the result with the active player when a medium is removed,
 * so both must derive it in the same way.
 */
export const playerIdOf = ({ id, mediaCode, url }: Attachment) => id || mediaCode || url;

/** Title, text and attachments of the post. */
export function StatusInput(props: StatusInputProps) {
  const { draft, lengths, componentId, contentRef, ref } = props;
  const contacts = useSelector(selectContacts);
  const phoneBook = useSelector(selectPhoneBook);
  const isKeyboardShown = useKeyboardHeight() > 0;
  const scroller = useRef<ScrollHandle>(null);
  const titleField = useRef<RichTextInputHandle>(null);
  const contentField = useRef<RichTextInputHandle>(null);
  // The body's ref is needed in here too, so the parent's ref is filled from it. The field is
  // always rendered and its ref is set before this runs, hence the assertion.
  useImperativeHandle(contentRef, () => contentField.current!);
  const [focused, setFocused] = useState<'title' | 'content'>();
  // Zero until the first layout, which limitHeight takes as not yet known.
  const [viewHeight, setViewHeight] = useState(0);
  // Scroll offset at which the body starts. A ref is enough, because it is read only when
  // scrolling.
  const contentTop = useRef(0);
  // The text last reported by the title field. It tells a title typed here from one that something
  // else put into the draft.
  const lastTitle = useRef('');
  /** The text before its last change. */
  const lastContent = useRef(draft.body);
  const medias = Array.from(draft.medias?.values() ?? []);

  const clearField = (field: RichTextInputHandle | null) => clearText(field?.getNodeHandler() ?? null);
  useImperativeHandle(ref, () => ({
    clear() {
      clearField(titleField.current);
      clearField(contentField.current);
    },
  }));

  const showContent = (animated = false) => scroller.current?.scrollToOffset({ offset: contentTop.current, animated });

  // Waits for the keyboard, because the visible area is still changing before that. Moving from
  // title to body within 500 ms cancels the first timer, so only the scroll to the body happens.
  useEffect(() => {
    if (!focused) return undefined;
    const timer = setTimeout(() => {
      if (focused === 'title') scroller.current?.scrollToOffset({ offset: 0, animated: true });
      else showContent(true);
    }, KEYBOARD_TIME);
    return () => clearTimeout(timer);
  }, [focused]);

  // An effect event sees the current focus without making it a dependency, so this runs when the
  // height changes and not when the focus does.
  const keepContentInView = useEffectEvent(() => focused === 'content' && showContent());
  // The height changes when the keyboard takes or returns space. void drops the boolean, since an
  // effect may return only a cleanup function or undefined.
  useEffect(() => void keepContentInView(), [viewHeight]);

  // closing the keyboard ends the editing
  const leaveFields = useEffectEvent(() => {
    titleField.current?.blur();
    contentField.current?.blur();
  });
  // The work is done in the cleanup, which runs when the keyboard goes from shown to hidden, or on
  // unmounting. While it is hidden there is nothing to clean up, so opening it doesn't blur
  // anything.
  useEffect(() => (isKeyboardShown ? () => leaveFields() : undefined), [isKeyboardShown]);

  // the title of an attached page or video becomes the title of a post without one
  useEffect(() => {
    // Typing never gets past this check: changeTitle has stored the typed text in lastTitle before
    // the draft changes. A title the user has already written isn't replaced either.
    if (isBlank(lastTitle.current) && !isBlank(draft.title)) titleField.current?.onInsertText(draft.title);
  }, [draft.title]);

  // Starts with the present number, so the attachments of a reopened draft don't count as new.
  const lastCount = useRef(medias.length);
  const showNewMedia = useEffectEvent(() => {
    const hasMore = medias.length > lastCount.current;
    // Updated before the early return, so removals count too: going from 3 to 2 doesn't scroll,
    // but going back to 3 does.
    lastCount.current = medias.length;
    // Without any text the attachments start near the top, and scrolling isn't needed.
    if (!hasMore || !(lengths.title || lengths.body)) return undefined;
    // Gives the new attachment time to be laid out, so that the end includes it. Another change of
    // the number cancels the timer.
    const timer = setTimeout(() => scroller.current?.scrollToEnd(), 500);
    return () => clearTimeout(timer);
  });
  useEffect(() => showNewMedia(), [medias.length]);

  function changeTitle(text: string, length: number) {
    // Must come before the callback, or the effect on draft.title could take typed text for a
    // title from elsewhere and insert it again.
    lastTitle.current = text;
    props.onChangeTitle(text, length);
  }

  function changeContent(text: string, length: number) {
    // Keeps the body at the top of the view while the user writes in it.
    if (contentField.current?.isFocused()) showContent();
    // Compares the new text with the previous one, so lastContent may be updated only after this.
    const { link, videos, isAll } = findPasted(text, lastContent.current);
    lastContent.current = text;
    // The text is reported first and the attachments found in it afterwards.
    props.onChangeTextContent(text, length);
    if (link) props.onChangeLink(link);
    if (videos) props.onAddMedias(videos);
    // The field is emptied a frame later, not in the middle of its own change event.
    if (isAll) nextFrame(() => clearField(contentField.current));
  }

  // Limits a field only while it is focused with the keyboard open and the view has been measured;
  // a height of 0 would give useless limits. In a view 400 high the title may grow to 200.
  const limitHeight = (field: typeof focused, height: number) =>
    isKeyboardShown && focused === field && viewHeight ? { maxHeight: height } : undefined;

  // Pulling down serves as a command to clear everything, so refreshing stays false and no loading
  // state follows.
  return (
    <View style={styles.view} onLayout={({ nativeEvent: { layout } }) => setViewHeight(layout.height)}>
      <ScrollView
        ref={scroller}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="always"
        refreshing={false}
        onRefresh={props.onClearAll}
        contentContainerStyle={styles.sheet}
      >
        <View
          onLayout={({ nativeEvent: { layout } }) => {
            // The title block comes first in a sheet without top padding, so its height equals the
            // offset of the body. It grows as the title wraps, and the body's own layout handler
            // then scrolls if needed.
            contentTop.current = layout.height;
          }}
          style={styles.title}
        >
          <RichTextInput
            {...FIELD}
            ref={titleField}
            value={draft.title}
            placeholder={sentences.enterFeedTitle}
            maxLength={FEED_TITLE_MAX_LENGTH}
            style={[styles.titleText, limitHeight('title', viewHeight / 2)]}
            onChangeText={changeTitle}
            onFocus={() => setFocused('title')}
            onBlur={() => setFocused((now) => (now === 'title' ? undefined : now))}
          />
          {focused === 'title' ? <RemainCounter maxLength={FEED_TITLE_MAX_LENGTH} currentLength={lengths.title} /> : null}
        </View>
        <View onLayout={() => contentField.current?.isFocused() && showContent()}>
          <RichTextInput
            {...FIELD}
            ref={contentField}
            value={draft.body}
            contacts={contacts}
            phoneBook={phoneBook}
            placeholder={sentences.enterFeedContent}
            maxLength={FEED_CONTENT_MAX_LENGTH}
            style={[styles.contentText, limitHeight('content', viewHeight - MARGIN_V - 24)]}
            onChangeText={changeContent}
            onSuggestPeople={props.onSuggestPeople}
            onFocus={() => setFocused('content')}
            onBlur={() => {
              // The other field's focus event may arrive before this blur. The state is then
              // already title and must be kept; it is reset only if it still names this field.
              setFocused((now) => (now === 'content' ? undefined : now));
              // Ends the writing mode in the parent, which then hides the name suggestions.
              props.onContentInputBlur();
            }}
          />
          {focused === 'content' ? <RemainCounter maxLength={FEED_CONTENT_MAX_LENGTH} currentLength={lengths.body} /> : null}
        </View>
        {draft.webLink ? (
          <Removable label={`${commonLabels.delete}: ${commonLabels.link}`} onRemove={() => props.onChangeLink()}>
            <LinkPreview link={draft.webLink} style={styles.link} />
          </Removable>
        ) : null}
        {medias.map((medium) => (
          <Removable key={medium.url} label={commonLabels.delete} onRemove={() => props.onRemoveMedia(medium)}>
            <MediaView
              source={medium}
              playerId={playerIdOf(medium)}
              routeKey={componentId}
              showLoading
              tutorialHidden
              allowedFullScreen={false}
            />
          </Removable>
        ))}
        <TapArea style={styles.rest} onTap={() => contentField.current?.focus()} />
      </ScrollView>
    </View>
  );
}

/**
 * The sheet and its last area both grow, so a tap anywhere below the content focuses the body, and
 * at least 44 remain to tap on. The link's right padding of 48 makes room for the remove button:
 * 32 wide, 8 from the edge, and 8 of space beside it.
 */
const styles = StyleSheet.create({
  view: { flex: 1, backgroundColor: 'white' },
  sheet: { flexGrow: 1 },
  rest: { flexGrow: 1, minHeight: 44 },
  title: { paddingTop: MARGIN_V, paddingBottom: MARGIN_V },
  titleText: {
    ...FLATTEN_STYLES.h6Text,
    color: TEXT_BLACK_PRIMARY,
    textAlign: 'center',
    marginHorizontal: MARGIN_H_MEDIUM,
  },
  contentText: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_PRIMARY, marginHorizontal: MARGIN_H_MEDIUM },
  attachment: { marginTop: MARGIN_V, marginHorizontal: MARGIN_H_MEDIUM },
  link: {
    paddingRight: 48,
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
  },
  remove: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    top: 8,
    right: 8,
    width: 32,
    height: 32,
    borderRadius: 16,
    backgroundColor: BLACK_60,
  },
});
