/*
 * Keeps an ordered list of chosen reactions and shows them as circles that are removed by pressing
 * them. While there is room, an add button opens a dialog with the reactions not chosen yet, and a
 * pick there goes to the end of the list. Adding and removing both pass through one function that
 * animates, stores and reports the new list. The parent learns the list through the callback and
 * can't set it again after mounting.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { BADGE_COLOR, BLACK_50, PRIMARY, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import {
  BORDER_RADIUS_LARGE,
  MARGIN_H,
  MARGIN_H_MEDIUM,
  REACTION_BUTTON_ICON_SIZE_MEDIUM,
} from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES, SHADOW_5 } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { ModalWindow } from 'platform/dialogs/ModalWindow';
import { animateNextLayout } from 'platform/layout';
import { TapArea } from 'platform/touch';
import { REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { ReactionIconButton } from './ReactionIconButton';
import { getReactionColor, getReactionText } from './reactions';

interface ReactionPickerProps {
  /** All reactions by default. */
  initReactions?: readonly ReactionType[];
  /**
   * Size of the icon alone; the circle around it is larger.
   */
  reactionButtonSize?: number;
  /**
   * Hides the add button once reached. A longer initial list is not cut.
   */
  maxReactions?: number;
  /** Also called with the initial list. */
  onChangeReactions?(reactions: ReactionType[]): void;
}

interface PanelProps {
  offered: readonly ReactionType[];
  size: number;
  isOpen: boolean;
  onPick(type: ReactionType): void;
  onClose(): void;
}

/**
 * The dialog with the reactions still on offer. It keeps no state: the picker decides through
 * isOpen whether it is visible, and picking doesn't close it by itself.
 */
function Panel({ offered, size, isOpen, onPick, onClose }: PanelProps) {
  // The tap area comes before the card and so lies beneath it: a tap beside the card closes the
  // dialog, one on the card doesn't. The icons are disabled so that the touchable around icon and
  // name gets the press.
  return (
    <ModalWindow visible={isOpen} transparent animation="fade" onRequestClose={onClose}>
      <View style={styles.layer}>
        <TapArea style={FILL_FULL} onTap={onClose} />
        <View role="dialog" aria-label={commonSentences.selectReaction} style={styles.card}>
          <Text role="heading" style={styles.header}>
            {commonSentences.selectReaction}
          </Text>
          <View style={styles.row}>
            {offered.map((type) => (
              <Touchable key={type} style={styles.offered} onPress={() => onPick(type)}>
                <ReactionIconButton type={type} size={size} disabled />
                <Text numberOfLines={1} style={[styles.label, { color: getReactionColor(type) }]}>
                  {getReactionText(type)}
                </Text>
              </Touchable>
            ))}
          </View>
        </View>
      </View>
    </ModalWindow>
  );
}

/** Lets the author choose which reactions readers can use, and in which order. */
export function ReactionPicker({
  initReactions = REACTION_MAP,
  reactionButtonSize = REACTION_BUTTON_ICON_SIZE_MEDIUM,
  maxReactions = 6,
  onChangeReactions,
}: ReactionPickerProps) {
  // Copied on the first render only; a later change of initReactions has no effect while the
  // picker stays mounted.
  const [reactions, setReactions] = useState([...initReactions]);
  const [isOpen, setOpen] = useState(false);
  const reportStart = useEffectEvent(() => onChangeReactions?.(reactions));
  // Tells the parent the starting list, so it has a value even if nothing is ever changed. The
  // effect event lets this run on mount without depending on the callback, which may be a new
  // function on each render.
  useEffect(() => {
    reportStart();
  }, []);

  function change(changed: ReactionType[]) {
    // Requested before the state changes, so that the layout which follows from this change is the
    // animated one.
    animateNextLayout();
    setReactions(changed);
    // Passes the new list, because reactions still holds the old one until the next render.
    // Removing the last reaction reports an empty list.
    onChangeReactions?.(changed);
  }

  // An icon of 32 gets a circle of 44 with a radius of 22.
  const size = reactionButtonSize + 12;
  const circle = [styles.circle, SHADOW_5, { width: size, height: size, borderRadius: size / 2 }];
  return (
    <View style={[styles.row, styles.chosen]}>
      {reactions.map((type) => (
        <Touchable
          key={type}
          accessibilityLabel={`${commonLabels.delete}: ${getReactionText(type)}`}
          onPress={() => change(reactions.filter((one) => one !== type))}
        >
          <View style={circle}>
            <ReactionIconButton type={type} size={reactionButtonSize} disabled />
          </View>
          <View style={styles.badge}>
            <MaterialIcons name="remove-circle" size={reactionButtonSize / 2} color={BADGE_COLOR} />
          </View>
        </Touchable>
      ))}
      {reactions.length < maxReactions ? (
        <Touchable accessibilityLabel={commonSentences.selectReaction} style={circle} onPress={() => setOpen(true)}>
          <MaterialIcons name="add" size={reactionButtonSize} color={PRIMARY} />
        </Touchable>
      ) : null}
      <Panel
        offered={REACTION_MAP.filter((type) => !reactions.includes(type))}
        size={size}
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        onPick={(type) => {
          setOpen(false);
          // Picking WOW after LIKE and LOVE gives LIKE, LOVE, WOW. The dialog leaves out chosen
          // types, so this can't add a duplicate, which would clash as a key and vanish together
          // with its twin on removal.
          change([...reactions, type]);
        }}
      />
    </View>
  );
}

/**
 * The dialog and the chosen circles share the row style; chosen widens only the gap between
 * columns, so wrapped lines keep the gap of row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: MARGIN_H_MEDIUM },
  // all six fit side by side on most phones
  chosen: { columnGap: MARGIN_H },
  circle: { ...FLATTEN_STYLES.centerAllContainer, backgroundColor: 'white' },
  badge: { position: 'absolute', top: -4, right: -4, borderRadius: 12, backgroundColor: 'white' },
  layer: { ...FLATTEN_STYLES.fullFlexCenterAll, padding: MARGIN_H_MEDIUM, backgroundColor: BLACK_50 },
  card: { padding: MARGIN_H_MEDIUM, gap: MARGIN_H_MEDIUM, borderRadius: BORDER_RADIUS_LARGE, backgroundColor: 'white' },
  header: { ...FLATTEN_STYLES.h6Text, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  offered: { alignItems: 'center', gap: MARGIN_H / 2, minWidth: 64 },
  label: { fontSize: 12, fontWeight: '400' },
});
