/*
 * Checks that the user is alerted only if both ways of copying fail: the clipboard of the browser
 * and the copying of a selection with execCommand.
 */
import { alert } from 'platform/dialogs';
import { expect, it, vi } from 'vitest';
import { copyText } from './copyText';

vi.mock('platform/dialogs');

it.each([
  { allowed: true, selectable: false, fails: false },
  { allowed: false, selectable: true, fails: false },
  { allowed: false, selectable: false, fails: true },
])('clipboard access: $allowed, copying a selection: $selectable, fails: $fails', async (browser) => {
  const writeText = async () => {
    if (!browser.allowed) throw new DOMException('', 'NotAllowedError');
  };
  vi.stubGlobal('navigator', { clipboard: { writeText } });
  document.execCommand = vi.fn(() => browser.selectable);
  await copyText('Chào');
  expect(vi.mocked(alert).mock.calls).toHaveLength(browser.fails ? 1 : 0);
  // The cases share this mock, so a call left over would be counted in the next one.
  vi.mocked(alert).mockClear();
});
