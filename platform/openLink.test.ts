// @vitest-environment node
import { expect, test, vi } from 'vitest';
import { canOpen, open } from './links';

test('opens web addresses next to the app and phone numbers in the phone’s own app, but no scripts or unknown schemes', async () => {
  const page: { opener: unknown } = { opener: 'Vek' };
  const openWindow = vi.fn<() => typeof page | null>(() => page);
  const assign = vi.fn();
  // Node has no `window` or `location`, so both are stubbed with just the members needed here.
  vi.stubGlobal('window', { open: openWindow });
  vi.stubGlobal('location', { assign });
  expect(await Promise.all(['https://a.vn', 'tel:113', 'youtube://x', 'javascript:alert(1)'].map(canOpen))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  await open('https://a.vn/x');
  expect(openWindow).toHaveBeenCalledWith('https://a.vn/x', '_blank');
  // It started as a string, so null proves that `open` cut the new page's link back to the app.
  expect(page.opener).toBeNull();
  await expect(open('javascript:alert(1)')).rejects.toThrow();
  await open('tel:113');
  // Exactly one call also shows that neither the web address nor the rejected script went through
  // `assign`.
  expect(assign).toHaveBeenCalledExactlyOnceWith('tel:113');
  openWindow.mockReturnValue(null);
  await expect(open('https://a.vn/x')).rejects.toThrow();
});
