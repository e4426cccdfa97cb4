/*
 * Shows one message and, outside rooms, who has seen it and when. The screen passes the message id
 * on, and the inner component reads the message and its conversation from the store. The message
 * and the count of readers form the list's header, the readers its rows, and dots in the footer
 * hint at readers who aren't listed. In rooms the list stays empty and the title is left out.
 */
import { useCallback, useMemo } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ChatMessageRow } from 'common-components/chat/message/ChatMessageRow';
import { MessageStatusIcon } from 'common-components/chat/message/MessageStatusIcon';
import { AppIcon } from 'common-components/icons/AppIcon';
import { ContactRow } from 'common-components/people/ContactRow';
import { BADGE_COLOR, BLACK_60, TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, BOTTOM_GAP, MARGIN_H, MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_CENTER_ALL } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import type { Options } from 'platform/navigation';
import { isManagerRole, isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { isRoomManager, selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { countReaders } from 'zelto-app-base/chat/messages/model/status';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getDdMm, getHhMmDdMm, toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { MESSAGE_STATUS_SEEN } from 'zelto-app-base/model/messages';
import { numberToDecimal } from 'zelto-app-base/model/numbers';
import type { ChatMessage, MessageReceipt } from 'zelto-app-base/model/records';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { openUserPage } from 'zelto-app-base/people/openers';
import { selectUserId } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import type { RootState } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

interface MessageInfoPageProps {
  id: string;
}

/** Managers of a room can see deleted messages of normal members. */
function seesRevoked(state: RootState, { conversationId = '', ownerId }: ChatMessage): boolean {
  const conversation = selectConversations(state)?.get(conversationId);
  return (
    isRooms(conversation?.conversationType) &&
    isRoomManager(state, conversationId) &&
    !isManagerRole(lookUp(conversation?.managerMap ?? {}, ownerId))
  );
}

/**
 * Draws the message under its date, without reactions or the report, option and thread buttons.
 * The notice about hiding needs an expiry time and no topic: a message in a topic shows none even
 * if it expires.
 */
function Message({ message }: { message: ChatMessage }) {
  const { id, conversationId, topicId, createdTimeMs, expiryTime } = message;
  const revealRevokedContent = useSelector((state: RootState) => seesRevoked(state, message));
  return (
    <View style={styles.message}>
      <Text style={styles.date}>{getDdMm(createdTimeMs)}</Text>
      <ChatMessageRow
        messageId={id}
        conversationId={conversationId}
        reactionHidden
        reportButtonHidden
        optionButtonHidden
        mergeThreadButtonHidden
        revealRevokedContent={revealRevokedContent}
        style={styles.row}
      />
      {expiryTime && !topicId ? (
        <Text style={styles.expiry}>
          {sentences.messageWillHideAt}: {getHhMmDdMm(toMsFromIso8601(expiryTime))}
        </Text>
      ) : null}
    </View>
  );
}

/**
 * The icon is hidden from screen readers, as the heading beside it already says that the message
 * was seen. A missing count is shown as 0.
 */
function SeenTitle({ count = 0 }: { count?: number }) {
  const title = `${commonLabels.seenBy} ${numberToDecimal(count)} ${commonLabels.people}`;
  return (
    <View style={styles.seenTitle}>
      <View aria-hidden>
        <MessageStatusIcon status={MESSAGE_STATUS_SEEN} />
      </View>
      <Text role="heading" aria-level={2} style={styles.seenTitleText}>
        {title.toUpperCase()}
      </Text>
    </View>
  );
}

function MessageInfo({ id, componentId }: MessageInfoPageProps & { componentId: string }) {
  // Undefined until the store has the message. Nothing on this page requests it, so the spinner
  // stays until it arrives by another way.
  const message = useSelector((state: RootState) => selectMessages(state).get(id));
  const isInRoom = useSelector((state: RootState) =>
    isRooms(selectConversations(state)?.get(message?.conversationId ?? '')?.conversationType),
  );
  const userId = useSelector(selectUserId);
  // The empty fallback lets the hooks below run without a message. They can't be skipped, so the
  // check for a missing message has to come after them.
  const { ownerId, seenUsers, memberSeenCount = 0 } = message ?? {};
  // Leaves out the user and the author. If A, B and C have seen a message that B wrote and A is
  // looking at it, only C is listed. In rooms nobody is, even if there are receipts.
  const readers = useMemo(
    () => (isInRoom ? [] : Array.from(seenUsers?.values() ?? []).filter(({ id: reader }) => ![userId, ownerId].includes(reader))),
    [isInRoom, seenUsers, userId, ownerId],
  );
  // The time beside each name belongs to the receipt, not to the message. Pressing a row opens
  // that person's page from this screen.
  const renderReader = useCallback(
    (reader: MessageReceipt) => (
      <ContactRow
        id={reader.id}
        avatarSize={28}
        disabled={false}
        style={styles.reader}
        onPress={(readerId) => store.dispatch(openUserPage({ id: readerId, componentId }))}
      >
        <Text style={styles.time}>{getHhMmDdMm(reader.createdTimeMs)}</Text>
      </ContactRow>
    ),
    [componentId],
  );

  if (!message) {
    return (
      <View style={FULL_FLEX_CENTER_ALL}>
        <ActivityIndicator color={TEXT_BLACK_HINT_DISABLE} />
      </View>
    );
  }
  // Compares the receipts at hand, including those of the user and the author, with the reported
  // count: 3 receipts for a count of 5 show the dots, 5 for 5 don't. Without receipts the dots
  // appear whatever the count.
  const hasMoreReaders = !isInRoom && (!seenUsers?.size || seenUsers.size < memberSeenCount);
  // The number in the title comes from countReaders, not from the rows, so the two can differ
  // while some receipts are absent.
  return (
    <List
      data={readers}
      keyOf={(reader) => reader.id}
      renderItem={renderReader}
      estimatedItemSize={READER_HEIGHT}
      ListHeaderComponent={
        <>
          <Message message={message} />
          {isInRoom ? null : <SeenTitle count={countReaders(message)} />}
        </>
      }
      ListFooterComponent={
        <View style={styles.end}>
          {hasMoreReaders ? <AppIcon name="more-horizontal" size={24} color={TEXT_BLACK_HINT_DISABLE} /> : null}
        </View>
      }
    />
  );
}

/** A message and the people who have seen it. */
export class MessageInfoPage extends BaseScreen<MessageInfoPageProps> {
  /**
   * Called for the options, so the title label is read then and not when the module loads.
   */
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: { ...VISIBLE_TOP_BAR, title: { component: { name: 'TextTitle', passProps: { text: commonLabels.infoDetail } } } },
  });

  override render() {
    const { id, componentId } = this.props;
    return <MessageInfo id={id} componentId={componentId} />;
  }
}

