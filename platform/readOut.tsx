import { useEffect, useRef, type CSSProperties, type ReactNode } from 'react';
import { cutUnseen } from './components/longText';

export interface ReadOutProps {
  /** What the children tell of. Nothing is read out while there is nothing to tell. */
  subject: unknown;
  children: ReactNode;
}

/** Nobody waits for the end of more. */
export const SPOKEN_LINES = 2;

/** Lets a screen reader say what comes up by itself: once for each subject, whatever is added to its view later. */
export function ReadOut({ subject, children }: ReadOutProps) {
  const view = useRef<HTMLDivElement>(null);
  const words = useRef<HTMLDivElement>(null);
  useEffect(() => {
    words.current!.textContent = subject ? cutUnseen(view.current!.innerText, SPOKEN_LINES) : '';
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

export const unseen: CSSProperties = { position: 'absolute', width: 1, height: 1, overflow: 'hidden', clipPath: 'inset(50%)' };
