import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { DeviceInfo } from 'zelto-app-base/model/device';

/** Number of columns for a grid with cells about `size` wide: wide screens show more cells, not larger ones. */
export function useColumns(size: number, least: number) {
  const [width, setWidth] = useState(() => DeviceInfo.getCurrentScreenWidth());
  return {
    width,
    columns: Math.max(least, Math.round(width / size)),
    /** For the view around the grid. Hidden views have no width. */
    onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => void (layout.width && setWidth(layout.width)),
  };
}
