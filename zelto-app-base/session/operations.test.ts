import { startService } from 'service/service';
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { ApiError } from 'zelto-app-base/service-client/request';
import { getSettings } from 'zelto-app-base/settings/operations';
import { store } from 'zelto-app-base/store/store';
import { getAccountInfo, loginAnonymous, loginByPhone } from './operations';
import { isLogin, selectAuthenState, selectToken, selectUserId } from './selectors';

const service = await startService({ port: 0 });
afterAll(() => service.close());

const LAN = 'phone:+84900000001';
const MINH = 'phone:+84900000002';
const { dispatch, getState } = store;

const callbacks = () => ({ onSuccess: vi.fn(), onFailure: vi.fn() });
const session = () => selectAuthenState(getState());

beforeEach(() => {
  service.reset();
  setConfigs({ serviceUrl: service.url });
  dispatch(resetGlobal());
});

it('opens a guest session, and then a signed-in one with profile and settings', async () => {
  const guest = callbacks();
  await dispatch(loginAnonymous('guest:1', guest.onSuccess, guest.onFailure));
  expect(guest.onSuccess).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ userId: selectUserId(getState()) }));
  expect(session()).toMatchObject({ anonymous: true, token: expect.any(String) });
  expect(isLogin(getState())).toBe(false);

  const { onSuccess, onFailure } = callbacks();
  await dispatch(loginByPhone(LAN, onSuccess, onFailure));
  expect(isLogin(getState())).toBe(true);
  expect(session()).toMatchObject({ userId: 'lan', id: 'lan', phoneNumber: '+84900000001', newUser: false });
  const { token } = session()!;
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 'lan', token, newUser: false }));
  expect(getState().contactState.contacts.get('lan')).toMatchObject({
    isMe: true,
    name: 'Nguyễn Thị Lan',
    sex: 'female',
  });
  await vi.waitFor(() => expect(getState().settingState.exploreConnect?.filters?.age).toEqual({ from: 18, to: 60 }));
  expect([guest.onFailure, onFailure].flatMap(({ mock }) => mock.calls)).toEqual([]);
});

describe('a late reply', () => {
  it.each([
    ['to a guest sign-in', paths.authenticate, (end: () => void) => loginAnonymous('guest:1', end, end)],
    ['to an earlier sign-in by phone', paths.authenticate, (end: () => void) => loginByPhone(MINH, end, end)],
    ['about the previous guest', paths.getAccountInfo, (end: () => void) => getAccountInfo(end)],
  ])('%s does not change the newer session', async (_name, path, begin) => {
    await dispatch(loginAnonymous('guest:0'));
    service.fault({ path, delayMs: 300 });
    const end = vi.fn();
    const late = dispatch(begin(end));
    await dispatch(loginByPhone(LAN));
    const before = session();
    expect(before?.userId).toBe('lan');

    await late;
    expect(session()).toBe(before);
    expect(end).not.toHaveBeenCalled();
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
    expect(getState().settingState.chat).toEqual({ allowStranger: true });
  });
});

describe('a failed sign-in', () => {
  it.each([
    ['without a token', { body: '{"userId": "a"}' }],
    ['without a user', { body: '{"token": "a.b"}' }],
    ['that is empty', { body: 'null' }],
    ['with a refusal', { status: 400 }],
  ])('reports the failure after a reply %s', async (_name, fault) => {
    await dispatch(loginAnonymous('guest:0'));
    const before = session();
    service.fault({ path: paths.authenticate, ...fault });
    // signing in by phone also sends the guest's token, so that the service can link the two
    service.fault({ path: paths.authenticate, userId: before!.userId, ...fault });

    const guest = callbacks();
    await dispatch(loginAnonymous('guest:1', guest.onSuccess, guest.onFailure));
    expect(guest.onFailure).toHaveBeenCalledExactlyOnceWith(expect.any(ApiError));
    const phone = callbacks();
    await dispatch(loginByPhone(LAN, phone.onSuccess, phone.onFailure));
    expect(phone.onFailure).toHaveBeenCalledExactlyOnceWith(true);

    expect(session()).toBe(before);
    expect(selectToken(getState())).toBeTruthy();
    expect([guest.onSuccess, phone.onSuccess].flatMap(({ mock }) => mock.calls)).toEqual([]);
  });
});

it('finishes a sign-in whose account data was lost on the way', async () => {
  service.fault({ path: paths.getAccountInfo, drop: true });
  const { onSuccess, onFailure } = callbacks();
  await dispatch(loginByPhone(LAN, onSuccess, onFailure));
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 'lan', newUser: false }));
  expect(onFailure).not.toHaveBeenCalled();
});

it.each([
  { refused: 'only the guest’s token', ends: ['signed in'] },
  { refused: 'the number', ends: ['failed', 'failed'] },
])('a refused sign-in by phone waits for the silent one after it: $refused refused', async ({ refused, ends }) => {
  await dispatch(loginAnonymous('guest:0'));
  const userId = refused === 'the number' ? undefined : selectUserId(getState())!;
  service.fault({ path: paths.authenticate, userId, status: 403, times: 2 });
  const told: string[] = [];
  const login = () =>
    dispatch(
      loginByPhone(
        LAN,
        () => told.push('signed in'),
        () => told.push('failed'),
      ),
    );
  const first = login();
  dispatch(resetGlobal());
  await Promise.all([first, login()]);
  expect(told).toEqual(ends);
});

it('keeps an accepted sign-in when only a later one fails', async () => {
  await dispatch(loginAnonymous('guest:0'));
  service.fault({ path: paths.authenticate, delayMs: 100, times: 2 });
  const first = callbacks();
  const login = dispatch(loginByPhone(LAN, first.onSuccess, first.onFailure));
  await dispatch(loginByPhone('refused'));
  await login;
  expect(selectUserId(getState())).toBe('lan');
  expect(first.onSuccess).toHaveBeenCalledOnce();
  expect(first.onFailure).not.toHaveBeenCalled();
});

it('does not treat a user as signed in unless the service says so', async () => {
  service.fault({ path: paths.getAccountInfo, body: '{"id": "lan"}' });
  await dispatch(loginByPhone(LAN));
  expect(session()).toMatchObject({ userId: 'lan', anonymous: undefined });
  expect(isLogin(getState())).toBe(false);
});
