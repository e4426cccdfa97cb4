import { View } from 'react-native';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { TouchableOpacity } from 'platform/touch';
import { REACTION_LIKE, REACTION_NEUTRAL, REACTION_SHARE, type ReactionType } from 'zelto-app-base/model/domain';
import { ReactionIcon } from './ReactionIcon';

export interface ReactionButtonProps {
  reaction: ReactionType;
  size?: number;
  activeOpacity?: number;
  onPress?(reaction: ReactionType): void;
}

export function ReactionButton({ reaction, size = 32, activeOpacity, onPress }: ReactionButtonProps) {
  const isFaceless = reaction === REACTION_NEUTRAL || reaction === REACTION_SHARE;
  const icon = <ReactionIcon name={isFaceless ? REACTION_LIKE : reaction} size={size} />;
  const box = [CENTER_ALL_CONTAINER, { width: size, height: size }];
  if (!onPress) return <View style={box}>{icon}</View>;
  return (
    <TouchableOpacity style={box} activeOpacity={activeOpacity} onPress={() => onPress(reaction)}>
      {icon}
    </TouchableOpacity>
  );
}
