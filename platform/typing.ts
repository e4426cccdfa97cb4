import { useCallback, useSyncExternalStore } from 'react';
import { isField } from './keyboard';

/** What moves a field, or the keyboard to another one. */
const CHANGES = ['focusin', 'focusout', 'input', 'scroll'];

function followFields(onChange: () => void): () => void {
  for (const change of CHANGES) document.addEventListener(change, onChange, true);
  return () => {
    for (const change of CHANGES) document.removeEventListener(change, onChange, true);
  };
}

const followNothing = () => () => undefined;

/** Whether the user writes into a field that reaches into the upper part of the page, as high as this. */
export function useTypingWithin(height: number): boolean {
  const isTyping = useCallback(() => {
    const field = height ? document.activeElement : null;
    return isField(field) && field.getBoundingClientRect().top < height;
  }, [height]);
  return useSyncExternalStore(height ? followFields : followNothing, isTyping);
}
