/*
 * Checks through a real store that a finished guide stays finished until its own mark is cleared.
 */
import { expect, it } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { createStore } from 'zelto-app-base/store/store';
import { isDoneSwipeCardTutorial } from './selectors';
import { changeTutorialState, TUT_SWIPE_CARD } from './state';

it('remembers finished guides even after signing out', () => {
  const { dispatch, getState } = createStore();
  // Dispatches to the same store on each call, so the expectations below build on one another and
  // their order matters.
  const isDoneAfter = (...actions: Parameters<typeof dispatch>[0][]) => {
    actions.forEach((action) => dispatch(action));
    return isDoneSwipeCardTutorial(getState());
  };
  expect(isDoneAfter()).toBe(false);
  expect(isDoneAfter(changeTutorialState(TUT_SWIPE_CARD, Date.now()))).toBe(true);
  // Neither another guide's mark nor the global reset may remove this one.
  expect(isDoneAfter(changeTutorialState('another', false), resetGlobal())).toBe(true);
  expect(isDoneAfter(changeTutorialState(TUT_SWIPE_CARD, false))).toBe(false);
});
