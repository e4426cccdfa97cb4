/*
 * Drives the blocked list through a failed and then a successful unblocking, with the real store
 * and a test service. It follows one row from waiting, back to usable, to removed.
 */
import { act } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { BlockedUserList } from './BlockedUserList';

// Replaces only `alert`, so the failure message can be counted while the other dialogs stay real.
vi.mock('platform/dialogs', async (load) => ({ ...(await load<object>()), alert: vi.fn() }));

const service = await startServiceForLan();

it('keeps a person in the list until the service has unblocked them', async () => {
  setLanguage('en');
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <BlockedUserList active ListEmptyComponent={<Text>Nobody</Text>} />
    </Provider>,
  );
  // Each attempt first lets React apply pending updates inside `act`, then compares the whole
  // text.
  const shows = (text: string) =>
    vi.waitFor(async () => {
      await act(async () => undefined);
      expect(container.textContent).toBe(text);
    });
  const unblockFirst = () => act(async () => container.querySelector<HTMLElement>('[role=button]')!.click());
  const both = 'Lâm Tuấn KiệtUNBLOCKBán Hàng Giá GốcUNBLOCK';
  await shows(both);

  // The fault lasts until `fail` is called, which leaves time to see the disabled button before
  // the request ends.
  let fail = () => {};
  service.fault({ path: paths.unblockUsers, status: 500, until: new Promise((resolve) => (fail = resolve)) });
  await unblockFirst();
  const waiting = () => container.querySelector('[aria-disabled=true]');
  expect(waiting()).not.toBeNull();
  fail();
  await vi.waitFor(async () => {
    await act(async () => undefined);
    expect(waiting()).toBeNull();
  });
  // After the failure both rows are still there, in the same order, and the user was told once.
  expect(container.textContent).toBe(both);
  expect(alert).toHaveBeenCalledOnce();

  // The fault is over, so the same button now succeeds and its row goes.
  await unblockFirst();
  await shows('Bán Hàng Giá GốcUNBLOCK');
  await unblockFirst();
  await shows('Nobody');
});
