import { View } from 'react-native';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import { AppIcon } from './AppIcon';

export interface MarkProps extends TouchableProps<unknown> {
  touchable?: boolean;
  iconSize?: number;
  iconColor?: string;
}

interface IconMarkProps extends MarkProps {
  name: string;
}

/** A glyph in a container of its own, which is a button on request. */
export function IconMark({ name, touchable, iconSize = 20, iconColor, children, ...container }: IconMarkProps) {
  const Container = touchable ? Touchable : View;
  return (
    <Container {...container}>
      <AppIcon name={name} size={iconSize} color={iconColor} />
      {children}
    </Container>
  );
}
