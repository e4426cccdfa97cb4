/*
 * Drives `useAutomaticRefresh` and `usePull` through small components that render nothing, on a
 * fake clock, so waits of half a minute take no real time. Each test renders into a root created
 * for it, and moves time with `pass`, which lets React apply the state changes the timers cause.
 * The first group uses the app's real store and therefore sets the list and the count before each
 * test.
 */
import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { usePull } from 'common-components/indicators/usePull';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { store } from 'zelto-app-base/store/store';
import { addNotifications, changeNumberOfNotifications } from './state';
import { useAutomaticRefresh } from './useAutomaticRefresh';

let root: Root;

// The returned function is run by Vitest after the test. It unmounts first, so that the hooks
// clear their timers while the fake clock is still in place.
beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers();
  root = createRoot(globalThis.document.createElement('div'));
  return () => {
    act(() => root.unmount());
    vi.useRealTimers();
    vi.unstubAllGlobals();
  };
});

const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));

describe('opening the page', () => {
  // One function for all renders: it is a dependency of the hook's effect, so a new one per render
  // would run the effect again.
  const refresh = vi.fn();

  function Page({ visit }: { visit: number }) {
    useAutomaticRefresh(visit, refresh);
    return null;
  }

  const visit = (number: number) =>
    act(() =>
      root.render(
        <Provider store={store}>
          <Page visit={number} />
        </Provider>,
      ),
    );

  beforeEach(() => {
    refresh.mockClear();
    // A `loadMoreToken` of null means that a list is there. With undefined the hook would refresh
    // at each visit.
    store.dispatch(addNotifications({ notifications: [], loadMoreToken: null, refresh: true }));
    store.dispatch(changeNumberOfNotifications(0));
  });

  it('refreshes after a moment, and again when half a minute has passed or something is new', () => {
    visit(0);
    pass(60_000);
    expect(refresh).not.toHaveBeenCalled();
    visit(1);
    pass(499);
    expect(refresh).not.toHaveBeenCalled();
    pass(1);
    expect(refresh).toHaveBeenCalledTimes(1);

    visit(0);
    visit(2);
    // 500 + 29,499 = 29,999 ms since visit 1, one short of the interval, so only the new count can
    // cause the refresh at visit 3.
    pass(29_499);
    expect(refresh).toHaveBeenCalledTimes(1);
    store.dispatch(changeNumberOfNotifications(3));
    visit(3);
    pass(500);
    expect(refresh).toHaveBeenCalledTimes(2);
    store.dispatch(changeNumberOfNotifications(0));
    // With the 500 ms above, exactly 30,000 ms since visit 3. The interval counts from the visit,
    // not from the refresh 500 ms later.
    pass(29_500);
    visit(4);
    pass(500);
    expect(refresh).toHaveBeenCalledTimes(3);
  });

  it('refreshes after signing in again, because signing out emptied the list', () => {
    visit(1);
    pass(500);
    visit(0);
    store.dispatch(resetGlobal());
    visit(2);
    pass(500);
    expect(refresh).toHaveBeenCalledTimes(2);
  });

  it('refreshes even if the user leaves at once, but not if the page was closed', () => {
    visit(1);
    visit(0);
    pass(500);
    expect(refresh).toHaveBeenCalledTimes(1);
    pass(30_000);
    visit(2);
    act(() => root.render(null));
    pass(500);
    expect(refresh).toHaveBeenCalledTimes(1);
  });
});

describe('pulling down', () => {
  const refresh = vi.fn<(onDone: () => void) => void>();
  // Calls the `onDone` that the pull with this index handed to `refresh`.
  const answer = (index: number) => act(() => refresh.mock.calls[index]![0]());
  let current: ReturnType<typeof usePull>;

  function Pulled() {
    current = usePull(refresh);
    return null;
  }

  const pull = () => act(() => current.pull());

  beforeEach(() => {
    refresh.mockClear();
    vi.spyOn(SoundPlayer, 'playPullDown');
    vi.spyOn(SoundPlayer, 'playRefresh');
    act(() => root.render(<Pulled />));
  });

  it('ends with a sound when the reply arrives, and only once', () => {
    pull();
    pull();
    expect(refresh).toHaveBeenCalledOnce();
    expect(SoundPlayer.playPullDown).toHaveBeenCalledOnce();
    expect(current.isRefreshing).toBe(true);
    answer(0);
    answer(0);
    expect(current.isRefreshing).toBe(false);
    expect(SoundPlayer.playRefresh).toHaveBeenCalledOnce();
  });

  it('ends silently after five seconds; a late reply does not affect the next pull', () => {
    pull();
    pass(4999);
    expect(current.isRefreshing).toBe(true);
    pass(1);
    expect(current.isRefreshing).toBe(false);
    pull();
    answer(0);
    expect(current.isRefreshing).toBe(true);
    expect(SoundPlayer.playRefresh).not.toHaveBeenCalled();
    // The second pull is answered after 4 s and a third starts. 4 s later the second one's timer
    // would have fired, so this shows that the answer cleared it.
    pass(4000);
    answer(1);
    pull();
    pass(4000);
    expect(current.isRefreshing).toBe(true);
  });

  it('ends when the list is closed', () => {
    pull();
    act(() => root.render(null));
    answer(0);
    expect(SoundPlayer.playRefresh).not.toHaveBeenCalled();
  });
});
