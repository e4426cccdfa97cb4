/*
 * Draws an icon of the app's font, followed by any children, in a container that takes the
 * remaining props.
 */
import { View } from 'react-native';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import type { IconName } from 'platform/icons';
import { AppIcon } from './AppIcon';

export interface MarkProps extends TouchableProps<unknown> {
  touchable?: boolean;
  iconSize?: number;
  iconColor?: string;
}

interface IconMarkProps extends MarkProps {
  name: IconName<typeof AppIcon>;
}

/** An icon in its own container, which can be a button. */
export function IconMark({ name, touchable, iconSize = 20, iconColor, children, ...container }: IconMarkProps) {
  // Both containers get the same props. A View does nothing with onPress, so a handler without
  // touchable has no effect.
  const Container = touchable ? Touchable : View;
  return (
    <Container {...container}>
      <AppIcon name={name} size={iconSize} color={iconColor} />
      {children}
    </Container>
  );
}
