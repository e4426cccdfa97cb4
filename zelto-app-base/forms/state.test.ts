/*
 * Checks how changes by the user, the end of a session and the clean-up at the start of the app
 * affect the stored forms, and how a form is read back. Actions go through `formStateReducer`, and
 * the resulting forms are compared with the expected ones. The clock is faked, so that the
 * `_updateTime_` of a form, and with it its age, is exact.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { RootState, StoreAction } from 'zelto-app-base/store/types';
import { getChatFormId, getCommentFormId, getForm } from './selectors';
import { changeValue, changeValues, clearForm, type FormAction, type FormState, formStateReducer } from './state';

const NOW = 1_700_000_000_000;
const HOUR = 3_600_000;

const stateWith = (forms: FormState['forms']): FormState => ({ forms });
const rootWith = (forms: FormState['forms']) => ({ formState: { forms } }) as unknown as RootState;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  // Vitest runs a function returned from `beforeEach` after each test.
  return () => vi.useRealTimers();
});

describe('changing forms', () => {
  it('creates a form with its first field, updates its time and does not change earlier states', () => {
    const first = formStateReducer(undefined, changeValue('A', 'text', ''));
    vi.advanceTimersByTime(5);
    // The time among the given fields loses to the clock: the form gets NOW + 5, not 1.
    const second = formStateReducer(first, changeValues('A', { media: [1], _updateTime_: 1 }));
    const cleared = formStateReducer(second, clearForm('A', { text: '' }));

    // Compared only after the later steps, so that a reducer changing a state in place would fail
    // here.
    expect(first.forms).toEqual({ A: { text: '', _updateTime_: NOW } });
    expect(second.forms).toEqual({ A: { text: '', media: [1], _updateTime_: NOW + 5 } });
    expect(cleared.forms).toEqual({});
  });

  // In the last case the form holds `kept`, not `sent`, so a text typed after sending isn't lost.
  it.each<[string, FormAction]>([
    ['a field without a form', changeValue(getChatFormId(''), 'text', 'x')],
    ['a field without a name', changeValue('A', '', 'x')],
    ['missing fields', changeValues('A', undefined)],
    ['fields without a form', changeValues(getCommentFormId(undefined), { text: 'x' })],
    ['clearing an unknown form', clearForm('B')],
    ['clearing a text that has changed since it was sent', clearForm('A', { text: 'sent' })],
  ])('changes nothing for %s', (_, action) => {
    const state = stateWith({ A: { text: 'kept', _updateTime_: 1 } });
    expect(formStateReducer(state, action)).toBe(state);
  });
});

it('keeps what the user has written when the session ends, and nothing else', () => {
  const begin = changeValue('FORM_COMMENT_INPUT:p1', 'message', 'Ngon quá');
  const draft = changeValue('FORM_CHAT_DRAFTS', 'minh', 'Mai');
  const target = changeValue('FORM_CHAT_INPUT:minh', 'targetMessageId', 'm1');
  // This id isn't among those in `selectors`; such a form is kept rather than dropped.
  const text = changeValue('FORM_OF_A_NEW_FEATURE', 'text', 'x');
  const others = [changeValue('FORM_LOGIN', 'phoneNumber', '9'), changeValue('FORM_HOME_PAGE', 'pageId', 'p')];
  const actions: StoreAction[] = [begin, draft, target, text, ...others, resetGlobal()];
  // The explicit undefined makes the reducer supply its initial state; without it, `reduce` would
  // take the first action for the state.
  const { forms } = actions.reduce(formStateReducer, undefined as never as FormState);
  expect(Object.keys(forms)).toEqual([begin, draft, target, text].map(({ form }) => form));
});

describe('cleaning up when the app starts', () => {
  // A comment form is kept after 5 hours and dropped after 6. Forms dropped at 0 hours go however
  // fresh they are; the chat composer is one of them here because `c1` has no draft.
  it.each([
    { id: 'FORM_COMMENT_INPUT:p1', hours: 1, kept: true },
    { id: 'FORM_COMMENT_INPUT:p1', hours: 5, kept: true },
    { id: 'FORM_COMMENT_INPUT:p1', hours: 6, kept: false },
    { id: 'FORM_CHAT_INPUT:c1', hours: 0, kept: false },
    { id: 'FORM_LOADING', hours: 0, kept: false },
    { id: 'FORM_HOME_PAGE', hours: 6, kept: true },
    { id: 'FORM_TOP_NOTIFICATION', hours: 0, kept: false },
    { id: 'from-play-in-play', hours: 0, kept: false },
    { id: 'FORM_INVITATION', hours: 4, kept: true },
    { id: 'FORM_INVITATION', hours: 6, kept: false },
    { id: 'FORM_OF_A_NEW_FEATURE', hours: 500, kept: true },
    { id: 'FORM_CHAT_DRAFTS', hours: 500, kept: true },
  ])('$id changed $hours hours ago: kept $kept', ({ id, hours, kept }) => {
    // For 5 hours the time is NOW - 18,000,000. The field is `text`, not `message`, so age still
    // decides about a comment form.
    const forms = { [id]: { text: 'x', _updateTime_: NOW - hours * HOUR } };
    expect(formStateReducer(stateWith(forms), trimPersistedData()).forms).toEqual(kept ? forms : {});
  });

  it('keeps unfinished comments of any age, but no empty ones', () => {
    const begun = { 'FORM_COMMENT_INPUT:p1': { message: 'Ngon quá', _updateTime_: 1 } };
    // Null fields and an empty array count as nothing written.
    const sent = { 'FORM_COMMENT_INPUT:p2': { message: null, media: null, sent: [], _updateTime_: 1 } };
    expect(formStateReducer(stateWith({ ...begun, ...sent }), trimPersistedData()).forms).toEqual(begun);
  });

  it('keeps the target of an unfinished reply', () => {
    const target = { targetMessageId: 'm1', _updateTime_: 1 };
    const begun = { FORM_CHAT_DRAFTS: { c1: 'Ừ', c2: undefined, _updateTime_: 1 }, 'FORM_CHAT_INPUT:c1': target };
    // `c1` has a draft, so its target stays and only `isReplying` goes; the draft of `c2` is
    // undefined, so its whole form goes.
    const forms = { ...begun, 'FORM_CHAT_INPUT:c1': { ...target, isReplying: true }, 'FORM_CHAT_INPUT:c2': target };
    expect(formStateReducer(stateWith(forms), trimPersistedData()).forms).toEqual(begun);
  });

  it('drops forms without a time, and forgets how a sign-in was verified', () => {
    const login = { phoneNumber: '912345678', _updateTime_: NOW };
    const state = stateWith({ FORM_INVITATION: { text: 'x' }, FORM_LOGIN: { ...login, useAccountKit: true } });
    expect(formStateReducer(state, trimPersistedData()).forms).toEqual({ FORM_LOGIN: login });
  });
});

it('reads a form from getState before the given state, and returns an empty record if there is none', () => {
  const current = rootWith({ A: { text: 'current' } });
  const given = rootWith({ A: { text: 'given' }, B: { text: 'given' } });

  expect(getForm('A', () => current, given)).toEqual({ text: 'current' });
  // B exists only in the given state, and there is no falling back to that once `getState` is
  // passed.
  expect(getForm('B', () => current, given)).toEqual({});
  expect(getForm('B', null, given)).toEqual({ text: 'given' });
  expect(getForm('', null, given)).toEqual({});
  expect(getForm('A')).toEqual({});
});
