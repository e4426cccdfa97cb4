/*
 * Runs invitations through the real store: it fills the form, creates two invitations and lets a
 * user join one. The clock is faked, because an invitation's id is its creation time.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { FORM_INVITATION } from 'zelto-app-base/forms/selectors';
import { changeValues } from 'zelto-app-base/forms/state';
import { store } from 'zelto-app-base/store/store';
import { createInvitation } from './operations';
import { joinInvitation } from './state';

const { dispatch, getState } = store;
/**
 * The slice is optional in the store's type; importing the operations brings in the slices.
 */
const stored = () => getState().invitationState!;

beforeEach(() => vi.useFakeTimers({ now: 1000 }));

it('creates invitations from the form, and people can join each only once', () => {
  dispatch(changeValues(FORM_INVITATION, { type: 'COFFEE', title: 'Cà phê', place: 'Hồ Con Rùa', time: '19' }));
  dispatch(createInvitation());
  // Without this step both invitations would get the id 1000 and merge into one.
  vi.setSystemTime(2000);
  // Changes the title alone; type, place and time must still come from the first form.
  dispatch(changeValues(FORM_INVITATION, { title: 'Trà' }));
  dispatch(createInvitation());
  expect(stored().invitations.toArray()).toEqual(['1000', '2000']);
  expect(stored().invitationInfos.get('2000')).toMatchObject({
    type: 'COFFEE',
    title: 'Trà',
    location: 'Hồ Con Rùa',
    time: '19',
    createdTimeMs: 2000,
  });

  dispatch(joinInvitation('1000', 'lan'));
  const joined = stored();
  for (const [id, userId] of [
    ['1000', 'lan'],
    ['1000', null],
    ['unknown', 'lan'],
  ] as const)
    dispatch(joinInvitation(id, userId));
  // Compares by identity: a repeated join, a null user and an unknown id must return the very same
  // state object.
  expect(stored()).toBe(joined);
  expect(joined.invitationInfos.map(({ participants }) => participants!.toArray()).toObject()).toEqual({
    1000: ['lan'],
    2000: [],
  });
});
