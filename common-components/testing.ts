import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished, vi } from 'vitest';

/** Draws components in jsdom for one test. Each call of `draw` replaces the previous content. */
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

/** Draws components once in advance, so that everything they load on demand is available in the test. */
export async function drawAhead(element: ReactNode): Promise<void> {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const root = createRoot(globalThis.document.createElement('div'));
  act(() => root.render(element));
  await act(() => vi.dynamicImportSettled());
  act(() => root.unmount());
}
