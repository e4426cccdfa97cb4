import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { usePressGuard } from './usePressGuard';
import { useTextPress } from './useTextPress';

interface PressableTextProps {
  style?: StyleProp<TextStyle>;
  numberOfLines?: number;
  children?: ReactNode;
  /** Plain text if undefined. */
  onPress?(): void;
  hasLongPress?: boolean;
}

/** A link within a text. Two quick taps count as one. Long presses count too if `hasLongPress` is set. */
export function PressableText({ onPress, hasLongPress, ...text }: PressableTextProps) {
  const accept = usePressGuard(TIME_SEC);
  const press = () => {
    if (accept()) onPress?.();
  };
  const pressEvents = useTextPress(press, press);
  if (!onPress) return <Text {...text} />;
  const keyboard = {
    role: 'link',
    tabIndex: 0,
    onKeyDown: ({ key }: { key: string }) => key === 'Enter' && press(),
  } as const;
  return <Text {...text} {...keyboard} {...(hasLongPress ? pressEvents : { onPress: press })} />;
}
