import { useCallback, useSyncExternalStore } from 'react';
import { isField } from './keyboard';

/** Events that can move a field or the focus. */
const CHANGES = ['focusin', 'focusout', 'input', 'scroll'];

function followFields(onChange: () => void): () => void {
  for (const change of CHANGES) document.addEventListener(change, onChange, true);
  return () => {
    for (const change of CHANGES) document.removeEventListener(change, onChange, true);
  };
}

const followNothing = () => () => undefined;

/** Whether the user is writing in a field that starts in the upper part of the page, above `height`. */
export function useTypingWithin(height: number): boolean {
  const isTyping = useCallback(() => {
    const field = height ? document.activeElement : null;
    return isField(field) && field.getBoundingClientRect().top < height;
  }, [height]);
  return useSyncExternalStore(height ? followFields : followNothing, isTyping);
}
