import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { DeviceInfo } from 'zelto-app-base/model/device';

/** How many columns a grid has whose cells are about `size` wide: a wide screen shows more of them, not larger ones. */
export function useColumns(size: number, least: number) {
  const [width, setWidth] = useState(() => DeviceInfo.getCurrentScreenWidth());
  return {
    width,
    columns: Math.max(least, Math.round(width / size)),
    /** For what the grid fills. One that is out of sight has no width. */
    onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => void (layout.width && setWidth(layout.width)),
  };
}
