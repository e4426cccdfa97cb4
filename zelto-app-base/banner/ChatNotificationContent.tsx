/*
 * Draws the banner for a new chat message. `describeMessage` combines the message with the store's
 * state into a title, a sender and a text, and `PersonNotice` lays them out beside the sender's
 * avatar. The first attachment decides whether a thumbnail appears at the end. A press passes on
 * the ids of the conversation and the topic, either of which may be missing.
 */
import { StyleSheet, Text, View } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { Ionicons } from 'common-components/icons/iconSets';
import { MediaView } from 'common-components/media/MediaView';
import { RichContentText } from 'common-components/richText/RichContentText';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, RATIO_SQUARE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { mediaTypeOf } from 'zelto-app-base/model/attachments';
import { MEDIA_TYPE_GIF, MEDIA_TYPE_IMAGE, MEDIA_TYPE_STICKER, MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import { type ChatMessage, describeMessage } from './chatMessage';
import { PersonNotice } from './PersonNotice';
import { NOTICE_TEXT, PICTURE_SIZE } from './styles';

/**
 * Draws the attachment cropped to a small square. A video isn't loaded or played here: it gets a
 * black square with a play icon.
 */
function Thumbnail({ attachment }: { attachment: Attachment }) {
  if (mediaTypeOf(attachment) !== MEDIA_TYPE_VIDEO) {
    return (
      <MediaView
        source={attachment}
        ratio={RATIO_SQUARE}
        showLoading
        borderRadius={BORDER_RADIUS_MEDIUM}
        style={styles.thumbnail}
      />
    );
  }
  return (
    <View style={[styles.thumbnail, styles.video]}>
      <Ionicons name="ios-play-circle" size={25} color="white" />
    </View>
  );
}

/**
 * Attachments of other types, such as audio and web links, get no thumbnail. The list is typed as
 * plain strings so that `includes` accepts whatever type an attachment has.
 */
const PICTURED: readonly string[] = [MEDIA_TYPE_IMAGE, MEDIA_TYPE_STICKER, MEDIA_TYPE_GIF, MEDIA_TYPE_VIDEO];

interface ChatNotificationContentProps {
  content: ChatMessage;
  onPress(conversationId?: string, topicId?: string): void;
}

/** Someone wrote to the user, in a private chat or a group. */
export function ChatNotificationContent({ content, onPress }: ChatNotificationContentProps) {
  const { ownerId, conversationId, topicId, attachments } = content;
  // Compares the fields one by one, so a newly built object with the same words doesn't redraw the
  // banner after every change in the store.
  const { title, sender, text } = useSelector((state: RootState) => describeMessage(state, content), shallowEqual);
  // Three photos still give one thumbnail, and a photo that follows an audio file gives none.
  const first = attachments?.[0];
  // Without a title the text line is left out as well, so a message to an unknown conversation
  // shows just the avatar and any thumbnail. The sender stands before the text only if
  // `describeMessage` returns one.
  return (
    <PersonNotice
      userId={ownerId}
      title={title}
      thumbnail={first && PICTURED.includes(mediaTypeOf(first)) ? <Thumbnail attachment={first} /> : undefined}
      onPress={() => onPress(conversationId, topicId)}
    >
      {title ? (
        <Text style={NOTICE_TEXT} numberOfLines={1}>
          {sender ? <Text style={{ color: TEXT_BLACK_PRIMARY }}>{`${sender}: `}</Text> : null}
          <RichContentText content={text} numberOfLines={1} style={NOTICE_TEXT} disabled />
        </Text>
      ) : null}
    </PersonNotice>
  );
}

const styles = StyleSheet.create({
  thumbnail: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderRadius: BORDER_RADIUS_MEDIUM },
  video: { ...FLATTEN_STYLES.centerAllContainer, backgroundColor: 'black' },
});
