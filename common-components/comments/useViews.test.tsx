/*
 * Checks that useViews hands playback from one comment to the next as rows scroll in and out. A
 * small component captures the rule that the hook returns, and the test calls its onChange
 * directly, so the percent and time of the rule play no part. Fake timers drive the delay before a
 * video starts.
 */
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setAppSelectors, setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import type { InViewRule } from 'platform/lists';
import { updateCommentInfos } from 'zelto-app-base/comments/state';
import { autoPlay, setActivePlayer } from 'zelto-app-base/media/operations';
import { selectActivePlayerId } from 'zelto-app-base/media/selectors';
import { changeNetworkType } from 'zelto-app-base/shell/state';
import { store } from 'zelto-app-base/store/store';
import { useViews } from './useViews';

const rows = ['a', 'b', 'c'].map((id) => ({ type: 'comment', key: id, id, parentId: id }) as const);
const playing = () => selectActivePlayerId(store.getState());

beforeEach(() => {
  vi.useFakeTimers();
  setReduxContext({ autoPlay, setActivePlayer }, store);
  setAppSelectors({ selectActivePlayerId });
  store.dispatch(changeNetworkType('wifi', true));
  // With a seen mark on each comment, isNew is false and onChange doesn't call seenComments, which
  // isn't registered here.
  store.dispatch(updateCommentInfos(rows.map(({ id }) => ({ id, seen: 1 }))));
});
afterEach(() => vi.useRealTimers());

function watch() {
  let rule: InViewRule | undefined;
  function Watched() {
    rule = useViews(rows, true, () => 1000);
    return null;
  }
  newDrawing().draw(
    <Provider store={store}>
      <Watched />
    </Provider>,
  );
  let shown = '';
  return (next: string) => {
    const toRow = (key: string) => ({ key, index: rows.findIndex(({ id }) => id === key), inView: next.includes(key) });
    // Keeps the keys whose visibility differs: from 'ab' to 'b' this yields only a, with inView
    // false.
    const changed = [...new Set(shown + next)].filter((key) => shown.includes(key) !== next.includes(key)).map(toRow);
    shown = next;
    rule!.onChange([...next].map(toRow), changed);
  };
}

it('plays the comment that became visible last, even if the previous one disappears while it waits', async () => {
  const show = watch();
  show('a');
  await vi.advanceTimersByTimeAsync(1000);
  expect(playing()).toBe('a');
  show('ab');
  await vi.advanceTimersByTimeAsync(500);
  // a was playing, so its leaving stops the player and drops b's wait too. The hook must ask for b
  // again, which then takes a full second from here.
  show('b');
  expect(playing()).toBeFalsy();
  await vi.advanceTimersByTimeAsync(1000);
  expect(playing()).toBe('b');
  show('c');
  await vi.advanceTimersByTimeAsync(1000);
  expect(playing()).toBe('c');
  show('');
  await vi.advanceTimersByTimeAsync(1000);
  expect(playing()).toBeFalsy();
});
