/*
 * Checks which addresses `external` passes to a mocked `open`, and that a rejected call does no
 * harm.
 */
import { expect, it, vi } from 'vitest';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { makePhoneCall, openExternalUrl, openSmsComposer } from './external';

/**
 * Hoisted because Vitest moves `vi.mock` above the imports, where an ordinary constant wouldn't
 * exist yet.
 */
const open = vi.hoisted(() => vi.fn());
vi.mock('platform/links', () => ({ open }));

const opened = () => open.mock.calls.flat();

it('opens phone numbers, and text messages with every character of the text', () => {
  // The code under test calls `catch` on the result, so the mock must return a promise.
  open.mockResolvedValue(undefined);
  makePhoneCall('+84900000002');
  makePhoneCall(' ');
  makePhoneCall('*21*0900000009#');
  openSmsComposer('113', 'Cơm & cá #1?');
  openSmsComposer('113', ' ');
  openSmsComposer(null, 'Alo');
  // Three of six calls get through; a blank text adds no body.
  expect(opened()).toEqual(['tel:+84900000002', `sms:113?body=${encodeURIComponent('Cơm & cá #1?')}`, 'sms:113']);

  open.mockClear();
  vi.spyOn(DeviceInfo, 'isIos', 'get').mockReturnValue(true);
  openSmsComposer('113', 'Alo');
  expect(opened()).toEqual(['sms:113&body=Alo']);
});

it('ignores an address that can’t be opened', async () => {
  open.mockRejectedValueOnce(new Error('No such page'));
  openExternalUrl('javascript:alert(1)');
  await Promise.resolve();
});
