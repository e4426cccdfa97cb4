import { memo, type Ref, useImperativeHandle, useRef } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { noteColor, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { HIT_SLOP_TEXT, LIKE_ACTION_FONT_SIZE } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_300_STYLE, FONT_WEIGHT_600_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { measure } from 'platform/layout';
import { REACTION_HATE, REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import { reactionStrings } from 'zelto-app-base/strings/common';
import { getReactionColor, getReactionText } from './reactions';
import type { ReactionSelectorRequest } from './ReactionSelector';

export interface TextReactionButtonHandle {
  onOpenReactionSelections(): void;
}

export interface TextReactionButtonProps {
  /** The user's own. */
  reaction?: ReactionType;
  onSelectReaction?(type: ReactionType): void;
  onRequestOpenReactionSelector?(request: ReactionSelectorRequest): void;
  activeOpacity?: number;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextReactionButtonHandle>;
}

const isNamed = (reaction?: ReactionType) => REACTION_MAP.some((type) => type === reaction);

/** Names what the user thinks of a comment or message: a press says it once more, a long one offers the other faces. */
export const TextReactionButton = memo(function TextReactionButton(props: TextReactionButtonProps) {
  const { reaction, onSelectReaction, onRequestOpenReactionSelector, activeOpacity = 0.8, disabled, style, ref } = props;
  const frame = useRef<View>(null);

  async function openSelector() {
    const place = await measure(frame.current);
    if (!place) return;
    const { x, y, width: w, height: h, pageX: px, pageY: py } = place;
    onRequestOpenReactionSelector?.({ x, y, w, h, px, py, onSelectReaction });
  }
  useImperativeHandle(ref, () => ({ onOpenReactionSelections: () => void openSelector() }));

  const hasReacted = reaction && isNamed(reaction);
  const label = reaction === REACTION_HATE ? reactionStrings.hates : getReactionText(reaction);
  const look = hasReacted
    ? [FONT_WEIGHT_600_STYLE, { color: getReactionColor(reaction) }]
    : [FONT_WEIGHT_300_STYLE, { color: disabled ? TEXT_BLACK_HINT_DISABLE : noteColor() }];
  return (
    <View ref={frame} style={style}>
      <Touchable
        activeOpacity={activeOpacity}
        disabled={disabled}
        hitSlop={HIT_SLOP_TEXT}
        hapticFeedbackEnable
        onPress={() => (hasReacted ? onSelectReaction?.(reaction) : void openSelector())}
        onLongPress={() => void openSelector()}
      >
        <Text style={[{ fontSize: LIKE_ACTION_FONT_SIZE }, look]}>{hasReacted ? label : reactionStrings.react}</Text>
      </Touchable>
    </View>
  );
});
