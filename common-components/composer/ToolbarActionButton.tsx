/*
 * Draws a round icon button and wraps it in MediaPickerButton for the camera or in a plain
 * Touchable for photos. reversedColor sets the look, and for photos it also tells screen readers
 * whether the keyboard is open.
 */
import { View } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { PRIMARY } from 'common-components/theme/colors';
import { KEYBOARD_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import { spokenLabels } from 'zelto-app-base/strings/common';
import { MediaPickerButton, type MediaPickerButtonProps } from './MediaPickerButton';

type Action = 'photo' | 'camera';

interface ToolbarActionButtonProps extends Pick<MediaPickerButtonProps, 'onPickMedias'> {
  action: Action;
  tintColor?: string;
  size?: number;
  /** Whether to show only the coloured icon, without a circle. */
  reversedColor?: boolean;
  /** Not called for the camera, which opens by itself. */
  onPress?(action: Action): void;
}

/** Button that opens the camera, or the owner's keyboard for photos. */
export function ToolbarActionButton(props: ToolbarActionButtonProps) {
  const { action, tintColor = PRIMARY, size = KEYBOARD_BUTTON_SIZE, reversedColor = false, onPress, onPickMedias } = props;
  const isCamera = action === 'camera';
  // Colour for an icon on the filled circle: white on PRIMARY, otherwise whatever getOpositeColor
  // returns for the tint.
  const onTint = tintColor === PRIMARY ? 'white' : getOpositeColor(tintColor, 'white', 'black');
  // The box keeps its size without a background, so a change of reversedColor doesn't move the
  // neighbours.
  const circle = { width: size, height: size, borderRadius: size / 2, backgroundColor: reversedColor ? undefined : tintColor };
  // With a size of 40, the bare icon measures 28 and the one inside a circle 22, which leaves a
  // rim around it.
  const content = (
    <View style={[CENTER_ALL_CONTAINER, circle]}>
      <AppIcon
        name={isCamera ? 'camera' : reversedColor ? 'pictures-outline' : 'pictures'}
        size={size * (reversedColor ? 0.7 : 0.55)}
        color={reversedColor ? tintColor : onTint}
      />
    </View>
  );
  // onPress isn't used in this branch; the picker button gets onPickMedias instead.
  if (isCamera) {
    return (
      <MediaPickerButton fromCamera onPickMedias={onPickMedias}>
        {content}
      </MediaPickerButton>
    );
  }
  return (
    <Touchable data={action} accessibilityLabel={spokenLabels.recentPhotos} aria-expanded={!reversedColor} onPress={onPress}>
      {content}
    </Touchable>
  );
}
