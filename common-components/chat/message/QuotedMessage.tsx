/*
 * Shows a quoted message as a compact block that can be pressed: a coloured bar, the author, a
 * short line and perhaps a small picture. useMessage supplies the message by id, and a spinner
 * stands in its place until then. summarise decides on the line and the picture, and the component
 * leaves out whatever is blank or hidden. A press goes to the caller's handler or, without one,
 * opens the chat.
 */
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { MediaView } from 'common-components/media/MediaView';
import { ContactRow } from 'common-components/people/ContactRow';
import { useOperation } from 'common-components/registries';
import { RichContentText } from 'common-components/richText/RichContentText';
import { PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, PADDING_V, RATIO_SQUARE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_REVOKE } from 'zelto-app-base/model/messages';
import type { Attachment, ChatMessage } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { commonSentences } from 'zelto-app-base/strings/common';
import { attachmentOf } from './attachmentOf';
import { useMessage } from './useMessage';

interface QuotedMessageProps {
  id: string;
  /** Colour of the bar on the left. */
  tintColor?: string;
  /** Text before the author's name. */
  prefixText?: string;
  /** Without it no picture is shown. */
  avatarSize?: number;
  numberOfLines?: number;
  /**
   * Hides just the picture; a line such as "Sent photo" remains.
   */
  attachmentHidden?: boolean;
  nameStyle?: StyleProp<TextStyle>;
  textStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  /** By default opens the message in its chat. */
  onPress?(message: ChatMessage): void;
  /**
   * Has no default: without it a long press does nothing here.
   */
  onLongPress?(message: ChatMessage): void;
}

/** A one-line summary of the message, and its picture. */
function summarise(message: ChatMessage): { line?: string; picture?: Attachment; isDeleted?: boolean } {
  // Tested before the attachments, so that a deleted message gives away neither its text nor its
  // picture.
  if (message.status === MESSAGE_STATUS_REVOKE) return { line: commonSentences.messageDeleted, isDeleted: true };
  const shown = attachmentOf(message);
  switch (shown?.kind) {
    // The first item speaks for all: a video followed by two photos gives the line for a video.
    // This relies on attachmentOf giving at least one item for media.
    case 'media': {
      const picture = shown.medias[0]!;
      const { sentVideo, sentPhotos } = commonSentences;
      return { line: picture.type === MEDIA_TYPE_VIDEO ? sentVideo : sentPhotos, picture };
    }
    case 'sticker':
      return { line: commonSentences.sentSticker, picture: shown.attachment };
    // The line replaces the address, and no picture is returned.
    case 'link':
      return { line: commonSentences.sentWeb };
    // Voice notes, posts and messages without an attachment end here. Without a text the line is
    // undefined, and the component draws none.
    default:
      return { line: message.text };
  }
}

/** A short version of a message, shown where it is quoted. */
export const QuotedMessage = memo(function QuotedMessage(props: QuotedMessageProps) {
  const {
    id,
    tintColor = PRIMARY,
    prefixText,
    avatarSize,
    numberOfLines = 1,
    nameStyle = styles.name,
    onPress,
    onLongPress,
  } = props;
  const message = useMessage(id);
  // Must stay above the early return for a missing message, since React needs the same hooks in
  // the same order at each drawing.
  const openChat = useOperation('openChat');
  // Used by both the loading and the loaded form, so the bar doesn't change when the message
  // arrives.
  const bar = <View style={[styles.bar, { backgroundColor: tintColor }]} />;
  if (!message) {
    return (
      <View style={[styles.block, props.style]}>
        {bar}
        <ActivityIndicator size="small" color={TEXT_BLACK_SECONDARY} />
      </View>
    );
  }

  // A message outside a thread is opened as the root of its own: for "m" without a
  // repliedThreadId, the thread and the target are both "m". With the thread "root", the chat
  // opens there and goes to "m".
  const { ownerId = '', conversationId, repliedThreadId = id } = message;
  const { line, picture, isDeleted } = summarise(message);
  // The handlers get the whole message instead of its id. An avatarSize that is undefined or 0
  // hides the avatar, and textStyle comes last, so it can override even the line through a deleted
  // text.
  return (
    <Touchable
      activeOpacity={0.9}
      style={[styles.block, props.style]}
      onPress={() => (onPress ? onPress(message) : void openChat({ conversationId, repliedThreadId, targetMessageId: id }))}
      onLongPress={onLongPress && (() => onLongPress(message))}
    >
      {bar}
      <View style={styles.texts}>
        <View style={styles.head}>
          {isBlank(prefixText) ? null : (
            <Text numberOfLines={1} style={[nameStyle, styles.prefix, ONE_LINE_TEXT]}>
              {prefixText}
            </Text>
          )}
          <ContactRow
            id={ownerId}
            avatarSize={avatarSize}
            avatarHidden={!avatarSize}
            nameStyle={nameStyle}
            style={styles.author}
          />
        </View>
        {isBlank(line) ? null : (
          <RichContentText
            content={line}
            disabled
            numberOfLines={numberOfLines}
            style={[styles.line, isDeleted && styles.deleted, props.textStyle]}
          />
        )}
      </View>
      {picture && !props.attachmentHidden ? (
        <View aria-hidden style={styles.picture}>
          <MediaView
            source={picture}
            ratio={RATIO_SQUARE}
            resizeMode="cover"
            showControls={false}
            borderRadius={BORDER_RADIUS_MEDIUM}
            tutorialHidden
            disabled
          />
        </View>
      ) : null}
    </Touchable>
  );
});

/**
 * The bar lies outside the row's flow, 5 wide at the left edge, so the left padding adds those 5
 * to the margin to keep the content clear of it. minHeight keeps the block from collapsing while
 * it shows the spinner.
 */
const styles = StyleSheet.create({
  block: { flexDirection: 'row', alignItems: 'center', minHeight: 36, paddingLeft: 5 + MARGIN_H, gap: MARGIN_H },
  bar: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 5 },
  texts: { flex: 1, paddingVertical: PADDING_V / 2 },
  head: { flexDirection: 'row', alignItems: 'flex-end', gap: MARGIN_H / 2 },
  name: { ...FLATTEN_STYLES.subtitle2Text },
  prefix: { color: TEXT_BLACK_SECONDARY },
  author: { flex: 1 },
  line: { fontSize: 11, color: TEXT_BLACK_SECONDARY, marginTop: 2 },
  deleted: { textDecorationLine: 'line-through' },
  // nothing is animated here, and a touch must reach the message
  picture: { width: 48, height: 48, borderRadius: BORDER_RADIUS_MEDIUM, overflow: 'hidden', pointerEvents: 'none' },
});
