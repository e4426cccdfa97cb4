import { useEffect, useEffectEvent, useState } from 'react';

/** What the composer is used for: writing in its field, choosing on a custom keyboard, or recording a voice note. */
export type Use = 'writing' | 'choosing' | 'recording';

export interface EditingCallbacks {
  /** Called when the user starts to use the composer. */
  onEditing?(): void;
  /** Called when the user has stopped using it. */
  onEndEditing?(): void;
}

/** Tracks the uses of a composer, and reports the start of the first and the end of the last. */
export function useEditing({ onEditing, onEndEditing }: EditingCallbacks) {
  const [uses] = useState(() => new Set<Use>());

  function change(use: Use, isOn: boolean): void {
    const wasUsed = uses.size > 0;
    if (isOn) uses.add(use);
    else uses.delete(use);
    if (!wasUsed && uses.size) onEditing?.();
    if (wasUsed && !uses.size) onEndEditing?.();
  }

  const end = useEffectEvent(() => {
    for (const use of uses) change(use, false);
  });
  useEffect(() => () => end(), []);
  return { uses, change };
}
