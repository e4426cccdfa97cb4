/*
 * Checks the settings reducer and its selectors directly, without a store or a service. Two tables
 * list actions, one with the change each should make and one with actions that must have no
 * effect. The remaining tests cover the defaults that the selectors add.
 */
import { describe, expect, it } from 'vitest';
import type { RootState, StoreAction } from 'zelto-app-base/store/types';
import { isAllowedStrangerChat, selectExploredFriendAgeFilter, selectExploredFriendSexFilter, selectLanguage } from './selectors';
import {
  CHANGE_EXPLORED_AROUND_FRIEND_ENABLE,
  CHANGE_EXPLORED_FRIEND_AGE_FILTER,
  CHANGE_EXPLORED_FRIEND_ENABLE,
  CHANGE_EXPLORED_FRIEND_SEX_FILTER,
  changeCommentFeedPolicyRevision,
  changeLanguage,
  changePostFeedPolicyRevision,
  changeSettings,
  type SettingState,
  settingStateReducer,
} from './state';

/**
 * Without settings to apply, the action yields the reducer's own initial state.
 */
const initial = settingStateReducer(undefined, changeSettings());
const rootWith = (settingState: SettingState) => ({ settingState }) as RootState;

describe('changing a setting', () => {
  it.each<[StoreAction, object]>([
    [changeSettings({ chat: { allowStranger: false } }), { chat: { allowStranger: false } }],
    [changeLanguage('vi'), { language: 'vi' }],
    [changePostFeedPolicyRevision(1), { postFeedPolicyRevision: 1 }],
    [changeCommentFeedPolicyRevision(1), { commentFeedPolicyRevision: 1 }],
    [{ type: CHANGE_EXPLORED_FRIEND_ENABLE, enable: true }, { exploreConnect: { enable: true } }],
    [{ type: CHANGE_EXPLORED_AROUND_FRIEND_ENABLE, enable: true }, { exploreConnect: { aroundEnable: true } }],
    [{ type: CHANGE_EXPLORED_FRIEND_SEX_FILTER, sex: [] }, { exploreConnect: { filters: { sex: [] } } }],
    [
      { type: CHANGE_EXPLORED_FRIEND_AGE_FILTER, from: 20, to: 30 },
      { exploreConnect: { filters: { sex: ['female', 'male'], age: { from: 20, to: 30 } } } },
    ],
  ])('%o changes only its own part, once', (action, change) => {
    const changed = settingStateReducer(initial, action);
    // Compares only the fields named in the row, so nested fields that it leaves out are not
    // checked here.
    expect(changed).toMatchObject(change);
    // Compares the top-level fields by identity. A field that was merely copied would count as
    // changed and fail the test.
    expect(Object.keys(initial).filter((name) => changed[name as never] !== initial[name as never])).toEqual(Object.keys(change));
    // Repeating an action must return the same object, even though the reducer builds a new
    // exploreConnect each time. Equal content therefore has to count as no change.
    expect(settingStateReducer(changed, action)).toBe(changed);
  });

  // A reversed range, a lower bound that is not above zero, and a filter change without a list.
  it.each<StoreAction>([
    { type: CHANGE_EXPLORED_FRIEND_AGE_FILTER, from: 30, to: 20 },
    { type: CHANGE_EXPLORED_FRIEND_AGE_FILTER, from: 0, to: 20 },
    { type: CHANGE_EXPLORED_FRIEND_SEX_FILTER },
  ])('%o changes nothing', (action) => {
    expect(settingStateReducer(initial, action)).toBe(initial);
  });
});

it('uses the default filters if the service has sent none', () => {
  const state = settingStateReducer(initial, changeSettings({ exploreConnect: { enable: true } }));
  expect(selectExploredFriendAgeFilter(rootWith(state))).toEqual({ from: 18, to: 40 });
  expect(selectExploredFriendSexFilter(rootWith(state))).toEqual(['female', 'male']);
});

it('by default accepts strangers and uses English', () => {
  expect(isAllowedStrangerChat(rootWith(initial))).toBe(true);
  // An empty chat object is not a missing one, so the default isn't used and the absent field
  // counts as false.
  expect(isAllowedStrangerChat(rootWith({ ...initial, chat: {} }))).toBe(false);
  expect(isAllowedStrangerChat(null)).toBe(true);
  // The state itself holds null here; the selector supplies "en".
  expect(selectLanguage(rootWith(initial))).toBe('en');
});
