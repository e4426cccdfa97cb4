/*
 * Draws the row under a message bubble: a status icon where it applies, the time, and the buttons
 * once isSettled is true. MessageActions holds the ref to the row and gives Buttons a reply
 * callback, so that answering can also scroll this row into view. Buttons receives the whole set
 * of bubble props and chooses between a lone resend button for a failed message and react, reply
 * and report for other messages. The row's style and the exported ACTIONS_HEIGHT are built from
 * the same two constants, so change them together.
 */
import { useRef, type RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { FlatTextButton } from 'common-components/buttons/FlatTextButton';
import { scrollIntoView } from 'common-components/chat/offsetFrame';
import type { ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { TextReactionButton, type TextReactionButtonHandle } from 'common-components/reactions/TextReactionButton';
import { BADGE_COLOR, noteColor, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_200_STYLE } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import type { ReactionType } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_FAIL, MESSAGE_STATUS_SENDING } from 'zelto-app-base/model/messages';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';
import { MessageStatusIcon } from './MessageStatusIcon';

interface MessageActionsProps extends ChatMessageBubbleProps {
  reactionButton: RefObject<TextReactionButtonHandle | null>;
  /** Whether there has been time to draw less urgent parts. */
  isSettled: boolean;
}

function Buttons(props: MessageActionsProps & { onReply(): void }) {
  const { id, status, reactions, fontSizeMultiplier = 1, reactionButton, onReply } = props;
  const { onSelectReaction, onRequestOpenReactionSelector, onReplyButtonPress, onReportButtonPress, onResendButtonPress } = props;
  // Spread first into each text button, so a prop written after it, such as the textStyle of the
  // report button, replaces the shared one.
  const look = { upperCase: false, textStyle: styles.button };
  // Adds the message id to the chosen reaction. openSelector hands on this same function, so a
  // reaction picked in the selector arrives in the same form as one from the button.
  const react = (reaction: ReactionType) => onSelectReaction?.(reaction, { id });
  const openSelector = (request: ReactionSelectorRequest) =>
    onRequestOpenReactionSelector?.({ ...request, onSelectReaction: react, reactions, id });

  // A failed message can't be reacted to, answered or reported from here. Without a resend handler
  // nothing is drawn at all.
  if (status === MESSAGE_STATUS_FAIL) {
    if (!onResendButtonPress) return null;
    return (
      <FlatTextButton {...look} text={commonLabels.resend} tintColor={BADGE_COLOR} data={id} onPress={onResendButtonPress} />
    );
  }
  return (
    <>
      {props.reactionHidden ? null : (
        <TextReactionButton
          ref={reactionButton}
          reaction={props.lastReaction}
          // others don't have the message yet
          disabled={status === MESSAGE_STATUS_SENDING}
          onSelectReaction={react}
          onRequestOpenReactionSelector={openSelector}
        />
      )}
      {onReplyButtonPress ? (
        <FlatTextButton {...look} text={commonLabels.reply} tintColor={noteColor()} onPress={onReply} />
      ) : null}
      {onReportButtonPress ? (
        <FlatTextButton
          {...look}
          text={commonLabels.report}
          tintColor={noteColor(TEXT_BLACK_PRIMARY)}
          textStyle={[styles.button, { fontSize: FLATTEN_STYLES.captionText.fontSize! * fontSizeMultiplier }]}
          data={id}
          onPress={onReportButtonPress}
        />
      ) : null}
    </>
  );
}

/** The line below a message: status, time, and buttons to react and reply. */
export function MessageActions(props: MessageActionsProps) {
  const { id, ownerId, userId, conversationType, status, topicInfo, isSettled, onReplyButtonPress, onAdjustOffset } = props;
  const line = useRef<View>(null);
  function reply() {
    // The handler runs before the scrolling starts. The result of scrollIntoView is discarded, so
    // nothing waits for the scroll to end.
    onReplyButtonPress?.(id, topicInfo?.id);
    void scrollIntoView(line.current, onAdjustOffset);
  }
  // The icon needs a status, the user as author, and a conversation that isRooms doesn't match;
  // otherwise the row starts with the time.
  return (
    <View ref={line} style={styles.line}>
      {status && userId === ownerId && !isRooms(conversationType) ? <MessageStatusIcon status={status} size={18} /> : null}
      <TimeText time={props.createdTimeMs} initExpanded={false} detailWhenExpand style={styles.time} />
      {isSettled ? <Buttons {...props} onReply={reply} /> : null}
    </View>
  );
}

/**
 * A minimum, since the row wraps and can grow taller. ACTIONS_HEIGHT is 10 + 22 = 32, which
 * PassingMessage leaves free under its bubble in place of this row.
 */
const HEIGHT = 22;
/** Space for the reactions, which overlap the lower edge. */
const GAP = 10;
/** Height of the line below a message. */
export const ACTIONS_HEIGHT = GAP + HEIGHT;

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    minHeight: HEIGHT,
    marginTop: GAP,
    paddingLeft: MARGIN_H,
  },
  time: { fontSize: 12, color: noteColor(), ...FONT_WEIGHT_200_STYLE },
  button: FLATTEN_STYLES.captionText,
});
