/*
 * Draws the bubble of a comment: a header with author, time and chat button, then the text, then a
 * link if the attachments hold one. The whole bubble is one touchable that reacts to a long press,
 * while the smaller parts inside take their own presses. Each part is left out if its data is
 * missing, so a comment may consist of little more than the header. As in the row of actions, the
 * chat button waits for a spare moment.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { LinkPreview } from 'common-components/links/LinkPreview';
import { WebLinkButton } from 'common-components/links/WebLinkButton';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { UserName } from 'common-components/people/UserName';
import { useOperation } from 'common-components/registries';
import { RichContentText } from 'common-components/richText/RichContentText';
import { BORDER, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H } from 'common-components/theme/dimensions';
import { TimeText } from 'common-components/time/TimeText';
import { Touchable } from 'common-components/touch/Touchable';
import { useSpareMoment } from 'platform/idle';
import { toWebAddress } from 'zelto-app-base/model/addresses';
import { getMediaFromAttachments, getWebFromAttachments } from 'zelto-app-base/model/attachments';
import { DeviceInfo, deviceToString } from 'zelto-app-base/model/device';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { SharedCommentProps } from './CommentItem';
import { BUBBLE_GAP, CHAT_BUTTON_SIZE, commentStyles } from './commentStyles';

/**
 * Starts a chat with the author and passes the comment along as the source of the request.
 */
function ChatButton({ id, ownerId }: { id: string; ownerId: string }) {
  const requestChat = useOperation('requestChat');
  const isSpare = useSpareMoment();
  // The empty view has the same style and therefore the same size, so the name beside it doesn't
  // wrap differently once the button appears. The return stands after the hooks, which must run in
  // the same order on each render.
  if (!isSpare) return <View style={styles.chat} />;
  return (
    <LoginGuard>
      <Touchable
        accessibilityLabel={commonLabels.chat}
        style={styles.chat}
        hitSlop={12}
        onPress={() => void requestChat({ id: ownerId, source: { type: 'comment', id } })}
      >
        <AppIcon name="wumbix-outline" size={16} color={TEXT_BLACK_SECONDARY} />
      </Touchable>
    </LoginGuard>
  );
}

function CommentLink({ comment: { id, attachments } }: Pick<CommentBubbleProps, 'comment'>) {
  const openWebScreen = useOperation('openWebScreen');
  // The address from the attachments is converted first, and what comes out is used both for
  // display and for opening. Without a result nothing is drawn.
  const link = toWebAddress(getWebFromAttachments(attachments)?.url);
  if (!link) return null;
  // Shared by both forms of the link, so they open the same address for the same comment.
  const press = { link, onPress: () => openWebScreen(id, link) };
  // A comment with media already has a picture, so its link shrinks to a button. A link on its own
  // gets the full preview.
  if (getMediaFromAttachments(attachments)) return <WebLinkButton {...press} style={styles.linkButton} />;
  return <LinkPreview {...press} style={styles.link} />;
}

interface CommentBubbleProps extends Pick<SharedCommentProps, 'leftBubbleStyle'> {
  comment: CommentInfo;
}

/** Author, time and text of a comment. A long press opens its options. */
export function CommentBubble({ comment, leftBubbleStyle }: CommentBubbleProps) {
  // An anonymous comment shows neither time nor device, unless it is an editor's choice. A missing
  // owner doesn't count as anonymous, so the time is shown then.
  const { id, owner, message, createdTimeMs, device, editorChoice } = comment;
  // Nobody can chat with themselves, so the chat button is left out for the user's own comments.
  // It also needs the id of an owner.
  const isOwn = useSelector((state: RootState) => selectUserId(state) === owner?.id);
  const showCommentOptions = useOperation('showCommentOptions');
  // If there is a name, it follows the time after a dot, on the same line.
  const deviceName = deviceToString(device);
  return (
    <Touchable
      accessibilityRole="none"
      activeOpacity={0.9}
      hitSlop={null}
      // keyboard users open the options with the button below
      focusable={false}
      style={[commentStyles.bubble, leftBubbleStyle, styles.bubble]}
      onLongPress={() => showCommentOptions(id)}
    >
      <View style={styles.header}>
        <View style={styles.names}>
          <UserName userId={owner?.id} name={owner?.name} numberOfLines={2} style={commentStyles.name} />
          {editorChoice || !owner?.anonymous ? (
            <TimeText time={createdTimeMs} style={commentStyles.time}>
              {deviceName ? ` · ${toInlineText(deviceName)}` : null}
            </TimeText>
          ) : null}
        </View>
        {owner?.id && !isOwn ? <ChatButton id={id} ownerId={owner.id} /> : null}
      </View>
      {isBlank(message) ? null : <RichContentText content={message?.trim()} style={commentStyles.text} />}
      <CommentLink comment={comment} />
    </Touchable>
  );
}

/**
 * The names take up the free width and may shrink, which keeps the chat button at the right edge.
 * The preview's minimum of half the screen stops a short comment from squeezing it; that width is
 * worked out once, when the module loads.
 */
const styles = StyleSheet.create({
  bubble: { gap: BUBBLE_GAP },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: MARGIN_H },
  names: { flexShrink: 1, flexGrow: 1 },
  link: {
    minWidth: DeviceInfo.screenWidth / 2,
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
    overflow: 'hidden',
  },
  linkButton: { alignSelf: 'flex-end' },
  chat: { width: CHAT_BUTTON_SIZE, height: CHAT_BUTTON_SIZE, padding: 4 },
});
