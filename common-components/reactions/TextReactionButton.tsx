/*
 * Draws the user's reaction as a text button and decides whether a press sends that reaction or
 * asks for the selector. Everything hangs on whether the reaction has an entry in `LABELS`: it
 * sets the text, the weight and colour, the pressed state and the action. The selector isn't drawn
 * here. The button measures its frame and hands the place and the callback to its owner, which a
 * long press, a press without a label and the ref handle all reach through the same function.
 */
import { memo, type Ref, useImperativeHandle, useRef } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { noteColor, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { HIT_SLOP_TEXT, LIKE_ACTION_FONT_SIZE } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_300_STYLE, FONT_WEIGHT_600_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { measure } from 'platform/layout';
import { REACTION_HATE, type ReactionType } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { reactionStrings } from 'zelto-app-base/strings/common';
import { getReactionColor, getReactionText } from './reactions';
import type { ReactionSelectorRequest } from './ReactionSelector';

export interface TextReactionButtonHandle {
  onOpenReactionSelections(): void;
}

/** The reactions with a label of their own, and the property that overrides each label. */
const LABELS = {
  LIKE: 'likeString',
  LOVE: 'loveString',
  HAHA: 'hahaString',
  WOW: 'wowString',
  SORROW: 'sorrowString',
  HATE: 'hateString',
} as const;

type LabelProps = Partial<Record<'reactString' | (typeof LABELS)[keyof typeof LABELS], string>>;

interface TextReactionButtonProps extends LabelProps {
  /** The user's own reaction. */
  reaction?: ReactionType;
  onSelectReaction?(type: ReactionType): void;
  onRequestOpenReactionSelector?(request: ReactionSelectorRequest): void;
  activeOpacity?: number;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextReactionButtonHandle>;
}

/**
 * Shows the user's reaction to a comment or message. A press sends it again, a long press offers the other reactions.
 */
export const TextReactionButton = memo(function TextReactionButton(props: TextReactionButtonProps) {
  const { reaction, onSelectReaction, onRequestOpenReactionSelector, activeOpacity = 0.8, disabled, style, ref } = props;
  const frame = useRef<View>(null);

  // Also passed along in the request, so that its receiver can measure the button again later.
  async function locate() {
    const place = await measure(frame.current);
    if (!place) return undefined;
    const { x, y, width: w, height: h, pageX: px, pageY: py } = place;
    return { x, y, w, h, px, py };
  }
  // If the frame can't be measured, no request is made, since the selector would have no place to
  // open at.
  async function openSelector() {
    const place = await locate();
    if (place) onRequestOpenReactionSelector?.({ ...place, locate, onSelectReaction });
  }
  useImperativeHandle(ref, () => ({ onOpenReactionSelections: () => void openSelector() }));

  // Undefined without a reaction and for those missing from `LABELS`, such as NEUTRAL. These count
  // as not having reacted.
  const label = lookUp(LABELS, reaction);
  // HATE has its own wording here, as `getReactionText` would return the "angry" string.
  const name = reaction === REACTION_HATE ? reactionStrings.hates : getReactionText(reaction);
  // With `??` an empty override is still used; only a missing one falls back.
  const text = label ? (props[label] ?? name) : (props.reactString ?? reactionStrings.react);
  const look = label
    ? [FONT_WEIGHT_600_STYLE, { color: getReactionColor(reaction) }]
    : [FONT_WEIGHT_300_STYLE, { color: disabled ? TEXT_BLACK_HINT_DISABLE : noteColor() }];
  return (
    <View ref={frame} style={style}>
      <Touchable
        activeOpacity={activeOpacity}
        disabled={disabled}
        aria-pressed={Boolean(label)}
        hitSlop={HIT_SLOP_TEXT}
        hapticFeedbackEnable
        onPress={() => (label ? onSelectReaction?.(reaction!) : void openSelector())}
        onLongPress={() => void openSelector()}
      >
        <Text style={[{ fontSize: LIKE_ACTION_FONT_SIZE }, look]}>{text}</Text>
      </Touchable>
    </View>
  );
});
