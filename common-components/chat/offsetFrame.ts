import type { View } from 'react-native';
import { measure, type Measured } from 'platform/layout';

/** Position of a part of a row that should be scrolled into view, and the view itself. */
export interface OffsetFrame extends Measured {
  ref: View;
}

/** Asks the list to scroll a view into sight. */
export async function scrollIntoView(view: View | null, onAdjustOffset?: (frame: OffsetFrame) => void): Promise<void> {
  const frame = view && onAdjustOffset && (await measure(view));
  if (frame) onAdjustOffset({ ...frame, ref: view });
}
