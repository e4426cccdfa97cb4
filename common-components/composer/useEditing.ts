import { useEffect, useEffectEvent, useState } from 'react';

/** What a composer may be in use for: its field has the focus, a keyboard of its own is open, or a voice note is made. */
export type Use = 'writing' | 'choosing' | 'recording';

export interface EditingCallbacks {
  /** The user begins to write, to choose or to speak. */
  onEditing?(): void;
  /** The user does none of it any more. */
  onEndEditing?(): void;
}

/** Follows the uses of a composer, and tells when there is a first one and when there is none any more. */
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
