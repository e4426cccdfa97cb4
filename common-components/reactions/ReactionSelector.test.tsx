import { act, createRef } from 'react';
import { expect, it, vi } from 'vitest';
import { newDrawing } from '../../e2e/drawn';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { ReactionSelector, type ReactionSelectorHandle } from './ReactionSelector';

it.each([
  ['over a row', 400, 344],
  ['under one whose faces would stand in the upper third', 356, 398],
])('offers the faces %s, in sight', async (_place, py, top) => {
  vi.spyOn(DeviceInfo, 'getCurrentScreenHeight').mockReturnValue(900);
  const selector = createRef<ReactionSelectorHandle>();
  const { container, draw } = newDrawing();
  document.body.append(container);
  draw(<ReactionSelector ref={selector} />);
  await act(async () => selector.current!.show({ h: 30, py }, { LOVE: 2 }));
  const love = container.querySelector('[aria-label="Thả tim, 2"]')!;
  expect(love.closest<HTMLElement>('[style*="top:"]')!.style.top).toBe(`${top}px`);
});
