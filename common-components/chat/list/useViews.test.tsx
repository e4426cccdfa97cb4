/*
 * Feeds the rule returned by `useViews` with made-up views under fake timers, and records which
 * players it starts.
 */
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { setAppSelectors, setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import type { InViewRule } from 'platform/lists';
import { createStore } from 'zelto-app-base/store/store';
import { useViews } from './useViews';

it('plays the middle video after scrolling has stopped, and never replaces the user’s own choice', () => {
  vi.useFakeTimers();
  const store = createStore();
  const played: unknown[] = [];
  setReduxContext({ setActivePlayer: (id: unknown) => () => void played.push(id) }, store);
  let playing: string | undefined;
  setAppSelectors({ selectActivePlayerId: () => playing });
  const rows = Array.from({ length: 9 }, (_, time) => ({ id: `m${time}`, type: 'message' as const, time }));
  let rule!: InViewRule;
  function Views() {
    rule = useViews({ rows, isFront: true });
    return null;
  }
  const { draw, clear } = newDrawing();
  draw(
    <Provider store={store}>
      <Views />
    </Provider>,
  );
  // Moves three visible rows from `m6`–`m8` to `m0`–`m2` in seven steps of 50 ms, too quick for
  // anything to be played. The next 100 ms make it 150 since the last step, and `m0` starts.
  for (let first = 6; first >= 0; first -= 1) {
    const inView = [0, 1, 2].map((place) => ({ key: `m${first + place}`, index: first + place, inView: true }));
    rule.onChange(inView, inView);
    vi.advanceTimersByTime(50);
  }
  expect(played).toEqual([]);
  vi.advanceTimersByTime(100);
  expect(played).toEqual(['m0']);

  // simulates closing the keyboard, which reveals more rows, while the user starts one of their videos
  const show = (...places: number[]) => {
    const inView = places.map((index) => ({ key: `m${index}`, index, inView: true }));
    rule.onChange(inView, inView);
    vi.advanceTimersByTime(50);
  };
  show(3, 4, 5);
  // `m5` now plays by the user's choice, so neither the added row nor the 200 ms without a change
  // may start another video.
  playing = 'm5';
  show(2, 3, 4, 5);
  vi.advanceTimersByTime(200);
  expect(played).toEqual(['m0']);
  clear();
  vi.useRealTimers();
});
