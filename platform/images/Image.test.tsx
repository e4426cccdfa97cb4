import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { Image } from './Image';

test('shows the picture of the latest URL, and releases the previous one', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', async () => new Response('picture'));
  let pictures = 0;
  URL.createObjectURL = () => `blob:${++pictures}`;
  URL.revokeObjectURL = vi.fn();
  const { container, draw } = newDrawing();
  const show = async (uri: string) => {
    await act(async () => draw(<Image source={{ uri, headers: { 'X-ACCESS-TOKEN': 'token' } }} />));
    return container.querySelector('img')?.src;
  };
  expect([await show('/lan'), await show('/minh')]).toEqual(['blob:1', 'blob:2']);
  vi.advanceTimersByTime(60_000);
  expect(URL.revokeObjectURL).toHaveBeenCalledExactlyOnceWith('blob:1');
  vi.useRealTimers();
});
