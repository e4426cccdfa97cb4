/*
 * Drives the selector through its handle in a real document and checks where the reactions appear,
 * where the focus goes and how they follow their row. Fake timers step through the animations and
 * the following interval.
 */
import { act, createRef } from 'react';
import { expect, it, onTestFinished, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { ReactionSelector, type ReactionSelectorHandle } from './ReactionSelector';

// With a screen of 900 the limit is 300. The row at 400 leaves 344 above it, which is enough. The
// row at 356 would leave exactly 300, which is not more than the limit, so the reactions go to 356
// + 30 + 12 = 398.
it.each([
  ['above a row', 400, 344],
  ['below a row if they would be in the upper third of the screen', 356, 398],
])('shows the reactions %s', async (_place, py, top) => {
  vi.spyOn(DeviceInfo, 'getCurrentScreenHeight').mockReturnValue(900);
  const selector = createRef<ReactionSelectorHandle>();
  const { container, draw } = newDrawing();
  document.body.append(container);
  draw(<ReactionSelector ref={selector} />);
  await act(async () => selector.current!.show({ h: 30, py }, { LOVE: 2 }));
  const love = container.querySelector('[aria-label="Thả tim, 2"]')!;
  expect(love.closest<HTMLElement>('[style*="top:"]')!.style.top).toBe(`${top}px`);
});

it('moves the focus to the reactions, and back when Escape or a choice closes them', async () => {
  vi.useFakeTimers();
  const selector = createRef<ReactionSelectorHandle>();
  const { container, draw } = newDrawing();
  // Elements take the focus only when they are part of the document.
  document.body.append(container);
  draw(
    <>
      <button>Like</button>
      <ReactionSelector ref={selector} />
    </>,
  );
  const button = container.querySelector('button')!;
  const pick = vi.fn();
  const face = () => document.activeElement as HTMLElement;
  for (const close of [
    () => face().dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true })),
    () => face().click(),
  ]) {
    button.focus();
    await act(async () => selector.current!.show({ h: 30, py: 400, onSelectReaction: pick }));
    expect(face().getAttribute('aria-label')).toBe('Thích');
    // Lets the opening animation of 300 ms end, since closing is ignored until then.
    await act(() => vi.advanceTimersByTimeAsync(400));
    act(() => void close());
    // Outlasts the closing animation of 250 ms, after which the reactions are gone and the focus
    // is back.
    await act(() => vi.advanceTimersByTimeAsync(400));
    expect(document.activeElement).toBe(button);
  }
  // Exactly once over both rounds, so Escape must not count as a choice.
  expect(pick).toHaveBeenCalledExactlyOnceWith('LIKE');
  vi.useRealTimers();
});

it('follows its row when others write, and closes when the row has gone', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(DeviceInfo, 'getCurrentScreenHeight').mockReturnValue(900);
  const selector = createRef<ReactionSelectorHandle>();
  const { container, draw } = newDrawing();
  document.body.append(container);
  draw(<ReactionSelector ref={selector} />);
  // The locate function below reads this variable on each call, so assigning to it moves or
  // removes the row.
  let row: { h: number; py: number } | undefined = { h: 30, py: 600 };
  await act(async () => selector.current!.show({ ...row!, locate: async () => row }));
  const top = () => container.querySelector<HTMLElement>('[style*="top:"]')?.style.top;
  const before = Number.parseInt(top()!, 10);
  row = { h: 30, py: 500 };
  // Long enough for two rounds of the following interval.
  await act(() => vi.advanceTimersByTimeAsync(200));
  expect(top()).toBe(`${before - 100}px`);
  row = undefined;
  // Covers the next round, which finds no row, and the closing animation after it.
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(top()).toBeUndefined();
});
