/*
 * Wraps a reaction's picture in a bouncing press area that reports the reaction type, or returns
 * the bare picture when disabled.
 */
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { REACTION_BUTTON_ICON_SIZE_MEDIUM } from 'common-components/theme/dimensions';
import { BouncePress, type BouncePressProps } from 'platform/touch';
import { REACTION_LIKE, type ReactionType } from 'zelto-app-base/model/domain';
import { ReactionButton } from './ReactionButton';
import { getReactionText } from './reactions';

interface ReactionIconButtonProps extends Pick<BouncePressProps<ReactionType>, 'hitSlop'> {
  type?: ReactionType;
  size?: number;
  disabled?: boolean;
  /** Read out after the reaction's name. */
  count?: number;
  onPress?(type: ReactionType): void;
}

export function ReactionIconButton({
  type = REACTION_LIKE,
  size = REACTION_BUTTON_ICON_SIZE_MEDIUM,
  disabled = false,
  count,
  hitSlop,
  onPress,
}: ReactionIconButtonProps) {
  // ReactionButton gets no onPress here, so the press area around it is the one that reacts.
  const picture = <ReactionButton reaction={type} size={size} />;
  // ReactionPicker relies on this branch to place the picture inside touchables of its own.
  if (disabled) return picture;
  // A count of 0 is left out of the label like a missing one: 2 gives "name, 2", 0 gives "name".
  const name = getReactionText(type);
  return (
    <BouncePress
      data={type}
      hitSlop={hitSlop}
      accessibilityLabel={count ? `${name}, ${count}` : name}
      style={[CENTER_ALL_CONTAINER, { width: size, height: size, borderRadius: size / 2 }]}
      onPress={onPress}
    >
      {picture}
    </BouncePress>
  );
}
