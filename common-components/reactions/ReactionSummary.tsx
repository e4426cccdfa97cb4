/*
 * Shows the icons of the reactions given so far with their total, and nothing when there are none.
 * The counts are kept in state and compared with the props during rendering, which reveals a rise
 * in the total. Such a gain is stored and drawn over the summary for a fixed time, after which its
 * view asks for its own removal.
 */
import { isEqual, pick, sum } from 'es-toolkit';
import { memo, useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { HIT_SLOP, MARGIN_H } from 'common-components/theme/dimensions';
import { motion } from 'common-components/theme/motion';
import { FILL_FULL_CENTER_ALL, FONT_WEIGHT_500_STYLE, ROW_CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { commonSentences } from 'zelto-app-base/strings/common';
import { ReactionButton } from './ReactionButton';

interface ReactionSummaryProps {
  /** If undefined, the previous counts stay. */
  reactions?: ReactionCounts;
  lastReactUserId?: string;
  /** Drawn as a border between overlapping icons. */
  parentBackgroundColor?: string;
  /** Whether new reactions are animated. */
  enableAnimation?: boolean;
  size?: number;
  style?: StyleProp<ViewStyle>;
  onPress?(): void;
}

/**
 * An increase to animate: total is the number of added reactions, not the new sum.
 */
interface Gain {
  total: number;
  type: ReactionType;
  userId?: string;
}

/** 350 ms to appear, 900 ms to stay and 250 ms to disappear. */
const WHOLE_TIME = 1500;
const LIFTED_SIZE = 32;

/**
 * Follows the order of REACTION_MAP, whatever the order of the counts, and drops types with 0 or
 * no count.
 */
const listOf = (counts: ReactionCounts) => REACTION_MAP.filter((type) => (counts[type] ?? 0) > 0);
const totalOf = (counts: ReactionCounts) => sum(listOf(counts).map((type) => counts[type] ?? 0));

/** The new reaction rises out of the summary and turns into the picture of the person who reacted. */
function GainView({ gain, size, onEnd }: { gain: Gain; size: number; onEnd(): void }) {
  // The caller passes a new function on each render. The effect event calls the latest one without
  // restarting the timer, so the gain ends on time even if the summary renders again.
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    const timer = setTimeout(end, WHOLE_TIME);
    return () => clearTimeout(timer);
  }, []);
  return (
    <>
      <View aria-hidden style={[FILL_FULL_CENTER_ALL, styles.gain]}>
        <Text style={[styles.gainText, { fontSize: 0.8 * size }]}>{`+${gain.total}`}</Text>
      </View>
      <View aria-hidden pointerEvents="none" style={styles.lifted}>
        <View style={gain.userId ? styles.turningFace : undefined}>
          <ReactionButton reaction={gain.type} size={LIFTED_SIZE} />
        </View>
        {gain.userId ? (
          <View style={[FILL_FULL_CENTER_ALL, styles.turningAvatar]}>
            <UserAvatar userId={gain.userId} size={LIFTED_SIZE} disabled />
          </View>
        ) : null}
      </View>
    </>
  );
}

/** The number of reactions, and their types. */
export const ReactionSummary = memo(function ReactionSummary(props: ReactionSummaryProps) {
  const { reactions, lastReactUserId, parentBackgroundColor = 'white', enableAnimation, size = 16, style, onPress } = props;
  // Reduced to the types in REACTION_MAP, so a change in any other key doesn't count as a
  // difference. The first counts are stored directly and so never animate.
  const [counts, setCounts] = useState<ReactionCounts>(() => pick(reactions ?? {}, REACTION_MAP));
  const [gain, setGain] = useState<Gain>();

  // Missing reactions fall back to the stored counts, so the comparison below finds no change.
  const newCounts = reactions ? pick(reactions, REACTION_MAP) : counts;
  // Setting state while rendering makes React render again at once with the new counts. The
  // comparison is by content and ends the repetition; with a comparison by reference it would go
  // on, as pick makes a new object each time.
  if (!isEqual(newCounts, counts)) {
    setCounts(newCounts);
    // The net change: going from 2 likes to 1 like and 2 loves gives 3 - 2 = 1. Someone merely
    // switching reactions gives 0 and no animation.
    const total = totalOf(newCounts) - totalOf(counts);
    // One type stands for the whole gain, even if several have changed: the first in the order of
    // REACTION_MAP.
    const type = REACTION_MAP.find((each) => (newCounts[each] ?? 0) !== (counts[each] ?? 0));
    // A gain that arrives while another is still shown updates the counts but isn't animated.
    if (enableAnimation && total > 0 && type && !gain) setGain({ total, type, userId: lastReactUserId });
  }

  const types = listOf(counts);
  if (!types.length) return null;
  const total = shortenNumber(totalOf(counts));
  const content = (
    <>
      {types.map((type, index) => (
        <View key={type} style={[styles.face, { backgroundColor: parentBackgroundColor }, index > 0 && styles.nextFace]}>
          <ReactionButton reaction={type} size={size} />
        </View>
      ))}
      <Text style={[styles.total, { fontSize: 0.8 * size }]}>{total}</Text>
      {gain ? <GainView gain={gain} size={size} onEnd={() => setGain(undefined)} /> : null}
    </>
  );
  if (!onPress) return <View style={[ROW_CENTER_ALL_CONTAINER, style]}>{content}</View>;
  return (
    <Touchable
      accessibilityLabel={`${total}. ${commonSentences.selectReaction}`}
      style={[ROW_CENTER_ALL_CONTAINER, style]}
      hitSlop={HIT_SLOP}
      activeOpacity={0.9}
      hapticFeedbackEnable
      onPress={onPress}
    >
      {content}
    </Touchable>
  );
});

/**
 * The lifted icon grows out of the summary to 21 px above its starting place and returns the same
 * way.
 */
const DOWN = { opacity: 0, transform: 'translateY(0) scale(0)' };
const UP = { opacity: 1, transform: 'translateY(-21px) scale(1)' };

/**
 * The animations share one duration, so their percentages line up: 23% of 1500 ms is 345 ms and
 * 83% is 1245 ms. At 345 ms the avatar is fully visible and the face is hidden; the face is back
 * at 53%, or 795 ms, and the avatar has faded by 1245 ms. Changing WHOLE_TIME stretches all of
 * them together, along with the timer that removes the view.
 */
const styles = StyleSheet.create({
  face: { padding: 1, borderRadius: 100 },
  nextFace: { marginLeft: -4 },
  total: { marginLeft: MARGIN_H / 3, color: TEXT_BLACK_SECONDARY, ...FONT_WEIGHT_500_STYLE },
  gain: {
    backgroundColor: PRIMARY,
    borderRadius: 100,
    ...motion({ '0%': { opacity: 0 }, '23%': { opacity: 1 }, '83%': { opacity: 1 }, '100%': { opacity: 0 } }, WHOLE_TIME),
  },
  gainText: { color: 'white' },
  lifted: {
    position: 'absolute',
    bottom: 0,
    left: '50%',
    marginLeft: -LIFTED_SIZE / 2,
    ...motion({ '0%': DOWN, '23%': UP, '83%': UP, '100%': DOWN }, WHOLE_TIME),
  },
  turningFace: motion({ '0%': { opacity: 1 }, '23%': { opacity: 0 }, '53%': { opacity: 1 }, '100%': { opacity: 1 } }, WHOLE_TIME),
  turningAvatar: motion(
    { '0%': { opacity: 0.5 }, '23%': { opacity: 1 }, '83%': { opacity: 0 }, '100%': { opacity: 0 } },
    WHOLE_TIME,
  ),
});
