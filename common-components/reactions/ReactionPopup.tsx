/*
 * Shows a bubble of reactions in a modal window, centred on a line at the given height, and closes
 * on a tap beside it. The component holds no state: the owner sets isClosing to play the closing
 * animation and then has to unmount it.
 */
import { StyleSheet, View } from 'react-native';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { motion } from 'common-components/theme/motion';
import { FILL_FULL } from 'common-components/theme/styles';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { TapArea } from 'platform/touch';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { circleOf, CLOSING_TIME, OPENING_TIME, REACTION_BUBBLE, ReactionChoice } from './ReactionChoice';

interface ReactionPopupProps {
  /**
   * Must stay true for CLOSING_TIME before the owner unmounts the popup, or the animation is cut
   * off.
   */
  isClosing: boolean;
  /** Upper edge of the element below the popup, in screen coordinates. */
  top: number;
  types: readonly ReactionType[];
  counts?: ReactionCounts;
  size: number;
  radius: number;
  onPick(type: ReactionType): void;
  onClose(): void;
}

/**
 * The bubble is laid out at top and raised by this distance through its transform alone, so its
 * resting place is above top.
 */
const DISTANCE = 36 + MARGIN_H;
const CLOSED = { opacity: 0, transform: 'translateY(0) scale(0)' };
const OPEN = { opacity: 1, transform: `translateY(-${DISTANCE}px) scale(1)` };

/** Reactions to choose from, above everything else on the screen. */
export function ReactionPopup({ isClosing, top, types, counts, size, radius, onPick, onClose }: ReactionPopupProps) {
  // The window is visible for as long as it is mounted. The line lets touches through beside the
  // bubble, so they reach the tap area beneath.
  return (
    <ModalWindow visible transparent onRequestClose={onClose}>
      <TapArea style={FILL_FULL} onTap={onClose} />
      <View pointerEvents="box-none" style={[styles.line, { top }]}>
        <View style={[REACTION_BUBBLE, { borderRadius: radius }, isClosing ? styles.closing : styles.opening]}>
          <ReactionChoice
            types={types}
            counts={counts}
            size={size}
            buttonStyle={circleOf(size)}
            countStyle={styles.count}
            onPick={onPick}
          />
        </View>
      </View>
    </ModalWindow>
  );
}

const styles = StyleSheet.create({
  line: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  count: { top: 0, right: 0 },
  opening: motion({ from: CLOSED, to: OPEN }, OPENING_TIME),
  closing: motion({ from: OPEN, to: CLOSED }, CLOSING_TIME),
});
