import { useState, type ReactNode } from 'react';
import type { Animated } from 'react-native';
import { Draggable, type DragEvent } from 'platform/draggable';
import { FULL_FLEX } from 'common-components/theme/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';

interface SwipeDismissViewProps {
  /** Least distance to drag up or down to close it. */
  dismissThrottle: number;
  /** The current distance from its normal position. */
  animatedValueY: Animated.Value;
  onDismiss(): void;
  children?: ReactNode;
}

const PLACE = [{ x: 0, y: 0 }];

/** A view that can be dragged away. After a short drag it springs back. */
export function SwipeDismissView({ dismissThrottle, onDismiss, ...rest }: SwipeDismissViewProps) {
  const [places, setPlaces] = useState(PLACE);

  function release({ state, offset: { y } }: DragEvent) {
    if (state !== 'end' || Math.abs(y) < dismissThrottle) return;
    // keep moving in the same direction until it is removed
    setPlaces([{ x: 0, y: Math.sign(y) * DeviceInfo.fullScreenHeight }]);
    onDismiss();
  }
  return <Draggable {...rest} verticalOnly snapPoints={places} style={FULL_FLEX} onDrag={release} />;
}
