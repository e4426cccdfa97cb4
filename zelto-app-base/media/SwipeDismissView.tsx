import { useState, type ReactNode } from 'react';
import type { Animated } from 'react-native';
import { Draggable, type DragEvent } from 'platform/draggable';
import { FULL_FLEX } from 'common-components/theme/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';

interface SwipeDismissViewProps {
  /** How far it has to be dragged, up or down, to go. */
  dismissThrottle: number;
  /** Follows how far it is from its place. */
  animatedValueY: Animated.Value;
  onDismiss(): void;
  children?: ReactNode;
}

const PLACE = [{ x: 0, y: 0 }];

/** Something to drag away. Let go of too soon, it springs back. */
export function SwipeDismissView({ dismissThrottle, onDismiss, ...rest }: SwipeDismissViewProps) {
  const [places, setPlaces] = useState(PLACE);

  function letGo({ state, offset: { y } }: DragEvent) {
    if (state !== 'end' || Math.abs(y) < dismissThrottle) return;
    // until it is taken away it goes on the way that it was sent
    setPlaces([{ x: 0, y: Math.sign(y) * DeviceInfo.fullScreenHeight }]);
    onDismiss();
  }
  return <Draggable {...rest} verticalOnly snapPoints={places} style={FULL_FLEX} onDrag={letGo} />;
}
