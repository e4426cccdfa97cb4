/*
 * Checks the reducer of the conversation screen by running the module's own action creators
 * through it. The tests cover selecting, the reset on a tab change, and that an action without an
 * effect gives back the very same object.
 */
import { expect, test } from 'vitest';
import type { StoreAction } from 'zelto-app-base/store/types';
import * as screen from './state';

/**
 * Starts from undefined, so the first action meets the reducer's default state. The `!` holds only
 * if at least one action is passed; with none the result would be undefined.
 */
const reduce = (...actions: StoreAction[]) =>
  actions.reduce<screen.ConversationScreenState | undefined>(screen.conversationScreenStateReducer, undefined)!;

test('conversations can be selected and deselected until editing ends', () => {
  // 'a' is toggled twice and so drops out again, which leaves only 'b'.
  const choosing = reduce(
    screen.changeConversationListEditing(true),
    screen.toggleConversationSelection('a'),
    screen.toggleConversationSelection('b'),
    screen.toggleConversationSelection('a'),
  );
  expect(choosing).toMatchObject({ editingConversationList: true, editingIncognitoList: false });
  expect([...choosing.selections]).toEqual(['b']);
  const ended = screen.conversationScreenStateReducer(choosing, screen.changeConversationListEditing(false));
  expect([ended.editingConversationList, ended.selections.size]).toEqual([false, 0]);
});

test('opening another tab ends editing, because the other tab has no button to end it', () => {
  const choosing = [screen.changeIncognitoListEditing(true), screen.toggleConversationSelection('a')];
  // The index goes from 0 to 2 and back to 0. Without the first move, the last action would name
  // the current tab and reset nothing.
  const moved = reduce(screen.changeConversationScreenIndex(2), ...choosing, screen.changeConversationScreenIndex(0));
  expect(moved).toMatchObject({ index: 0, editingIncognitoList: false });
  expect(moved.selections.size).toBe(0);
});

test('actions without an effect return the same state', () => {
  // 'a' is selected while neither list is being edited, so the two actions that set editing to
  // false must leave this selection alone.
  const state = reduce(screen.changeConversationScreenIndex(1), screen.toggleConversationSelection('a'));
  const idle = [
    screen.changeConversationScreenIndex(1),
    screen.changeConversationListEditing(false),
    screen.changeIncognitoListEditing(false),
    screen.toggleConversationSelection(''),
  ];
  // `toBe` compares identity; an equal copy would fail.
  for (const action of idle) expect(screen.conversationScreenStateReducer(state, action)).toBe(state);
});
