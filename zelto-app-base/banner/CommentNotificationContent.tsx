/*
 * Draws the banner for a reply or a mention: the person's name as the title and, below it, what
 * they did. The notification's type decides both the sentence and the kind of content that a press
 * opens.
 */
import { upperFirst } from 'es-toolkit';
import { Text } from 'react-native';
import { useSelector } from 'react-redux';
import { describeActivity } from 'common-components/notifications/activity';
import { type NOTIFICATION_ACTION_NOTIFY, WRITTEN_IN } from 'zelto-app-base/model/notifications';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectPersonName } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import type { TopNotificationFields } from './operations';
import { PersonNotice } from './PersonNotice';
import { NOTICE_TEXT } from './styles';

interface CommentNotificationContentProps {
  content: TopNotificationFields[typeof NOTIFICATION_ACTION_NOTIFY];
  /** Receives the post or the answered comment (`threadId`) and the new comment in it (`contentId`). */
  onPress(threadId?: string, contentId?: string, contentType?: 'feed' | 'comment'): void;
}

/** Someone replied to the user or mentioned them. */
export function CommentNotificationContent({ content, onPress }: CommentNotificationContentProps) {
  // A missing type becomes an empty string, because both lookups below need a string.
  const { type = '', ownerId, ownerName, threadId, contentId } = content;
  // Read through the store, so the title changes if the name does while the banner is on screen.
  const name = useSelector((state: RootState) => selectPersonName(state, ownerId, ownerName));
  // `WRITTEN_IN` returns undefined for a type that it doesn't list, so `onPress` has to work
  // without a content type. The sentence is capitalised here because it stands alone on its line.
  return (
    <PersonNotice userId={ownerId} title={toInlineText(name)} onPress={() => onPress(threadId, contentId, WRITTEN_IN.get(type))}>
      <Text style={NOTICE_TEXT} numberOfLines={1}>
        {upperFirst(describeActivity({ type }).text)}
      </Text>
    </PersonNotice>
  );
}