/**
 * Both the list's estimate and the minimum height of a reader's row, so the two stay in step.
 */
const READER_HEIGHT = 44;

/**
 * The footer keeps its minimum height without the dots, which leaves a gap below the last reader.
 * The seen title may shrink, so a long translation wraps beside the icon.
 */
const styles = StyleSheet.create({
  message: { paddingHorizontal: MARGIN_H, paddingVertical: MARGIN_V },
  date: {
    ...FLATTEN_STYLES.captionText,
    alignSelf: 'center',
    paddingHorizontal: MARGIN_H,
    paddingVertical: MARGIN_V / 4,
    borderRadius: BORDER_RADIUS_LARGE,
    color: 'white',
    backgroundColor: BLACK_60,
  },
  row: { marginVertical: MARGIN_V },
  expiry: { ...FLATTEN_STYLES.captionText, color: BADGE_COLOR },
  seenTitle: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, padding: MARGIN_H_MEDIUM },
  seenTitleText: { ...FLATTEN_STYLES.subtitle2Text, flexShrink: 1, color: TEXT_BLACK_SECONDARY },
  reader: { minHeight: READER_HEIGHT, paddingHorizontal: MARGIN_H_MEDIUM, backgroundColor: 'white' },
  time: { ...FLATTEN_STYLES.captionText, marginLeft: MARGIN_H, color: TEXT_BLACK_SECONDARY },
  end: { alignItems: 'center', minHeight: BOTTOM_GAP, paddingTop: MARGIN_V },
});
