/*
 * Connects the rich text toolbar with the comment form, which holds the draft, the picked media,
 * the comment being replied to and the comments not yet sent. Typing and picking flow from the
 * toolbar into the form, and what the form returns decides the hints above the field and the
 * button beside it. The field keeps its own text: the form gives it a starting text and replaces
 * it by changing a key. For posts whose topic offers reactions, a reaction panel takes the place
 * of the send button while there is nothing to send.
 */
import { memo, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import {
  RichInputToolbar,
  type RichInputToolbarHandle,
  type RichInputToolbarProps,
} from 'common-components/composer/RichInputToolbar';
import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { Ionicons } from 'common-components/icons/iconSets';
import { Circle } from 'common-components/indicators/Circle';
import { MediaView } from 'common-components/media/MediaView';
import { ReactionIcon } from 'common-components/reactions/ReactionIcon';
import { getReactionText } from 'common-components/reactions/reactions';
import { useOperation } from 'common-components/registries';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { BLACK_50, OVER_LIMIT_COLOR, PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import {
  BORDER_RADIUS_MEDIUM,
  FEED_IMAGE_RATIO,
  KEYBOARD_BUTTON_SIZE,
  MARGIN_H,
  MARGIN_V,
  NAV_BAR_BUTTON_SIZE_SMALL,
  REACTION_ICON_SIZE,
} from 'common-components/theme/dimensions';
import { CENTER_ALL_CONTAINER, ROW_CONTAINER } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { animateNextLayout } from 'platform/layout';
import { BouncePress } from 'platform/touch';
import type { UnsentComment } from 'zelto-app-base/comments/drafts';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import {
  MEDIA_TYPE_GIF,
  MEDIA_TYPE_STICKER,
  REACTION_NEUTRAL,
  TIME_SEC,
  type MediaType,
  type ReactionType,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { Attachment } from 'zelto-app-base/model/records';
import { extractPeopleTags, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPersonName, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import { selectKeyboardHeight } from 'zelto-app-base/shell/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { messageLabels } from 'zelto-app-base/strings/chat';
import { commonLabels, commonSentences, spokenLabels } from 'zelto-app-base/strings/common';
import { useCommentForm } from './useCommentForm';

/**
 * What a parent may do with the bar. Both calls do nothing while no toolbar is mounted.
 */
export interface CommentInputHandle {
  focus(): void;
  blur(): void;
}

export interface CommentInputProps extends Pick<
  RichInputToolbarProps,
  | 'accessoryRef'
  | 'animatedAppearance'
  | 'autoFocus'
  | 'hintStrings'
  | 'maxHeight'
  | 'maxLength'
  | 'onEditing'
  | 'onEndEditing'
  | 'onToolbarHeightChange'
  | 'routeKey'
  | 'style'
> {
  /** Id of the post, or of the comment whose replies are shown. */
  id: string;
  /**
   * An ordinary prop here. It is taken out of the props before the rest is handed to the toolbar,
   * which gets a ref of its own.
   */
  ref?: Ref<CommentInputHandle>;
}

/** Shows whose comment the user is replying to. */
function ReplyHint({ threadId, onClose }: { threadId: string; onClose(): void }) {
  // Returns the name and not the comment, so the hint is drawn again only if the name changes.
  const name = useSelector((state: RootState) => {
    const owner = selectCommentInfos(state)?.get(threadId)?.owner;
    return selectPersonName(state, owner?.id, owner?.name);
  });
  // Without a name there would be nothing to say, for instance while the comment is not in the
  // store.
  if (!name) return null;
  return (
    <View style={styles.reply}>
      <Text numberOfLines={1} style={styles.replyText}>{`${commonSentences.replyTo}: ${toInlineText(name)}`}</Text>
      <Touchable accessibilityLabel={commonLabels.close} hitSlop={12} style={styles.endReply} onPress={onClose}>
        <Ionicons name="ios-close" size={NAV_BAR_BUTTON_SIZE_SMALL} color={TEXT_BLACK_SECONDARY} />
      </Touchable>
    </View>
  );
}

/** On a good connection the comment is sent before the hint could be read. */
const SENDING_HINT_DELAY = 0.7 * TIME_SEC;

/** Shows a comment that is being sent, or that has failed. */
function UnsentHint({ message, hasFailed }: Pick<UnsentComment, 'message' | 'hasFailed'>) {
  const contacts = useSelector(selectContacts);
  const phoneBook = useSelector(selectPhoneBook);
  // A comment that has already failed is shown from the first render. This start value is read
  // just once, so one that fails while its hint is still hidden appears when the timer ends.
  const [isShown, setShown] = useState(hasFailed);
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), SENDING_HINT_DELAY);
    // A comment sent before the delay is over removes its hint, and with it the timer, so nothing
    // flashes up.
    return () => clearTimeout(timer);
  }, []);
  if (!isShown) return null;
  // The message may contain tags for people, which are turned into readable text first. If no text
  // is left, as for a comment with just a picture, the state stands alone.
  const { text } = extractPeopleTags(message, contacts, phoneBook);
  const state = hasFailed ? messageLabels.status.fail : spokenLabels.publishing;
  return (
    <View style={styles.sending}>
      {hasFailed ? null : <ActivityIndicator size={14} color={PRIMARY} />}
      <Text numberOfLines={1} style={styles.replyText}>
        {text ? `${state}: ${toInlineText(text)}` : state}
      </Text>
    </View>
  );
}

