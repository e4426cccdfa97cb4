import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished, vi } from 'vitest';

/** Draws components in jsdom for one test. Each call of `draw` replaces what was drawn before. */
export function newDrawing() {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const container = globalThis.document.createElement('div');
  const root = createRoot(container);
  const clear = () => act(() => root.unmount());
  onTestFinished(clear);
  return {
    container,
    draw: (element: ReactNode) => act(() => root.render(element)),
    clear,
  };
}

/** Has components load what they fetch when they are first drawn, so that a test finds it there. */
export async function drawAhead(element: ReactNode): Promise<void> {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const root = createRoot(globalThis.document.createElement('div'));
  act(() => root.render(element));
  await act(() => vi.dynamicImportSettled());
  act(() => root.unmount());
}
