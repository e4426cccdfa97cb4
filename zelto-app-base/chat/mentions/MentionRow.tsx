/*
 * Shows one mention as a message preview with a badge for unseen replies. The same id names the
 * conversation, the message and its thread, so it goes to the trigger, the item and the operations
 * alike. Pressing the row or asking for more replies opens the thread, the reply button opens it
 * with focus, and a chosen reaction is sent directly. Opening the reaction selector is left to the
 * parent.
 */
import { memo, useCallback, useMemo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { MessageListItem } from 'common-components/chat/list/MessageListItem';
import { MessagePreviewTrigger } from 'common-components/chat/list/MessagePreviewTrigger';
import type { ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { useOperation } from 'common-components/registries';
import { BADGE_COLOR } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Badge } from 'platform/kit';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import type { ReactionType } from 'zelto-app-base/model/domain';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import type { RootState } from 'zelto-app-base/store/types';
import { spokenLabels } from 'zelto-app-base/strings/common';

interface MentionRowProps {
  /** Id of the mention. A mention is a conversation with the id of the message that mentions the user. */
  id: string;
  activeOpacity?: number;
  style?: StyleProp<ViewStyle>;
  /**
   * Pass a stable function. The row is memoized, and a new function on each render of the parent
   * would make every row render again.
   */
  onRequestOpenReactionSelector(request: ReactionSelectorRequest): void;
}

/** A message that mentions the user, with its newest reply. A press opens the thread. */
export const MentionRow = memo(function MentionRow(props: MentionRowProps) {
  const { id, activeOpacity, style, onRequestOpenReactionSelector } = props;
  // Selects the number, not the thread, so other changes to the thread don't render the row
  // through this hook. A mention without a stored thread counts as 0.
  const unseenCount = useSelector((state: RootState) => selectMessageThreads(state).get(id)?.unseenCount ?? 0);
  const openChatThread = useOperation('openChatThread');
  const reactChatMessage = useOperation('reactChatMessage');
  // Makes both handlers together because they differ only in `autoFocus`. `as const` keeps
  // 'mention' a literal type, and `void` drops the operation's result so that the handlers return
  // nothing.
  const [open, reply] = useMemo(() => {
    const thread = { conversationId: id, repliedThreadId: id, source: { type: 'mention' } } as const;
    return [() => void openChatThread(thread), () => void openChatThread({ ...thread, autoFocus: true })];
  }, [openChatThread, id]);
  // Takes the id from the message that the item hands over, not from the row, so a reaction to a
  // displayed reply isn't sent to the mention.
  const react = useCallback(
    (reaction: ReactionType, message: { id: string }) => void reactChatMessage({ id: message.id, reaction }),
    [reactChatMessage],
  );

  // Used for both the badge and its spoken label, so that they give the same number.
  const unseenLabel = shortenNumberWithPlusIndicator(unseenCount);
  // The container of the badge is rendered even when nothing is unseen. Its minimum width reserves
  // the space, so the message keeps its width when a badge of up to 24 appears.
  return (
    <MessagePreviewTrigger
      conversationId={id}
      repliedThreadId={id}
      sendSeenEnable={false}
      longPressHapticFeedbackEnable
      soundEnabled
      activeOpacity={activeOpacity}
      style={[styles.row, style]}
      onPress={open}
    >
      <MessageListItem
        messageId={id}
        isThread
        maxVisibleCount={1}
        fakeReplyInputHidden={false}
        topicPickerHidden
        optionButtonHidden
        onReplyButtonPress={reply}
        onViewMoreReplies={open}
        onSelectReaction={react}
        onRequestOpenReactionSelector={onRequestOpenReactionSelector}
        style={FLATTEN_STYLES.fullFlex}
      />
      <View style={styles.mark}>
        {unseenCount > 0 ? (
          <View role="img" aria-label={`${unseenLabel} ${spokenLabels.unseen}`}>
            <Badge label={unseenLabel} backgroundColor={BADGE_COLOR} />
          </View>
        ) : null}
      </View>
    </MessagePreviewTrigger>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  mark: { minWidth: 24, alignItems: 'flex-end' },
});
