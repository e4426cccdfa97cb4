/*
 * Shows the counts of a post or comment and lets the user react, change the reaction or share.
 * Until the user has reacted, a row of reactions is offered; afterwards a button with their own
 * takes its place, and a popup offers the others. A choice goes through one function that picks
 * the matching animation and then sends it as a feed or comment reaction. A shared animation lock
 * keeps a second action from starting while one is still running. The displayed state comes from
 * the store, so the bar switches from row to button only when the record there changes.
 */
import { memo, Suspense, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { useOperation } from 'common-components/registries';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { BORDER, getTemperatureColor, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, REACTION_BUTTON_ICON_SIZE_MEDIUM, REACTION_ICON_SIZE } from 'common-components/theme/dimensions';
import { motion } from 'common-components/theme/motion';
import { BODY2_TEXT, FILL_FULL_CENTER_ALL, ROW_CENTER_ALL_CONTAINER, SHADOW_5 } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { measure, nextFrame } from 'platform/layout';
import { lazyPart } from 'platform/scripts';
import { BouncePress } from 'platform/touch';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import { REACTION_LIKE, REACTION_MAP, REACTION_NEUTRAL, type ReactionType } from 'zelto-app-base/model/domain';
import { shortenNumber, toDegree } from 'zelto-app-base/model/numbers';
import { VISIBILITY_PUBLIC } from 'zelto-app-base/model/posts';
import { selectPostInfos, selectReactionInfo } from 'zelto-app-base/posts/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints, commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { circleOf, CLOSING_TIME, OPENING_TIME, ReactionChoice } from './ReactionChoice';
import { ReactionIcon } from './ReactionIcon';
import { getReactionColor, getReactionText } from './reactions';
import { ReactionSummary } from './ReactionSummary';

/**
 * Fetched when the popup is first drawn. The `Suspense` around it has no fallback, so nothing
 * appears in its place until the script has arrived.
 */
const ReactionPopup = lazyPart(() => import('./ReactionPopup').then((module) => module.ReactionPopup));

interface InteractionBarProps {
  /** Id of a post or a comment. */
  id: string;
  reactionButtonSize?: number;
  /** Whether the reaction can no longer be changed. */
  reactionDisabled?: boolean;
  shareButtonHidden?: boolean;
  /**
   * Hidden by default. When shown, it invites the user to write the first comment; as soon as
   * there are replies, their count appears regardless of this setting.
   */
  writeCommentButtonHidden?: boolean;
  /** The screen from which the details are opened. */
  componentId?: string;
  /** Called just before the reaction is sent. */
  onReactFeed?(type: ReactionType): void;
  onReactComment?(type: ReactionType): void;
  style?: StyleProp<ViewStyle>;
}

/** The largest button size at which all buttons fit into a bar of this width. */
export const fitReactionButtons = (width: number) => Math.min((0.7 * width - 7 * MARGIN_H) / 6, REACTION_BUTTON_ICON_SIZE_MEDIUM);

/**
 * Used both for the style of the leaving row and for the timer that ends it, so the two cannot
 * drift apart.
 */
const ROW_TIME = 250;

const selectRecord = (state: RootState, id: string) => selectPostInfos(state)?.get(id) ?? selectCommentInfos(state)?.get(id);

/** If a post and a comment have the same id, the post is used. */
function useRecord(id: string) {
  const record = useSelector((state: RootState) => selectRecord(state, id));
  // A record that points to a feed is a comment. For an unknown id both flags are false, so the
  // bar then behaves like one for a post that cannot be shared.
  const isComment = Boolean(record && 'feed' in record && record.feed);
  const canShare = Boolean(record && !isComment && 'visibility' in record && record.visibility === VISIBILITY_PUBLIC);
  return { ...selectReactionInfo(record), isComment, canShare };
}

/**
 * The callers pass positive numbers only: 1 takes the singular, 2 and more the plural.
 */
const countOf = (count: number, one: string, many: string) => `${shortenNumber(count)} ${count > 1 ? many : one}`.toLowerCase();

function Bar(props: InteractionBarProps) {
  const { id, reactionButtonSize = REACTION_BUTTON_ICON_SIZE_MEDIUM, reactionDisabled, componentId, style } = props;
  const { shareButtonHidden, writeCommentButtonHidden = true } = props;
  const { totalReplys = 0, numberOfShares = 0, heat, reaction, reactions, reactionMap, isComment, canShare } = useRecord(id);
  // The default applies only if the record has no list. An empty list is kept and means that no
  // reactions are offered.
  const types: readonly ReactionType[] = reactionMap ?? REACTION_MAP;
  // A neutral reaction counts as none, so the row of choices is shown again.
  const ownReaction = reaction && reaction !== REACTION_NEUTRAL ? reaction : undefined;

  const reactFeed = useOperation('reactFeed');
  const reactComment = useOperation('reactComment');
  const openFeedDetail = useOperation('openFeedDetail');
  const openShare = useOperation('openShare');
  const shareFeed = useOperation('shareFeed');

  const bar = useRef<View>(null);
  const [isRowLeaving, setRowLeaving] = useState(false);
  /** Position of the popup while it is open. */
  const [popup, setPopup] = useState<{ top: number; isClosing: boolean }>();
  // A ref and not state, because a second tap can come before the next render and must already see
  // the new value.
  const isAnimating = useRef(false);

  /** Blocks other actions until the animation ends. `done` is called even if the bar has been removed by then. */
  function animate(duration: number, done?: () => void) {
    isAnimating.current = true;
    setTimeout(() => {
      // Released before `done`, so that `done` may itself start an action.
      isAnimating.current = false;
      done?.();
    }, duration);
  }

  // The id belongs to this `Bar` for its whole life, so a delayed call still reaches the record
  // the user reacted to.
  function send(type: ReactionType) {
    if (isComment) {
      props.onReactComment?.(type);
      void reactComment(id, type);
    } else {
      props.onReactFeed?.(type);
      void reactFeed(id, type);
    }
  }

  // For the first reaction: the row shrinks for 250 ms, and only then is the reaction sent. Sent
  // earlier, the new state could replace the row with the button in the middle of the animation.
  function leaveRow(type: ReactionType) {
    if (isAnimating.current) return;
    setRowLeaving(true);
    animate(ROW_TIME, () =>
      nextFrame(() => {
        send(type);
        // the row comes back if the reaction is removed later
        setRowLeaving(false);
      }),
    );
  }

  async function openPopup() {
    // Requires an own reaction, so a tap on the heat or the summary does nothing while the row
    // with the same choices is still there.
    if (reactionDisabled || !types.length || popup || isAnimating.current || !ownReaction) return;
    // Locked before the wait, or a second tap during the measurement would open the popup again.
    // Each way out has to release the lock: directly if there is no measurement, otherwise through
    // `animate`.
    isAnimating.current = true;
    const place = await measure(bar.current);
    if (!place) {
      isAnimating.current = false;
      return;
    }
    setPopup({ top: place.pageY, isClosing: false });
    animate(OPENING_TIME);
  }

  // With a type, the reaction is sent in the next frame while the popup closes; without one, the
  // popup just closes.
  function closePopup(type?: ReactionType) {
    if (isAnimating.current) return;
    if (type) nextFrame(() => send(type));
    // The popup stays mounted with `isClosing` set, so that it can animate, and is removed after
    // `CLOSING_TIME`.
    setPopup((open) => open && { ...open, isClosing: true });
    animate(CLOSING_TIME, () => setPopup(undefined));
  }

  function pick(type: ReactionType) {
    // A topic can bring reactions of its own; the sound is played only for those in the standard
    // list.
    if (REACTION_MAP.some((each) => each === type)) SoundPlayer.playReactSound();
    // Three ways to send: the first reaction after the row has left, a change from the popup while
    // it closes, and a tap on the user's own button at once.
    if (!ownReaction) leaveRow(type);
    else if (popup) closePopup(type);
    else send(type);
  }

  const openDetails = () => openFeedDetail({ componentId, id, contentType: isComment ? 'comment' : 'feed' });
  const isSharable = canShare && !shareButtonHidden;
  // Grows with the buttons but never falls below 44: a size of 40 gives 52, while 30 would give 39
  // and is raised to 44. The popup uses the same value as its radius.
  const height = Math.max(1.3 * reactionButtonSize, 44);

  // A press shares directly, a long press opens the share choice. It is disabled under the open
  // popup, whose hint covers the panel.
  const shareButton = (
    <BouncePress
      disabled={Boolean(popup)}
      style={styles.button}
      onPress={() => void shareFeed({ feedId: id })}
      onLongPress={() => void openShare({ feedId: id })}
    >
      <MaterialCommunityIcons name="reply" size={REACTION_ICON_SIZE} color={TEXT_BLACK_SECONDARY} />
      <Text style={[styles.buttonText, { color: TEXT_BLACK_SECONDARY }]}>{commonLabels.share}</Text>
    </BouncePress>
  );

  // The panel holds one of four things: share and own reaction, the row of choices, share alone if
  // no reactions are offered, or nothing. Sharing is thus offered beside reactions only once the
  // user has reacted. A tap on the own button sends the same reaction again, or a like if the
  // topic no longer offers that type.
  return (
    <View ref={bar} style={style}>
      <View style={styles.counts}>
        {totalReplys > 0 || !writeCommentButtonHidden ? (
          <Touchable style={styles.count} onPress={openDetails}>
            <Text style={[BODY2_TEXT, styles.countText]}>
              {totalReplys > 0 ? countOf(totalReplys, commonLabels.comment, commonLabels.comments) : commonSentences.writeComment}
            </Text>
          </Touchable>
        ) : null}
        {numberOfShares > 0 ? (
          <Text style={[BODY2_TEXT, styles.countText, styles.count]}>
            {countOf(numberOfShares, commonLabels.share, commonLabels.shares)}
          </Text>
        ) : null}
        <View style={styles.space} />
        {heat !== undefined && heat >= 0 ? (
          <Touchable style={styles.count} onPress={() => void openPopup()}>
            <Text style={[BODY2_TEXT, { color: getTemperatureColor(heat) }]}>{toDegree(heat)}</Text>
          </Touchable>
        ) : null}
        <ReactionSummary reactions={reactions} onPress={() => void openPopup()} />
      </View>

      <View style={[ROW_CENTER_ALL_CONTAINER, styles.panel, { height }]}>
        {ownReaction ? (
          <>
            {isSharable ? shareButton : null}
            <BouncePress
              disabled={Boolean(popup)}
              aria-pressed
              style={styles.button}
              onPress={() => pick(types.includes(ownReaction) ? ownReaction : REACTION_LIKE)}
              onLongPress={() => void openPopup()}
            >
              <ReactionIcon name={ownReaction} size={REACTION_ICON_SIZE} />
              <Text style={[styles.buttonText, { color: getReactionColor(ownReaction) }]}>{getReactionText(ownReaction)}</Text>
            </BouncePress>
          </>
        ) : types.length ? (
          <View style={[ROW_CENTER_ALL_CONTAINER, isRowLeaving && styles.leaving]}>
            <ReactionChoice
              types={types}
              counts={reactions}
              size={reactionButtonSize}
              buttonStyle={[circleOf(reactionButtonSize), styles.circle, SHADOW_5]}
              countStyle={styles.badge}
              onPick={pick}
            />
          </View>
        ) : isSharable ? (
          shareButton
        ) : null}
        {popup ? (
          <View
            pointerEvents="none"
            style={[FILL_FULL_CENTER_ALL, styles.hint, popup.isClosing ? styles.fadingOut : styles.fadingIn]}
          >
            <Text style={styles.hintText}>{commonHints.selectReactionHint}</Text>
          </View>
        ) : null}
      </View>

      {popup ? (
        <Suspense>
          <ReactionPopup
            {...popup}
            types={types}
            counts={reactions}
            size={reactionButtonSize}
            radius={height}
            onPick={pick}
            onClose={() => closePopup()}
          />
        </Suspense>
      ) : null}
    </View>
  );
}

/**
 * The reactions to a post or comment, and buttons for the user's own. A reaction that is still being sent when the bar
 * changes to another post goes to the original one.
 */
export const InteractionBar = memo(function InteractionBar(props: InteractionBarProps) {
  // The key remounts `Bar` for each new id, so an open popup, a leaving row or the animation lock
  // is not carried over to another record.
  return <Bar key={props.id} {...props} />;
});

/**
 * The animated styles take their durations from the same constants as the timers in `Bar`. With a
 * longer style, the element would be removed or reset before its animation ends.
 */
const styles = StyleSheet.create({
  counts: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    paddingBottom: MARGIN_H / 2,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
  },
  count: { marginRight: MARGIN_H },
  countText: { color: TEXT_BLACK_SECONDARY },
  space: { flex: 1 },
  panel: { marginTop: MARGIN_H / 2 },
  button: { flex: 1, height: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  buttonText: { marginLeft: MARGIN_H, fontSize: 16 },
  circle: { backgroundColor: 'white' },
  badge: { top: 0, right: 0 },
  leaving: motion({ from: { opacity: 1, transform: 'scale(1)' }, to: { opacity: 0, transform: 'scale(0)' } }, ROW_TIME),
  hint: { backgroundColor: 'white' },
  fadingIn: motion({ from: { opacity: 0 }, to: { opacity: 1 } }, OPENING_TIME),
  fadingOut: motion({ from: { opacity: 1 }, to: { opacity: 0 } }, CLOSING_TIME),
  hintText: { fontSize: 12, color: TEXT_BLACK_SECONDARY },
});
