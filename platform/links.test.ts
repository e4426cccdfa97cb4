import { expect, test, vi } from 'vitest';
import { canOpen, launchLink, open } from './links';
import { launchItem } from './shortcuts';

test('returns launch parameters once and removes them from the URL', async () => {
  history.replaceState({ screen: 3 }, '', '/?link=zelto%3A%2F%2Fvop%2F12&shortcut=zelto.post&theme=dark');
  expect([await launchLink(), await launchLink()]).toEqual(['zelto://vop/12', undefined]);
  expect([await launchItem(), await launchItem()]).toEqual([{ type: 'zelto.post' }, undefined]);
  expect([location.search, history.state]).toEqual(['?theme=dark', { screen: 3 }]);
});

test('opens web addresses next to the app and phone numbers in the phone’s own app, but no scripts or unknown schemes', async () => {
  const page = { opener: window };
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(page as unknown as Window);
  expect(await Promise.all(['https://a.vn', 'tel:113', 'youtube://x', 'javascript:alert(1)'].map(canOpen))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  await open('https://a.vn/x');
  expect(openWindow).toHaveBeenCalledWith('https://a.vn/x', '_blank');
  expect(page.opener).toBeNull();
  await expect(open('javascript:alert(1)')).rejects.toThrow();
  const assign = vi.fn();
  vi.stubGlobal('location', { assign });
  await open('tel:113');
  expect(assign).toHaveBeenCalledExactlyOnceWith('tel:113');
  openWindow.mockReturnValue(null);
  await expect(open('https://a.vn/x')).rejects.toThrow();
});
