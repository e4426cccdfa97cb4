/*
 * Runs the review page and its history dialog against the app's store and a local test service, so
 * that a press passes through thunk, request, reducer and redraw. The alert is mocked, and the
 * list of moderator ids is replaced. Service and store are created once for the whole file, and
 * the session is opened again before each test. `open` mounts a screen and returns the helpers
 * that wait for texts and press controls.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { startServiceForLan } from 'service/testing';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { alert } from 'platform/dialogs';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession, updateProfile } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { AccountReviewHistoryModal } from './AccountReviewHistoryModal';
import { AccountReviewPage } from './AccountReviewPage';

vi.mock(import('platform/dialogs'), async (original) => ({ ...(await original()), alert: vi.fn() }));

// Makes the signed-in user a moderator, so that `isModerator` holds and the card is told that bans
// are possible.
vi.mock('zelto-app-base/model/testFlags', async (load) => ({ ...(await load<object>()), __POLICE_IDS__: ['quan'] }));

const service = await startServiceForLan();

beforeEach(() => {
  setLanguage('en');
  setReduxContext({}, store);
  store.dispatch(openSession({ token: 'quan.test', userId: 'quan' }, false));
  // Without the reviewer role, `loadNextAccountReview` resolves to true without asking the
  // service, and no account would appear.
  store.dispatch(updateProfile({ roles: ['DIRECTOR', 'REVIEWER'] }));
});

function open(Screen: typeof AccountReviewPage | typeof AccountReviewHistoryModal) {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <Screen componentId="screen" />
    </Provider>,
  );
  const shows = (...texts: string[]) =>
    vi.waitFor(async () => {
      // Lets pending promises and the redraws they cause finish before each new try.
      await act(async () => undefined);
      for (const text of texts) expect(container.textContent).toContain(text);
    });
  const press = (text: string) =>
    act(async () => {
      const controls = [...container.querySelectorAll<HTMLElement>('[role=button], [role=checkbox]')];
      // Takes the first control whose text ends with the label, in any case, so 'Approve' finds
      // 'APPROVE'. If there is none, the click throws and the test fails.
      controls.find((control) => control.textContent!.toLowerCase().endsWith(text.toLowerCase()))!.click();
    });
  return { container, shows, press };
}

it('rejects an account for the selected rules, applies only the selected bans, and can review it again', async () => {
  const decisions = service.record(paths.changeReviewingUserStatus);
  const bans = service.record(paths.banUserFromRoom);
  const { container, shows, press } = open(AccountReviewPage);
  await shows('Bán Hàng Giá Gốc', 'APPROVE');
  await press('Quảng cáo, bán hàng');
  await press('Ban from all rooms');
  await press('Quảng cáo, bán hàng');
  await press('Quảng cáo, bán hàng');
  // The rule was pressed three times and the ban once, yet just one box may be checked.
  // Unselecting the rule has dropped the ban, which is why it's pressed again below.
  expect(container.querySelectorAll('[aria-checked=true]')).toHaveLength(1);

  await press('Ban from all rooms');
  await press('Reject');
  // Neither the decision nor the ban may be sent before the question is answered.
  expect([decisions, bans]).toEqual([[], []]);
  const { title, buttons } = vi.mocked(alert).mock.lastCall![0];
  expect([title, buttons!.map(({ text }) => text)]).toEqual(['Ban from all rooms', ['Ban', 'No']]);
  // The mocked alert shows nothing, so the test calls the handler of its first button, 'Ban',
  // itself.
  await act(async () => buttons![0]!.onPress!());
  await shows('Không có mặt người', 'APPROVE');
  await vi.waitFor(() => expect(decisions).toMatchObject([{ token: 'review-1', terms: ['ad'] }]));
  expect(bans).toEqual([{ id: 'tam' }]);

  await press('Approve');
  await vi.waitFor(() => expect(decisions[1]).toMatchObject({ token: 'review-2' }));
  const history = open(AccountReviewHistoryModal);
  // Each press puts back the top row, which then leaves the list. The second press therefore
  // reaches the other account, and the list ends up empty.
  await history.press('Re-review');
  await history.press('Re-review');
  await history.shows('End of content');
});

it('offers to try again if the next account could not be loaded', async () => {
  service.fault({ path: paths.getReviewingUsers, status: 500 });
  const { shows, press } = open(AccountReviewPage);
  await shows('RETRY');
  await press('Retry');
  await shows('Bán Hàng Giá Gốc');
});

it('shows a long name on one line, so that the rules stay in sight', async () => {
  // The name has 1500 lines, which would push the rules far down if it were shown as it is.
  const name = { id: 'name', type: 'display_name', content: 'Nguyễn\n'.repeat(1500) };
  const terms = [{ text: 'Quảng cáo', keyword: 'ad' }];
  service.fault({ path: paths.getReviewingUsers, body: { payload: { token: 'long', userId: 'tam', fields: [name], terms } } });
  const { container, shows } = open(AccountReviewPage);
  await shows('Quảng cáo');
  // Five names with spaces in place of the line breaks, then at most 40 more characters before the
  // ellipsis.
  expect(container.textContent).toMatch(/^(Nguyễn ){5}.{0,40}…/);
});

it('skips an account without anything to review, and shows when there are no more', async () => {
  // Without a token, nothing is stored, but the load still counts as successful. That leads to the
  // end text and not to a retry button.
  service.fault({ path: paths.getReviewingUsers, body: { payload: { userId: 'tam', fields: [] } } });
  const { shows } = open(AccountReviewPage);
  await shows('End of content');
  open(AccountReviewPage);
  await shows('Bán Hàng Giá Gốc');
});
