import { measure, type Measured } from 'platform/layout';

/** Where something in a row stands that wants to be seen, and the view itself. */
export interface OffsetFrame extends Measured {
  ref: unknown;
}

/** Asks for a view to be brought into sight. */
export async function askForSight(view: unknown, onAdjustOffset?: (frame: OffsetFrame) => void): Promise<void> {
  const frame = onAdjustOffset && (await measure(view));
  if (frame) onAdjustOffset({ ...frame, ref: view });
}
