/*
 * Checks how screens are pushed, shown as modals and closed, with the calls to Navigation replaced
 * by spies and the clock under control of the tests. Requests go through the real store, and their
 * effect is read from the spies and from the route tracker. The opening in progress and the
 * tracked routes are module state that outlives a test, so the setup resets them before each one.
 */
import * as dialogs from 'platform/dialogs';
import { Navigation } from 'platform/navigation';
import { beforeEach, describe, expect, it, vi, type MockInstance } from 'vitest';
import { CONVERSATION_PAGE, FEED_DETAIL_PAGE, HOME_PAGE, LOG_PAGE, USER_PAGE } from 'zelto-app-base/model/screenNames';
import { store } from 'zelto-app-base/store/store';
import { makeComponentId, pop, pushScreen, releasePresentation, showModalScreen } from './presentation';
import { appearRoute, getCurrentComponentId, setCurrentTabIndex } from './routeTracker';

/**
 * Never settles, so an opening that waits for it can only stop blocking through the passage of
 * time.
 */
const NEVER = new Promise<never>(() => undefined);
let push: MockInstance<typeof Navigation.push>;
let showModal: MockInstance<typeof Navigation.showModal>;
let frontId: MockInstance<typeof Navigation.frontId>;
const reported = vi.fn();

const openPost = (callback?: () => void) =>
  store.dispatch(pushScreen({ componentName: FEED_DETAIL_PAGE, componentId: 'post', callback }));
const openLog = () => store.dispatch(showModalScreen(LOG_PAGE, LOG_PAGE));

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  reported.mockClear();
  vi.stubGlobal('reportError', reported);
  // Needed because openings that wait for NEVER don't end by themselves and would block the next
  // test.
  releasePresentation();
  appearRoute(HOME_PAGE, HOME_PAGE);
  push = vi.spyOn(Navigation, 'push').mockResolvedValue('');
  showModal = vi.spyOn(Navigation, 'showModal').mockResolvedValue('');
  // Differs from 'post', so openPost isn't refused as already in front.
  frontId = vi.spyOn(Navigation, 'frontId').mockReturnValue(HOME_PAGE);
  // Vitest runs a function returned from beforeEach as cleanup after the test.
  return () => vi.useRealTimers();
});

describe('while a screen is opening', () => {
  // The limit is inclusive: 3000 ms still blocks and 3001 doesn't. The last row sets the clock
  // back an hour. A plain difference of -3,600,000 would be below the limit and keep blocking, so
  // elapsed time must not be taken that way.
  it.each([
    { later: 0, opens: false },
    { later: 3000, opens: false },
    { later: 3001, opens: true },
    { later: -3_600_000, opens: true },
  ])('another one requested $later ms later opens: $opens', ({ later, opens }) => {
    push.mockReturnValue(NEVER);
    openPost();
    vi.setSystemTime(Date.now() + later);
    openLog();
    expect(showModal).toHaveBeenCalledTimes(opens ? 1 : 0);
  });

  it('the end of an earlier one does not allow a third', async () => {
    let endFirst!: (id: string) => void;
    push.mockReturnValueOnce(new Promise((resolve) => (endFirst = resolve))).mockReturnValue(NEVER);
    openPost();
    // After 4000 ms the first opening no longer blocks, so the user page becomes the current one.
    // When the first then ends, it must not release an opening that isn't its own.
    vi.setSystemTime(Date.now() + 4000);
    store.dispatch(pushScreen({ componentName: USER_PAGE, componentId: USER_PAGE }));
    endFirst('post');
    // Advancing by 0 ms moves no time but lets the pending promise callbacks run.
    await vi.advanceTimersByTimeAsync(0);
    openLog();
    expect(showModal).not.toHaveBeenCalled();
  });
});

it('calls back and allows the next screen, even after a failure', async () => {
  const settled = vi.fn();
  const failure = new Error('No component is registered as "page".');
  push.mockRejectedValueOnce(failure);
  openPost(settled);
  // Dropped at once because the first request is still pending, so its callback must not run
  // either.
  openPost(() => expect.fail('dropped'));
  await vi.advanceTimersByTimeAsync(0);
  expect(settled).toHaveBeenCalledTimes(1);
  expect(reported.mock.calls).toEqual([[failure]]);
  expect(getCurrentComponentId()).toBe(HOME_PAGE);

  // The first answer is for the check before the push, the second for the check after it. Only if
  // the second equals the requested id is the route stored.
  frontId.mockReturnValueOnce(HOME_PAGE).mockReturnValue('post');
  openPost(settled);
  await vi.advanceTimersByTimeAsync(0);
  expect(settled).toHaveBeenCalledTimes(2);
  expect(getCurrentComponentId()).toBe('post');
  openPost(() => expect.fail('already in front'));
  expect(push).toHaveBeenCalledTimes(2);
});

it('stays on the tab that the user selected while a screen was opening', async () => {
  let end!: (id: string) => void;
  push.mockReturnValue(new Promise((resolve) => (end = resolve)));
  openPost();
  // The front id stays HOME_PAGE, so the finished push isn't recorded. Otherwise 'post' would be
  // stored as the last screen of tab 1.
  setCurrentTabIndex(1);
  end('post');
  await vi.advanceTimersByTimeAsync(0);
  expect(getCurrentComponentId()).toBe(CONVERSATION_PAGE);
  // The tab index is module state, so later tests need it back at 0.
  setCurrentTabIndex(0);
});

it('closes the front screen if the given one does not exist', async () => {
  appearRoute('post', FEED_DETAIL_PAGE);
  // Rejects both attempts, so the failure of the fallback must be swallowed as well.
  const close = vi.spyOn(Navigation, 'pop').mockRejectedValue(new Error('Not shown.'));
  pop('old');
  await vi.advanceTimersByTimeAsync(0);
  expect(close.mock.calls.map(([id]) => id)).toEqual(['old', 'post']);
});

it('adds the content to the id of a screen', () => {
  expect([makeComponentId(USER_PAGE, 'an'), makeComponentId(USER_PAGE, '')]).toEqual(['USER_PAGE_an', USER_PAGE]);
});

const UNREACHABLE = new TypeError('Failed to fetch dynamically imported module: page.js');

// Only a script that can't be fetched is explained to the user, with a text that depends on the
// connection. An unregistered component gives no alert.
it.each([
  { failure: UNREACHABLE, onLine: false, says: ['Mất kết nối Internet'] },
  { failure: UNREACHABLE, onLine: true, says: ['Không thực hiện được. Bạn vui lòng thử lại sau nhé.'] },
  { failure: new Error('No component is registered as "page".'), onLine: true, says: [] },
])('explains why a screen does not open: $says', async ({ failure, onLine, says }) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine);
  const alert = vi.spyOn(dialogs, 'alert').mockReturnValue(undefined as never);
  push.mockRejectedValue(failure);
  openPost();
  await vi.runAllTimersAsync();
  expect(alert.mock.calls.map(([{ message }]) => message)).toEqual(says);
});
