import { isEqual, pick, sum } from 'es-toolkit';
import { memo, useEffect, useEffectEvent, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { HIT_SLOP, MARGIN_H } from 'common-components/theme/dimensions';
import { FILL_FULL_CENTER_ALL, FONT_WEIGHT_500_STYLE, ROW_CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import { shortenNumber } from 'zelto-app-base/model/numbers';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { commonSentences } from 'zelto-app-base/strings/common';
import { ReactionButton } from './ReactionButton';

export interface ReactionSummaryProps {
  /** Absent keeps what was shown. */
  reactions?: ReactionCounts;
  lastReactUserId?: string;
  /** Keeps overlapping faces apart. */
  parentBackgroundColor?: string;
  /** Shows what comes in. */
  enableAnimation?: boolean;
  size?: number;
  style?: StyleProp<ViewStyle>;
  onPress?(): void;
}

interface Gain {
  total: number;
  type: ReactionType;
  userId?: string;
}

const APPEARING_TIME = 350;
const STAYING_TIME = 900;
const LEAVING_TIME = 250;
const LIFTED_SIZE = 32;

const listOf = (counts: ReactionCounts) => REACTION_MAP.filter((type) => (counts[type] ?? 0) > 0);
const totalOf = (counts: ReactionCounts) => sum(listOf(counts).map((type) => counts[type] ?? 0));

const animate = (value: Animated.Value, toValue: number, duration: number, delay = 0) =>
  Animated.timing(value, { toValue, duration, delay, useNativeDriver: false });

/** The face that was chosen rises out of the summary and turns into whoever chose it. */
function GainView({ gain, size, onEnd }: { gain: Gain; size: number; onEnd(): void }) {
  const [appearing] = useState(() => new Animated.Value(0));
  const [avatarOpacity] = useState(() => new Animated.Value(0.5));
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    const animation = Animated.parallel([
      Animated.sequence([animate(appearing, 1, APPEARING_TIME), animate(appearing, 0, LEAVING_TIME, STAYING_TIME)]),
      Animated.sequence([animate(avatarOpacity, 1, APPEARING_TIME), animate(avatarOpacity, 0, STAYING_TIME)]),
    ]);
    animation.start(({ finished }) => finished && end());
    return () => animation.stop();
  }, [appearing, avatarOpacity]);

  if (gain.total <= 0) return null;
  const lifted = {
    opacity: appearing,
    transform: [
      { translateY: appearing.interpolate({ inputRange: [0, 1], outputRange: [0, -64 / 3] }) },
      { scale: appearing },
    ],
  };
  return (
    <>
      <Animated.View aria-hidden style={[FILL_FULL_CENTER_ALL, styles.gain, { opacity: appearing }]}>
        <Text style={[styles.gainText, { fontSize: 0.8 * size }]}>{`+${gain.total}`}</Text>
      </Animated.View>
      <Animated.View aria-hidden pointerEvents="none" style={[styles.lifted, lifted]}>
        <Animated.View
          style={{ opacity: avatarOpacity.interpolate({ inputRange: [0.5, 1], outputRange: gain.userId ? [1, 0] : [1, 1], extrapolate: 'clamp' }) }}
        >
          <ReactionButton reaction={gain.type} size={LIFTED_SIZE} />
        </Animated.View>
        {gain.userId ? (
          <Animated.View style={[FILL_FULL_CENTER_ALL, { opacity: avatarOpacity }]}>
            <UserAvatar userId={gain.userId} size={LIFTED_SIZE} disabled />
          </Animated.View>
        ) : null}
      </Animated.View>
    </>
  );
}

/** How many have reacted, and how. */
export const ReactionSummary = memo(function ReactionSummary(props: ReactionSummaryProps) {
  const { reactions, lastReactUserId, parentBackgroundColor = 'white', enableAnimation, size = 16, style, onPress } = props;
  const [counts, setCounts] = useState<ReactionCounts>(() => pick(reactions ?? {}, REACTION_MAP));
  const [gain, setGain] = useState<Gain>();

  const newCounts = reactions ? pick(reactions, REACTION_MAP) : counts;
  if (!isEqual(newCounts, counts)) {
    setCounts(newCounts);
    const type = REACTION_MAP.find((each) => (newCounts[each] ?? 0) !== (counts[each] ?? 0));
    if (enableAnimation && type && !gain) {
      setGain({ total: totalOf(newCounts) - totalOf(counts), type, userId: lastReactUserId });
    }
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

const styles = StyleSheet.create({
  face: { padding: 1, borderRadius: 100 },
  nextFace: { marginLeft: -4 },
  total: { marginLeft: MARGIN_H / 3, color: TEXT_BLACK_SECONDARY, ...FONT_WEIGHT_500_STYLE },
  gain: { backgroundColor: PRIMARY, borderRadius: 100 },
  gainText: { color: 'white' },
  lifted: { position: 'absolute', bottom: 0, left: '50%', marginLeft: -LIFTED_SIZE / 2 },
});
