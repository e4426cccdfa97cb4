import { useLayoutEffect, useRef, type KeyboardEvent, type ReactNode } from 'react';
import { isField } from './keyboard';

interface PopupFocusProps {
  onEscape(): void;
  children: ReactNode;
}

/** Takes keyboards and screen readers to what pops up over a screen, and back when it goes. */
export function PopupFocus({ onEscape, children }: PopupFocusProps) {
  const popup = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const { activeElement: before } = document;
    // leaving a field would close the phone's keyboard, and move everything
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
