import { type Insets, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Circle } from 'common-components/indicators/Circle';
import { BLACK_15, PRIMARY } from 'common-components/theme/colors';
import { HIT_SLOP, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import type { ReactionType } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { ReactionIconButton } from './ReactionIconButton';

interface ReactionChoiceProps {
  types: readonly ReactionType[];
  /** How often each reaction was chosen. */
  counts?: ReactionCounts;
  size: number;
  buttonStyle?: StyleProp<ViewStyle>;
  countStyle: ViewStyle;
  /** Half the gap between two buttons. The default fits the spacing of `circleOf`. */
  hitSlop?: Insets;
  onPick(type: ReactionType): void;
}

/** Reaction buttons in a row, each with its count. */
export function ReactionChoice(props: ReactionChoiceProps) {
  const { types, counts, size, buttonStyle, countStyle, hitSlop = HIT_SLOP, onPick } = props;
  return types.map((type) => {
    const count = lookUp(counts ?? {}, type);
    return (
      <View key={type} style={buttonStyle}>
        <ReactionIconButton type={type} size={size} count={count} hitSlop={hitSlop} onPress={onPick} />
        <View pointerEvents="none" aria-hidden style={[styles.count, countStyle]}>
          <Circle number={count} size={size / 2} color={PRIMARY} />
        </View>
      </View>
    );
  });
}

const styles = StyleSheet.create({ count: { position: 'absolute' } });

/** Duration of the popup's opening and closing animations, in ms. */
export const OPENING_TIME = 300;
export const CLOSING_TIME = 250;

/** Size and margin of a reaction button in a row. */
export const circleOf = (size: number) => ({
  width: size + 12,
  height: size + 12,
  borderRadius: size,
  marginHorizontal: MARGIN_H / 4,
  alignItems: 'center' as const,
  justifyContent: 'center' as const,
});

/** The white bubble behind floating reaction buttons. */
export const { REACTION_BUBBLE } = StyleSheet.create({
  REACTION_BUBBLE: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: MARGIN_H,
    paddingVertical: MARGIN_V / 2,
    backgroundColor: 'white',
    shadowColor: BLACK_15,
    shadowOffset: { width: 5, height: 5 },
    shadowOpacity: 1,
    shadowRadius: 10,
    elevation: 5,
  },
});
