/*
 * Renders a conversation as a row with picture, title, last message, activity time and unseen
 * mark, and also as a cheap text version for fast scrolling. The full row takes an id, collects
 * what it needs from the store with a single selector and hands it to its parts as props. Whether
 * a tap opens the conversation or toggles its selection depends on the editing flags in the store.
 * The text version reads the store without subscribing, and its sizes come from the same
 * constants, so that the texts don't jump when one version replaces the other.
 */
import { memo, useEffect, useEffectEvent } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { shallowEqual, useSelector, useStore } from 'react-redux';
import { MessagePreviewTrigger } from 'common-components/chat/list/MessagePreviewTrigger';
import { NotificationButton } from 'common-components/chat/NotificationButton';
import { AvatarGroup } from 'common-components/people/AvatarGroup';
import { UserName } from 'common-components/people/UserName';
import { useOperation } from 'common-components/registries';
import { BADGE_COLOR, BORDER, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { AVATAR_SIZE_CONVERSATION, MARGIN_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { textClass, viewClass } from 'platform/components/classes';
import { Badge } from 'platform/kit';
import { isRequested } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations, selectPartnerId } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { CONVERSATION_TYPE_GROUPS } from 'zelto-app-base/model/domain';
import { getLastMessage, isValidContact } from 'zelto-app-base/model/names';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import type { ChatMessage, ConversationInfo } from 'zelto-app-base/model/records';
import { extractPeopleTags, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook, selectShownName } from 'zelto-app-base/people/selectors';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import { ConversationAvatar } from './ConversationAvatar';
import { LastMessageLine } from './LastMessageLine';
import { getActivityTime } from './model/listing';
import { summarize } from './model/summary';
import { CHECK_WIDTH, SelectionCheck } from './SelectionCheck';
import { isChoosing, isConversationListEditing, isIncognitoListEditing, selectConversationSelections } from './selectors';

/**
 * The minimum height of a full row, the exact height of its placeholder and the estimate given to
 * the list. Keep the three tied to this constant, or the content shifts when rows are swapped.
 */
export const ROW_HEIGHT = AVATAR_SIZE_CONVERSATION + 3 * PADDING_V;

/**
 * A private conversation is named after its partner, whose name UserName finds by id. Others show
 * their own title, or a general label if nothing is left of it as inline text.
 */
function Title({ conversation, partnerId, isUnseen }: { conversation: ConversationInfo; partnerId?: string; isUnseen: boolean }) {
  const look = [styles.title, isUnseen && FONT_WEIGHT_500_STYLE];
  if (partnerId) return <UserName userId={partnerId} numberOfLines={1} disabled style={look} />;
  return (
    <Text numberOfLines={1} style={[look, ONE_LINE_TEXT]}>
      {toInlineText(conversation.title) || commonLabels.chatGroup}
    </Text>
  );
}

/**
 * The number alone wouldn't tell a screen reader user what is counted, so the view is presented as
 * an image with a spoken label.
 */
function UnseenBadge({ count }: { count: number }) {
  const label = shortenNumberWithPlusIndicator(count);
  return (
    <View role="img" aria-label={`${label} ${spokenLabels.unseen}`}>
      <Badge label={label} backgroundColor={BADGE_COLOR} />
    </View>
  );
}

interface BottomLineProps {
  conversation?: ConversationInfo;
  userId: string | null | undefined;
  time: number;
  isUnseen: boolean;
}

/** The members who have the conversation open, and the time of the last activity. */
function BottomLine({ conversation, userId, time, isUnseen }: BottomLineProps) {
  // Leaves out the user, who would otherwise appear in the row after opening the conversation.
  // With the active ids a, the user and b, the group shows a and b. If nobody else is there, the
  // group isn't rendered.
  const activeIds = conversation ? [...conversation.activeUsers.keys()].filter((id) => id !== userId) : [];
  return (
    <View style={styles.bottom}>
      {activeIds.length ? (
        <View style={styles.active}>
          <AvatarGroup ids={activeIds} avatarSize={18} numberOfAvatars={10} />
        </View>
      ) : null}
      <TimeText time={time} disabled style={[styles.time, isUnseen && FONT_WEIGHT_500_STYLE]} />
    </View>
  );
}

/**
 * Loads the partner's full profile once if only their name is known. Without it their online status would be missing.
 */
function useWholeProfile(partnerId: string | undefined) {
  // The store is read only inside the effect, so there is no subscription and changed contacts
  // don't render the row through this hook.
  const { getState } = useStore<RootState>();
  const getUserProfiles = useOperation('getUserProfiles');
  const complete = useEffectEvent(() => {
    if (partnerId && !isValidContact(selectContacts(getState())?.get(partnerId))) void getUserProfiles({ ids: [partnerId] });
  });
  // The empty dependency list limits this to the time after mounting. Later renders don't repeat
  // the request, even if the profile hasn't arrived.
  useEffect(() => complete(), []);
}

/** All data of a row. One selector for each row is faster than several. */
function selectRow(state: RootState, id: string) {
  const conversation = selectConversations(state)?.get(id);
  const thread = selectMessageThreads(state).get(id);
  // Two questions are answered from the two flags. isSelecting is true in either mode and changes
  // what a tap does. isVisible shows the check only if the conversation belongs to the list being
  // edited: while the ignored list is edited, a requested conversation gets a check and an
  // accepted one doesn't. A conversation that isn't found counts as accepted.
  const isEditing = isConversationListEditing(state);
  const isIncognitoEditing = isIncognitoListEditing(state);
  // The object is new at each call, and the caller compares it field by field. Put only primitives
  // and objects from the store in here: an array or object built on the spot would look changed
  // after each store update and render all rows.
  return {
    userId: selectUserId(state),
    conversation,
    partnerId: selectPartnerId(state, id),
    unseenCount: thread?.unseenCount ?? 0,
    lastMessage: getLastMessage(thread, selectMessages(state)),
    isSelecting: isEditing || isIncognitoEditing,
    isVisible: conversation && isRequested(conversation) ? isIncognitoEditing : isEditing,
    isSelected: selectConversationSelections(state)?.has(id) ?? false,
  };
}

interface ConversationRowProps {
  id: string;
  style?: StyleProp<ViewStyle>;
  activeOpacity?: number;
  /**
   * Not called while conversations are being selected, since the tap then toggles the row.
   */
  onPress?(id: string): void;
}

/** A private or group conversation in the Messages tab. */
export const ConversationRow = memo(function ConversationRow({ id, style, activeOpacity, onPress }: ConversationRowProps) {
  const toggleSelection = useOperation('toggleConversationSelection');
  const row = useSelector((state: RootState) => selectRow(state, id), shallowEqual);
  const { userId, conversation, partnerId, unseenCount, lastMessage, isSelecting, isVisible, isSelected } = row;

  useWholeProfile(partnerId);

  const isUnseen = unseenCount > 0;
  // Picture and title need either a partner or a group. A private conversation without a known
  // partner id shows neither, but still its last message and time. The value may be the partner id
  // itself, which is fine as it serves only as a condition.
  const isTitled = conversation && (partnerId || conversation.conversationType === CONVERSATION_TYPE_GROUPS);
  // While conversations are being selected, the row presents itself as a checkbox, in line with
  // what a tap then does. A muted conversation shows its notification button in place of the
  // count, so unseen messages there are marked only by the heavier text.
  return (
    <MessagePreviewTrigger
      conversationId={id}
      sendSeenEnable={false}
      soundEnabled
      activeOpacity={activeOpacity}
      hitSlop={null}
      style={[styles.row, style]}
      {...(isSelecting && { accessibilityRole: 'checkbox', 'aria-checked': isSelected })}
      onPress={() => (isSelecting ? void toggleSelection(id) : onPress?.(id))}
    >
      <SelectionCheck isVisible={isVisible} isSelected={isSelected} />
      {isTitled ? <ConversationAvatar conversation={conversation} partnerId={partnerId} /> : null}
      <View style={styles.body}>
        {isTitled ? <Title conversation={conversation} partnerId={partnerId} isUnseen={isUnseen} /> : null}
        <LastMessageLine conversation={conversation} message={lastMessage} userId={userId} isUnseen={isUnseen} />
        <BottomLine
          conversation={conversation}
          userId={userId}
          time={getActivityTime(conversation ?? {}, lastMessage)}
          isUnseen={isUnseen}
        />
      </View>
      <View style={styles.mark}>
        {conversation?.settings.muteInMs ? (
          <NotificationButton id={id} muteInMs={conversation.settings.muteInMs} size={20} />
        ) : (
          isUnseen && <UnseenBadge count={unseenCount} />
        )}
      </View>
    </MessagePreviewTrigger>
  );
});

/** A line on screen shows no more characters than this. */
const LONGEST_LINE = 60;

/**
 * Without a message, null is passed on, and a missing text stays undefined, which leaves the line
 * empty. A text of 200 characters is cut to 60: the placeholder's lines aren't clipped, so the
 * browser would otherwise lay out and paint the part beyond the screen as well.
 */
function wordLastMessage(state: RootState, message: ChatMessage | null): string | undefined {
  const { text } = extractPeopleTags(message && summarize(message), selectContacts(state), selectPhoneBook(state));
  return text?.slice(0, LONGEST_LINE);
}

/** Simple text-only placeholder for a row while the list scrolls fast. */
export function PassingConversation({ id }: { id: string }) {
  // Takes a snapshot of the state instead of subscribing, which would cost time for each row that
  // flies by. A change in the store therefore isn't visible here until the next render.
  const { getState } = useStore<RootState>();
  const state = getState();
  const conversation = selectConversations(state)?.get(id);
  const partnerId = selectPartnerId(state, id);
  const thread = selectMessageThreads(state).get(id);
  const isUnseen = Boolean(thread?.unseenCount);
  // Plain elements with prepared classes, so that no styles have to be worked out for each row.
  // The time is left out, but the padding still reserves its height.
  return (
    <div className={isChoosing(state) ? passing.chosenRow : passing.row}>
      <div className={passing.picture} />
      <div className={isUnseen ? passing.unseenTitle : passing.title}>
        {partnerId ? selectShownName(state, partnerId) : toInlineText(conversation?.title) || commonLabels.chatGroup}
      </div>
      <div className={passing.line}>{wordLastMessage(state, getLastMessage(thread, selectMessages(state)))}</div>
    </div>
  );
}

/**
 * A minimum instead of a fixed height, so that taller content stretches the row and isn't cut off.
 */
const ROW: ViewStyle = {
  flexDirection: 'row',
  alignItems: 'center',
  minHeight: ROW_HEIGHT,
  paddingHorizontal: MARGIN_H,
  backgroundColor: 'white',
};
/**
 * Shared by the full row and the placeholder. The line height must stay equal to the height in
 * PASSING_LINE, or the titles of the two versions won't line up.
 */
const TITLE: TextStyle = { ...FLATTEN_STYLES.subtitle1Text, lineHeight: 22, color: TEXT_BLACK_PRIMARY };
const BODY: ViewStyle = { flex: 1, marginHorizontal: MARGIN_H };
/**
 * The full row centers two lines of 22 and this one, 64 in all. The placeholder gets the same
 * position from its top padding: if ROW_HEIGHT were 84, that would be (84 - 44 - 20) / 2 = 10.
 */
const TIME_HEIGHT = 20;

/** Uses block layout, because the browser renders it twice as fast as flex boxes. */
const PASSING_ROW: ViewStyle = {
  display: 'block' as 'flex',
  height: ROW_HEIGHT,
  paddingTop: (ROW_HEIGHT - 2 * 22 - TIME_HEIGHT) / 2,
  paddingLeft: AVATAR_SIZE_CONVERSATION + 2 * MARGIN_H,
  backgroundColor: 'white',
};
/** No clipping, because each clipped line would need its own layer. The list ends at the edge of the screen anyway. */
const PASSING_LINE = { display: 'block', height: 22, lineHeight: 22, whiteSpace: 'nowrap' } as unknown as TextStyle;

/**
 * Created once when the module loads. PASSING_LINE is spread last, so that its display, height and
 * line height win over those of the text styles. The picture is positioned absolutely and takes no
 * room in the block layout, so the row's left padding of one avatar and two margins keeps the
 * texts clear of it. In chosenRow the texts move further by the width of the check.
 */
const passing = {
  row: viewClass(PASSING_ROW),
  chosenRow: viewClass({ ...PASSING_ROW, paddingLeft: AVATAR_SIZE_CONVERSATION + 2 * MARGIN_H + CHECK_WIDTH }),
  picture: viewClass({
    position: 'absolute',
    left: MARGIN_H,
    top: (ROW_HEIGHT - AVATAR_SIZE_CONVERSATION) / 2,
    width: AVATAR_SIZE_CONVERSATION,
    height: AVATAR_SIZE_CONVERSATION,
    borderRadius: AVATAR_SIZE_CONVERSATION / 2,
    backgroundColor: BORDER,
  }),
  title: textClass({ ...TITLE, ...PASSING_LINE }),
  unseenTitle: textClass({ ...TITLE, ...FONT_WEIGHT_500_STYLE, ...PASSING_LINE }),
  line: textClass({ ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_SECONDARY, ...PASSING_LINE }),
};

/**
 * The automatic margin pushes the time to the right edge when no active members stand before it.
 * The mark keeps its width even when empty, so that a narrow badge doesn't shift the texts as it
 * comes and goes.
 */
const styles = StyleSheet.create({
  row: ROW,
  body: BODY,
  title: TITLE,
  bottom: { flexDirection: 'row', alignItems: 'center', minHeight: TIME_HEIGHT },
  active: { flex: 1, overflow: 'hidden' },
  time: { ...FLATTEN_STYLES.captionText, marginLeft: 'auto', color: TEXT_BLACK_SECONDARY },
  mark: { minWidth: 24, alignItems: 'flex-end' },
});
