import { useLayoutEffect, useRef, type KeyboardEvent, type ReactNode } from 'react';
import { isField } from './keyboard';

interface PopupFocusProps {
  onEscape(): void;
  children: ReactNode;
}

/** Moves the focus to a popup, for keyboards and screen readers, and back when it closes. */
export function PopupFocus({ onEscape, children }: PopupFocusProps) {
  const popup = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const { activeElement: before } = document;
    // leaving a text field would close the phone's keyboard and move the page
    if (isField(before) || !(before instanceof HTMLElement)) return undefined;
    const element = popup.current!;
    const options = { preventScroll: true, focusVisible: before.matches(':focus-visible') };
    element.querySelector<HTMLElement>('button, [tabindex="0"]')?.focus(options);
    return () => {
      if (element.contains(document.activeElement)) before.focus(options);
    };
  }, []);
  function press(event: KeyboardEvent) {
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    onEscape();
  }
  return (
    <div ref={popup} style={{ display: 'contents' }} onKeyDown={press}>
      {children}
    </div>
  );
}
