import type { View } from 'react-native';
import { measure, type Measured } from 'platform/layout';

/** Where something in a row stands that wants to be seen, and the view itself. */
export interface OffsetFrame extends Measured {
  ref: View;
}

/** Asks for a view to be brought into sight. */
export async function askForSight(view: View | null, onAdjustOffset?: (frame: OffsetFrame) => void): Promise<void> {
  const frame = view && onAdjustOffset && (await measure(view));
  if (frame) onAdjustOffset({ ...frame, ref: view });
}
