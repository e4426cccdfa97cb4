import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Ionicons } from 'common-components/icons/iconSets';
import { MediaView } from 'common-components/media/MediaView';
import { RichContentText } from 'common-components/richText/RichContentText';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, RATIO_SQUARE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import {
  CONVERSATION_TYPE_PM,
  MEDIA_TYPE_GIF,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_STICKER,
  MEDIA_TYPE_VIDEO,
  MEDIA_TYPE_WEB,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import type { NOTIFICATION_ACTION_CHAT } from 'zelto-app-base/model/notifications';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { notificationStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { TopNotificationFields } from './operations';
import { PersonNotice } from './PersonNotice';
import { NOTICE_TEXT, PICTURE_SIZE } from './styles';

type ChatMessage = TopNotificationFields[typeof NOTIFICATION_ACTION_CHAT];

/** The same in every language. */
const KIND_WORDS: Partial<Record<string, string>> = {
  [MEDIA_TYPE_IMAGE]: 'ảnh',
  [MEDIA_TYPE_STICKER]: 'sticker',
  [MEDIA_TYPE_GIF]: 'ảnh động',
  [MEDIA_TYPE_VIDEO]: 'video',
  [MEDIA_TYPE_WEB]: 'đường dẫn web',
};

const typeOf = ({ type = MEDIA_TYPE_IMAGE }: Attachment) => type;

/** What a message says, or what came with it. */
function textOf({ text, attachments = [] }: ChatMessage): string | undefined {
  const kind = attachments[0] && lookUp(KIND_WORDS, typeOf(attachments[0]));
  return kind ? notificationStrings.formatString(notificationStrings.sentSomeAttachments, attachments.length, kind) : text;
}

function Thumbnail({ attachment }: { attachment: Attachment }) {
  if (typeOf(attachment) !== MEDIA_TYPE_VIDEO) {
    return <MediaView source={attachment} ratio={RATIO_SQUARE} showLoading borderRadius={BORDER_RADIUS_MEDIUM} style={styles.thumbnail} />;
  }
  return (
    <View style={[styles.thumbnail, styles.video]}>
      <Ionicons name="ios-play-circle" size={25} color="white" />
    </View>
  );
}

const PICTURED: readonly string[] = [MEDIA_TYPE_IMAGE, MEDIA_TYPE_STICKER, MEDIA_TYPE_GIF, MEDIA_TYPE_VIDEO];

export interface ChatNotificationContentProps {
  content: ChatMessage;
  onPress(conversationId?: string, topicId?: string): void;
}

/** Somebody wrote to the user, alone or in a group. */
export function ChatNotificationContent({ content, onPress }: ChatNotificationContentProps) {
  const { ownerId, conversationId = '', topicId, attachments } = content;
  const knownName = useSelector((state: RootState) =>
    getPhoneBookName(ownerId, selectContacts(state), selectPhoneBook(state)),
  );
  const conversation = useSelector((state: RootState) => selectConversations(state)?.get(conversationId));
  const name = isBlank(knownName) ? commonLabels.zeltoUser : toInlineText(knownName);
  const isPrivate = conversation?.conversationType === CONVERSATION_TYPE_PM;
  const title = isPrivate ? name : toInlineText(conversation?.title) || commonLabels.chatGroup;
  const first = attachments?.[0];
  return (
    <PersonNotice
      userId={ownerId}
      title={conversation && title}
      thumbnail={first && PICTURED.includes(typeOf(first)) ? <Thumbnail attachment={first} /> : undefined}
      onPress={() => onPress(conversationId, topicId)}
    >
      {conversation ? (
        <Text style={NOTICE_TEXT} numberOfLines={1}>
          {isPrivate ? null : <Text style={{ color: TEXT_BLACK_PRIMARY }}>{`${name}: `}</Text>}
          <RichContentText content={textOf(content)} style={NOTICE_TEXT} disabled />
        </Text>
      ) : null}
    </PersonNotice>
  );
}

const styles = StyleSheet.create({
  thumbnail: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderRadius: BORDER_RADIUS_MEDIUM },
  video: { ...FLATTEN_STYLES.centerAllContainer, backgroundColor: 'black' },
});
