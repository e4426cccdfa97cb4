import { useEffect, useRef, type CSSProperties, type ReactNode } from 'react';
import { cutInvisible } from './components/longText';

interface ReadOutProps {
  /** Identifies the content. Nothing is read out while it is empty. */
  subject: unknown;
  children: ReactNode;
}

/** Longer texts would take too long to listen to. */
export const SPOKEN_LINES = 2;

/** Makes screen readers announce content that appears by itself: once per subject, even if the view changes later. */
export function ReadOut({ subject, children }: ReadOutProps) {
  const view = useRef<HTMLDivElement>(null);
  const words = useRef<HTMLDivElement>(null);
  useEffect(() => {
    words.current!.textContent = subject ? cutInvisible(view.current!.innerText, SPOKEN_LINES) : '';
  }, [subject]);
  return (
    <>
      <div ref={view} style={{ display: 'contents' }}>
        {children}
      </div>
      <div ref={words} role="status" style={unseen} />
    </>
  );
}

export const unseen = {
  position: 'absolute',
  width: 1,
  height: 1,
  overflow: 'hidden',
  clipPath: 'inset(50%)',
} satisfies CSSProperties;
