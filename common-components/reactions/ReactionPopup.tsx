import { Animated, StyleSheet, View } from 'react-native';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FILL_FULL } from 'common-components/theme/styles';
import { ModalWindow } from 'platform/dialogs';
import { TapArea } from 'platform/touch';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { REACTION_BUBBLE, ReactionChoice } from './ReactionChoice';

interface ReactionPopupProps {
  /** 0 while it is closed, 1 while it is open. */
  opening: Animated.Value;
  /** The upper edge of what it floats over, in points of the screen. */
  top: number;
  types: readonly ReactionType[];
  counts?: ReactionCounts;
  size: number;
  radius: number;
  onPick(type: ReactionType): void;
  onClose(): void;
}

const RISE = 36 + MARGIN_H;

/** Faces to choose from, above everything else on the screen. */
export function ReactionPopup({ opening, top, types, counts, size, radius, onPick, onClose }: ReactionPopupProps) {
  const look = {
    opacity: opening,
    transform: [
      { translateY: opening.interpolate({ inputRange: [0, 1], outputRange: [0, -RISE] }) },
      { scale: opening },
    ],
  };
  return (
    <ModalWindow visible transparent onRequestClose={onClose}>
      <TapArea style={FILL_FULL} onTap={onClose} />
      <View pointerEvents="box-none" style={[styles.line, { top }]}>
        <Animated.View style={[REACTION_BUBBLE, { borderRadius: radius }, look]}>
          <ReactionChoice types={types} counts={counts} size={size} buttonStyle={circleOf(size)} countStyle={styles.count} onPick={onPick} />
        </Animated.View>
      </View>
    </ModalWindow>
  );
}

/** The room of a face in a row of faces. */
export const circleOf = (size: number) => ({
  width: size + 12,
  height: size + 12,
  borderRadius: size,
  marginHorizontal: MARGIN_H / 4,
  alignItems: 'center' as const,
  justifyContent: 'center' as const,
});

const styles = StyleSheet.create({
  line: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  count: { top: 0, right: 0 },
});
