import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

export interface DialogProps {
  visible: boolean;
  height: number;
  /** A dialog can be dragged down and away unless this is set. */
  disablePan?: boolean;
  /** Lays the dialog over the whole page instead of the view that holds it. */
  useModal?: boolean;
  onDismiss?(): void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function Dialog({ visible, height, style, children }: DialogProps) {
  return visible ? <View style={[{ height }, style]}>{children}</View> : null;
}
