/*
 * Shows one reaction's icon in a square box, as a plain view without a handler and as a labelled
 * touchable with one.
 */
import { View } from 'react-native';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { TouchableOpacity } from 'platform/touch';
import { REACTION_DISLIKE, REACTION_LIKE, REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import { reactionStrings } from 'zelto-app-base/strings/common';
import { ReactionIcon } from './ReactionIcon';
import { getReactionText } from './reactions';

/** Other reactions are shown as a like. */
const PICTURED: readonly ReactionType[] = [...REACTION_MAP, REACTION_DISLIKE];

interface ReactionButtonProps {
  reaction: ReactionType;
  size?: number;
  activeOpacity?: number;
  onPress?(reaction: ReactionType): void;
}

export function ReactionButton({ reaction, size = 32, activeOpacity, onPress }: ReactionButtonProps) {
  // The fallback touches the picture alone: the label and the value given to onPress still use the
  // original reaction.
  const icon = <ReactionIcon name={PICTURED.includes(reaction) ? reaction : REACTION_LIKE} size={size} />;
  const box = [CENTER_ALL_CONTAINER, { width: size, height: size }];
  // Without a handler nothing here takes presses, which lets ReactionIconButton put the picture
  // inside a press area of its own.
  if (!onPress) return <View style={box}>{icon}</View>;
  return (
    <TouchableOpacity
      accessibilityLabel={reaction === REACTION_DISLIKE ? reactionStrings.dislikes : getReactionText(reaction)}
      style={box}
      activeOpacity={activeOpacity}
      onPress={() => onPress(reaction)}
    >
      {icon}
    </TouchableOpacity>
  );
}