/**
 * Shows the picked media as a small still picture. Removing it goes back to the form, which owns
 * it.
 */
function MediaPreview({ media, onRemove }: { media: Attachment; onRemove(): void }) {
  return (
    <View style={styles.media}>
      <MediaView
        source={media}
        ratio={FEED_IMAGE_RATIO}
        resizeMode="cover"
        showControls={false}
        showLoading
        disabled
        borderRadius={BORDER_RADIUS_MEDIUM}
        style={styles.thumbnail}
      />
      <Touchable accessibilityLabel={commonLabels.delete} hitSlop={14} style={styles.remove} onPress={onRemove}>
        <Ionicons name="md-close-circle" size={16} color={BLACK_50} />
      </Touchable>
    </View>
  );
}

interface ReactionPanelProps {
  id: string;
  /** The reactions that the post's topic offers. */
  types: readonly ReactionType[];
  /**
   * Held by the input bar and not by the panel, so that focusing the field or typing can close it
   * too.
   */
  isExpanded: boolean;
  onExpand(isExpanded: boolean): void;
}

/** Reactions to choose from while no text is written. */
function ReactionPanel({ id, types, isExpanded, onExpand }: ReactionPanelProps) {
  const post = useSelector((state: RootState) => selectPostInfos(state)?.get(id));
  const reactFeed = useOperation('reactFeed');
  const own = post?.interact;
  // A neutral reaction counts as none, so the panel offers the first type again.
  const last = own?.lastReaction === REACTION_NEUTRAL ? undefined : own?.lastReaction;
  // Closed, the panel shows a single reaction. With types a, b, c and b chosen last it shows b,
  // with none chosen it shows a, and expanded it shows all three. The list must not be empty,
  // which the input bar checks before it draws the panel.
  const shown = isExpanded ? types : [last ?? types[0]!];
  // The badges count the reactions of the whole post while the user is choosing, and those in the
  // user's own record when the panel is closed.
  const counts = isExpanded ? post?.reactions : own?.reactions;
  return (
    <View style={ROW_CONTAINER}>
      {shown.map((type) => (
        <BouncePress
          key={type}
          data={type}
          accessibilityLabel={getReactionText(type)}
          style={styles.reaction}
          onPress={(pressed) => {
            SoundPlayer.playReactSound();
            // The request is not awaited, so the panel closes at once, whatever the outcome.
            void reactFeed(id, pressed);
            onExpand(false);
          }}
          onLongPress={() => onExpand(true)}
        >
          <ReactionIcon name={type} size={REACTION_ICON_SIZE} />
          <View pointerEvents="none" style={styles.badge}>
            <Circle number={lookUp(counts ?? {}, type)} size={REACTION_ICON_SIZE / 2} color={PRIMARY} />
          </View>
        </BouncePress>
      ))}
    </View>
  );
}

