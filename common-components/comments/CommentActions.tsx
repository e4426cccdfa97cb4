/*
 * Puts a row of buttons and a summary of the reactions below the content passed in as children.
 * Presses go out through registered operations or the parent's callbacks, and a reaction comes
 * back to react() whether it was chosen on the button or in the parent's selector. The summary has
 * no selector of its own: it reaches the one of the reaction button through a ref. Until there is
 * a spare moment, an empty line of the same minimum height stands in for the row.
 */
import { useRef, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { LoginGuard } from 'common-components/login/LoginGuard';
import type { ReactionSelectorRequest } from 'common-components/reactions/ReactionSelector';
import { ReactionSummary } from 'common-components/reactions/ReactionSummary';
import { TextReactionButton, type TextReactionButtonHandle } from 'common-components/reactions/TextReactionButton';
import { useOperation } from 'common-components/registries';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, PADDING_H, REACTION_STATISTIC_SIZE_SMALL } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { useSpareMoment } from 'platform/idle';
import { REACTION_LIKE, type ReactionType } from 'zelto-app-base/model/domain';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import type { SharedCommentProps } from './CommentItem';
import { ACTIONS_HEIGHT } from './commentStyles';

/**
 * A text button behind the login guard, used for replying and reporting. The options button is
 * drawn without that guard.
 */
function TextButton({ text, onPress }: { text: string; onPress(): void }) {
  return (
    <LoginGuard>
      <Touchable style={styles.button} hitSlop={BUTTON_MARGIN} onPress={onPress}>
        <Text style={styles.text}>{text}</Text>
      </Touchable>
    </LoginGuard>
  );
}

interface CommentActionsProps extends Pick<SharedCommentProps, 'onRequestOpenReactionSelector'> {
  comment: CommentInfo;
  /** The content of the comment. */
  children: ReactNode;
  /**
   * Carries no arguments, so the parent has to know which comment this row belongs to.
   */
  onReply(): void;
}

/** Shows the reactions on a comment, and below it the buttons to react and reply. */
export function CommentActions({ comment, children, onReply, onRequestOpenReactionSelector }: CommentActionsProps) {
  const { id, owner, reactions, interact } = comment;
  // The comparison is made inside the selector, so the row is drawn again only when the answer
  // changes. The report button is left out for the user's own comments, and also if the author is
  // a friend or connected.
  const isOwn = useSelector((state: RootState) => selectUserId(state) === owner?.id);
  const reactComment = useOperation('reactComment');
  const reportComment = useOperation('reportComment');
  const showCommentOptions = useOperation('showCommentOptions');
  // Filled once the buttons are drawn. The summary appears together with them, so a press on it
  // finds the handle.
  const reactionButton = useRef<TextReactionButtonHandle>(null);
  // buttons are the most expensive part of a row, and not needed during fast scrolling
  const isDrawn = useSpareMoment();

  // The sound plays at once, without waiting for the request, whose result is not used here.
  function react(type: ReactionType) {
    SoundPlayer.playReactSound();
    void reactComment(id, type);
  }
  // Adds to the button's request what a selector outside this row needs: the comment's id, its
  // current reactions and the way back to react(). This lets a parent show one selector for many
  // rows. If the parent offers none, the press counts as a like, so it is not lost.
  function openSelector(request: ReactionSelectorRequest) {
    if (onRequestOpenReactionSelector) {
      onRequestOpenReactionSelector({ ...request, id, reactions, onSelectReaction: react });
    } else {
      react(REACTION_LIKE);
    }
  }
  return (
    <View style={styles.content}>
      {children}
      {isDrawn ? (
        <View style={styles.line}>
          <View style={styles.buttons}>
            <TextReactionButton
              ref={reactionButton}
              reaction={interact?.lastReaction}
              style={styles.button}
              onSelectReaction={react}
              onRequestOpenReactionSelector={openSelector}
            />
            <TextButton text={commonLabels.reply} onPress={onReply} />
            {isOwn || owner?.isFriend || owner?.connect ? null : (
              <TextButton text={commonLabels.report} onPress={() => reportComment({ id })} />
            )}
            <Touchable
              accessibilityLabel={spokenLabels.options}
              style={styles.button}
              hitSlop={BUTTON_MARGIN}
              onPress={() => showCommentOptions(id)}
            >
              <AppIcon name="more-vertical" size={12} color={TEXT_BLACK_SECONDARY} />
            </Touchable>
          </View>
          <ReactionSummary
            reactions={reactions}
            size={REACTION_STATISTIC_SIZE_SMALL}
            style={styles.summary}
            onPress={() => reactionButton.current?.onOpenReactionSelections()}
          />
        </View>
      ) : (
        <View style={styles.line} />
      )}
    </View>
  );
}

/**
 * Widens the touch area of the small buttons. Like the styles below, it can stand after the
 * components because they read it only when they are drawn.
 */
const BUTTON_MARGIN = { top: 8, bottom: 8, left: 4, right: 4 };

/**
 * The line and its buttons share ACTIONS_HEIGHT, so the list hardly moves when the buttons replace
 * the empty line. It is a minimum and not a fixed height because the buttons may wrap on a narrow
 * bubble.
 */
const styles = StyleSheet.create({
  content: { alignSelf: 'flex-start', maxWidth: '100%' },
  line: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', minHeight: ACTIONS_HEIGHT },
  // on the lower edge, beside the buttons even if the comment is short
  summary: {
    marginTop: -8,
    marginRight: MARGIN_H,
    paddingHorizontal: 3,
    borderRadius: 20,
    backgroundColor: 'white',
    ...FLATTEN_STYLES.shadow3,
  },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1, columnGap: MARGIN_H, paddingHorizontal: PADDING_H / 2 },
  button: { minHeight: ACTIONS_HEIGHT, minWidth: 36, justifyContent: 'center', paddingHorizontal: PADDING_H / 2 },
  text: { ...FLATTEN_STYLES.captionText, ...FONT_WEIGHT_500_STYLE, color: TEXT_BLACK_SECONDARY },
});
