/*
 * Tests the sign-in operations against a running test service, above all when replies overlap,
 * come late or fail. `service.fault` sets how the service answers a path, and the tests then check
 * the result of the operation and the session in the store. The store is shared by the tests, so
 * it is reset before each of them, as is the service.
 */
import { startService } from 'service/service';
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { getSettings } from 'zelto-app-base/settings/operations';
import { store } from 'zelto-app-base/store/store';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getAccountInfo, loginAnonymous, loginByPhone } from './operations';
import { isLogin, selectAuthenState, selectToken, selectUserId } from './selectors';

/**
 * Port 0 lets the system choose a free port, so the address is known only now and is passed on
 * through `setConfigs`.
 */
const service = await startService({ port: 0 });
afterAll(() => service.close());

const LAN = 'phone:+84900000001';
const MINH = 'phone:+84900000002';
const { dispatch, getState } = store;

const session = () => selectAuthenState(getState());

beforeEach(() => {
  service.reset();
  setConfigs({ serviceUrl: service.url });
  dispatch(resetGlobal());
});

it('opens a guest session, and then a signed-in one with profile and settings', async () => {
  expect(await dispatch(loginAnonymous('guest:1'))).toBe('signedIn');
  expect(session()).toMatchObject({ anonymous: true, token: expect.any(String) });
  expect(isLogin(getState())).toBe(false);

  expect(await dispatch(loginByPhone(LAN))).toBe('signedIn');
  expect(isLogin(getState())).toBe(true);
  expect(session()).toMatchObject({ userId: 'lan', id: 'lan', phoneNumber: '+84900000001', newUser: false });
  expect(getState().contactState.contacts.get('lan')).toMatchObject({
    isMe: true,
    name: 'Nguyễn Thị Lan',
    sex: 'female',
  });
  // The settings may come in after the sign-in has resolved, so this asks until they are there.
  await vi.waitFor(() => expect(getState().settingState.exploreConnect?.filters?.age).toEqual({ from: 18, to: 60 }));
});

describe('a late reply', () => {
  it.each([
    ['to a guest sign-in', paths.authenticate, () => loginAnonymous('guest:1')],
    ['to an earlier sign-in by phone', paths.authenticate, () => loginByPhone(MINH)],
    ['about the previous guest', paths.getAccountInfo, getAccountInfo],
  ])('%s does not change the newer session', async (_name, path, begin: () => ThunkAction<Promise<unknown>>) => {
    await dispatch(loginAnonymous('guest:0'));
    service.fault({ path, delayMs: 300 });
    const late = dispatch(begin());
    await dispatch(loginByPhone(LAN));
    const before = session();
    expect(before?.userId).toBe('lan');

    // The late operation gives undefined, neither success nor failure, so `bootstrapFirebaseLogin`
    // would show no error screen for it. `toBe` below requires the very same session object, so
    // even replacing it with an equal one would fail.
    expect(await late).toBeUndefined();
    expect(session()).toBe(before);
  });

  it('opens its session if there was only a reset meanwhile', async () => {
    service.fault({ path: paths.authenticate, delayMs: 100 });
    const late = dispatch(loginByPhone(LAN));
    dispatch(resetGlobal());
    await late;
    expect(selectUserId(getState())).toBe('lan');
  });

  it('does not tell the next user anything about the previous one', async () => {
    await dispatch(loginByPhone(LAN));
    service.fault({ path: paths.getSettings, body: '{"chat": {"allowStranger": false}}', delayMs: 200 });
    const late = dispatch(getSettings());
    dispatch(resetGlobal());
    await dispatch(loginByPhone(MINH));
    await late;
    // True is what Minh must see; false would come from Lan's delayed reply.
    expect(getState().settingState.chat).toEqual({ allowStranger: true });
  });
});

describe('a failed sign-in', () => {
  // A reply that lacks the token or the user counts as refused, like status 400, while status 500
  // counts as failed. The difference matters to `bootstrapFirebaseLogin`, which signs a phone user
  // out of `auth` only after a refusal.
  it.each([
    ['without a token', { body: '{"userId": "a"}' }, 'refused'],
    ['without a user', { body: '{"token": "a.b"}' }, 'refused'],
    ['that is empty', { body: 'null' }, 'refused'],
    ['with a refusal', { status: 400 }, 'refused'],
    ['with an error of the service', { status: 500 }, 'failed'],
  ])('reports the failure after a reply %s', async (_name, fault, result) => {
    await dispatch(loginAnonymous('guest:0'));
    const before = session();
    service.fault({ path: paths.authenticate, ...fault, times: Infinity });
    // signing in by phone also sends the guest's token, so that the service can link the two
    service.fault({ path: paths.authenticate, userId: before!.userId, ...fault, times: Infinity });
    expect(await dispatch(loginAnonymous('guest:1'))).toBe(result);
    expect(await dispatch(loginByPhone(LAN))).toBe(result);
    expect(session()).toBe(before);
    expect(selectToken(getState())).toBeTruthy();
  });
});

it('finishes a sign-in whose account data was lost on the way', async () => {
  service.fault({ path: paths.getAccountInfo, drop: true });
  expect(await dispatch(loginByPhone(LAN))).toBe('signedIn');
});

it.each([
  { refused: 'only the guest’s token', results: [undefined, 'signedIn'] },
  { refused: 'the number', results: ['refused', 'refused'] },
])('a refused sign-in by phone waits for the silent one after it: $refused refused', async ({ refused, results }) => {
  await dispatch(loginAnonymous('guest:0'));
  // Read before the reset below, which drops the guest. The second sign-in then starts without
  // that guest's token and is accepted, so the first one ends as undefined, overtaken, instead of
  // refused.
  const userId = refused === 'the number' ? undefined : selectUserId(getState())!;
  service.fault({ path: paths.authenticate, userId, status: 403, times: 2 });
  const first = dispatch(loginByPhone(LAN));
  dispatch(resetGlobal());
  expect(await Promise.all([first, dispatch(loginByPhone(LAN))])).toEqual(results);
});

it('keeps an accepted sign-in when only a later one fails', async () => {
  await dispatch(loginAnonymous('guest:0'));
  service.fault({ path: paths.authenticate, delayMs: 100, times: 2 });
  const login = dispatch(loginByPhone(LAN));
  // Begins while Lan's sign-in is still delayed. Being the later one isn't enough to make it
  // count: its failure must leave Lan's reply free to open the session.
  await dispatch(loginByPhone('refused'));
  expect(await login).toBe('signedIn');
  expect(selectUserId(getState())).toBe('lan');
});

it('does not treat a user as signed in unless the service says so', async () => {
  // The account reply holds nothing but the id, so `anonymous` stays undefined. That must not be
  // read as false, or someone who may be a guest would pass as signed in.
  service.fault({ path: paths.getAccountInfo, body: '{"id": "lan"}' });
  await dispatch(loginByPhone(LAN));
  expect(session()).toMatchObject({ userId: 'lan', anonymous: undefined });
  expect(isLogin(getState())).toBe(false);
});