/** Input bar for comments. Text is kept if the bar is closed, a request fails or the page ends. */
export const CommentInput = memo(function CommentInput({ id, ref, ...bar }: CommentInputProps) {
  // The form gets the same length limit as the toolbar, so both judge a text alike.
  const form = useCommentForm(id, bar.maxLength);
  const toolbar = useRef<RichInputToolbarHandle>(null);
  const [isExpanded, setExpanded] = useState(false);
  // If no post is found under this id, as may happen for the replies to a comment, there are no
  // reactions to offer and the send button is shown.
  const topicReactions = useSelector((state: RootState) => selectPostInfos(state)?.get(id)?.topic?.reactions);
  const keyboardHeight = useSelector(selectKeyboardHeight);
  // The toolbar is looked up when a method is called, so the handle goes on working after a new
  // key has replaced the toolbar.
  useImperativeHandle(ref, () => ({
    focus: () => toolbar.current?.focus(),
    blur: () => toolbar.current?.blur(),
  }));

  function expand(wanted: boolean) {
    // This runs for each change of the text. Without the check, each letter would prepare a layout
    // animation although nothing moves.
    if (wanted === isExpanded) return;
    // Has to come before the state change, since it applies to the next layout.
    animateNextLayout();
    setExpanded(wanted);
  }

  // A comment holds one picture, so just the first is used, and an empty choice changes nothing. A
  // ratio of 0 is replaced as well as a missing one, because no height could be worked out from
  // it.
  const pickMedias = ([media]: PickedMedia[]) => {
    if (media) form.setMedia({ ...media, ratio: media.ratio || FEED_IMAGE_RATIO });
  };

  // Stickers and GIFs arrive in the same form and differ only in the type given first. The picker
  // may pass null where an attachment expects undefined, and its still picture becomes the cover.
  const pickMoving =
    (type: MediaType) =>
    ({ url, stillUrl, ratio }: { url?: string | null; stillUrl?: string | null; ratio?: number }) =>
      form.setMedia({ type, ratio, url: url ?? undefined, coverUrl: stillUrl ?? undefined });

  // The form goes first, while it still holds the text. Clearing the field before that could
  // report an empty text to the form and leave nothing to send.
  function send() {
    form.send();
    toolbar.current?.clearText();
    toolbar.current?.blur();
  }

  // Colour, icon and the disabled state follow the same value, so the button can't look ready
  // while it is not.
  const sendButton = (
    <Touchable accessibilityLabel={commonLabels.send} disabled={!form.canSend} onPress={send}>
      <View style={[styles.send, { backgroundColor: form.canSend ? PRIMARY : TEXT_BLACK_SECONDARY }]}>
        <AppIcon name={form.canSend ? 'send' : 'send-outline'} size={0.6 * KEYBOARD_BUTTON_SIZE} color="white" />
      </View>
    </Touchable>
  );
  // A new form.beginning.key makes React replace the toolbar, which then starts from the new
  // message. The key must stay the same during typing, or the field would lose its focus. The send
  // button also stays, disabled, for text that can't be sent; reactions appear only when there is
  // neither text nor anything else to send.
  const { threadId, media, unsent } = form;
  return (
    <RichInputToolbar
      {...bar}
      key={form.beginning.key}
      ref={toolbar}
      initValue={form.beginning.message}
      initKeyboardHeight={keyboardHeight}
      overLimitColor={OVER_LIMIT_COLOR}
      instantPhotoProps={{ multiple: false, onPickMedias: pickMedias }}
      stickerProps={{ onPickSticker: pickMoving(MEDIA_TYPE_STICKER), onPickGif: pickMoving(MEDIA_TYPE_GIF) }}
      onPickMedias={pickMedias}
      onFocus={() => expand(false)}
      onChangeText={(text, length) => {
        // The field may already have the focus when the panel is expanded by a long press, so
        // onFocus alone would not close it.
        expand(false);
        form.changeText(text, length);
      }}
      Attachments={() => (
        <>
          {unsent.map(({ cid, message, hasFailed }) => (
            <UnsentHint key={cid} message={message} hasFailed={hasFailed} />
          ))}
          {threadId ? <ReplyHint threadId={threadId} onClose={form.clearReply} /> : null}
          {media ? <MediaPreview media={media} onRemove={() => form.setMedia()} /> : null}
        </>
      )}
      CommitButton={() =>
        form.canSend || form.hasText || !topicReactions?.length ? (
          sendButton
        ) : (
          <ReactionPanel id={id} types={topicReactions} isExpanded={isExpanded} onExpand={expand} />
        )
      }
    />
  );
});

/**
 * The shared centring style is flattened because spreading needs a plain object. The badge and the
 * remove button are positioned absolutely, so they lie over a corner without changing the size of
 * what they belong to.
 */
const styles = StyleSheet.create({
  reply: {
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: MARGIN_V,
    marginHorizontal: MARGIN_H,
    paddingLeft: MARGIN_H,
    borderLeftWidth: 3,
    borderLeftColor: PRIMARY,
  },
  sending: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H,
    minHeight: 28,
    marginTop: MARGIN_V,
    paddingHorizontal: 2 * MARGIN_H,
  },
  replyText: { flex: 1, fontSize: 12, fontStyle: 'italic', color: TEXT_BLACK_SECONDARY },
  endReply: { ...StyleSheet.flatten(CENTER_ALL_CONTAINER), minWidth: 28, minHeight: 28 },
  media: { alignSelf: 'flex-end', marginTop: MARGIN_V, marginRight: MARGIN_H },
  thumbnail: { width: 48, height: 48 },
  remove: { position: 'absolute', top: -6, right: -6 },
  reaction: { ...StyleSheet.flatten(CENTER_ALL_CONTAINER), width: 37, height: 37 },
  badge: { position: 'absolute', top: 0, right: 0 },
  send: {
    ...StyleSheet.flatten(CENTER_ALL_CONTAINER),
    width: KEYBOARD_BUTTON_SIZE,
    height: KEYBOARD_BUTTON_SIZE,
    borderRadius: KEYBOARD_BUTTON_SIZE / 2,
  },
});
