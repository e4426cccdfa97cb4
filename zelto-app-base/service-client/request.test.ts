/*
 * Sends real requests to a local service and checks what callers and the two session hooks learn
 * about different failures. Tests plant a fault for one path, make a call and inspect the
 * resulting `ApiError` and the hook calls. Service, client settings and hook mocks are shared, so
 * each test relies on the reset before it.
 */
import { startService } from 'service/service';
import { afterAll, beforeEach, expect, it, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { getAirVisualInfo } from './airQuality';
import { getFriends, getSettings } from './people';
import { paths } from './paths';
import { ApiError, setApiConfig } from './request';
import { loginByPhone } from './session';

const service = await startService({ port: 0 });
const PATH = paths.getFriends;
const context = { dispatch: vi.fn(), getState: vi.fn() };
const onTokenInvalid = vi.fn();
const onNetworkRequestFailed = vi.fn();
const signIn = async () => (await loginByPhone(undefined, { idToken: 'phone:+84900000001' }))!.token!;

beforeEach(() => {
  service.reset();
  setConfigs({ serviceUrl: service.url, airQualityUrl: service.url });
  // Settings that are not given keep their value, so the timeout is set again here: a test that
  // failed halfway may have left it at 200 ms.
  setApiConfig({ onTokenInvalid, onNetworkRequestFailed, ctx: context, timeout: 5000 });
  vi.clearAllMocks();
});
afterAll(() => service.close());

/**
 * Copies the fields into a plain object, so that `toEqual` compares them all and ignores undefined
 * ones. Both callbacks belong to one `then`, so the error for an unexpected success is not caught
 * by the second.
 */
const failureOf = (call: Promise<unknown>) =>
  call.then(
    () => expect.unreachable('the call should fail'),
    (failure: ApiError) => {
      expect(failure).toBeInstanceOf(ApiError);
      const { status, error, message, path } = failure;
      return { status, error, message, path };
    },
  );

// The sign-in page has status 401, but parsing its body fails before the status is looked at. The
// error therefore has no status, and `onTokenInvalid` must not be called.
it.each([
  ['a lost connection', { drop: true }, { status: 'ERROR_NETWORK_REQUEST', message: 'Network request failed' }],
  ['a reply that takes too long', { delayMs: 400 }, { message: 'The request timed out' }],
  ['an HTML page instead of a reply', { status: 500, body: '<html>Bad gateway' }, { message: 'The reply is not JSON' }],
  ['a sign-in page of the Wi-Fi network', { status: 401, body: '<html>Welcome' }, { message: 'The reply is not JSON' }],
  ['half a reply', { body: '{"payload": {"profiles": [' }, { message: 'The reply is not JSON' }],
  ['a refusal', { status: 400 }, { status: 400, error: 'Refused', message: expect.any(String), path: PATH }],
])('fails after %s, and the next request works', async (_name, fault, failure) => {
  const token = await signIn();
  if ('delayMs' in fault) setApiConfig({ timeout: 200 });
  service.fault({ path: PATH, ...fault });
  expect(await failureOf(getFriends(token, { size: 5 }))).toEqual(failure);
  setApiConfig({ timeout: 5000 });

  expect(onNetworkRequestFailed.mock.calls).toEqual('drop' in fault ? [[context]] : []);
  expect(onTokenInvalid).not.toHaveBeenCalled();
  expect((await getFriends(token, { size: 5 }))?.profiles?.length).toBeGreaterThan(0);
});

it('reports a refused token as the one that the request was sent with, however late', async () => {
  const oldToken = await signIn();
  let refuse = () => {};
  service.fault({ path: paths.getSettings, status: 403, until: new Promise((resolve) => (refuse = resolve)) });
  const late = failureOf(getSettings(oldToken));

  // The sizes differ, so no two of these requests have the same path, fields and token, and each
  // refusal must be reported.
  const burst = await Promise.all([1, 2, 3].map((size) => failureOf(getFriends('nobody.x', { size }))));
  const report = [context, 'nobody.x', PATH, expect.any(String)];
  expect(burst.map(({ status }) => status)).toEqual([401, 401, 401]);
  expect(onTokenInvalid.mock.calls).toEqual([report, report, report]);

  // A newer session already works when the old request is refused. The hook must still get the old
  // token, to tell the two apart.
  expect(await getSettings(await signIn())).toHaveProperty('chat');
  refuse();
  expect((await late).status).toBe(403);
  expect(onTokenInvalid).toHaveBeenLastCalledWith(context, oldToken, paths.getSettings, expect.any(String));
});

it('keeps the session when the air quality service refuses or is unavailable', async () => {
  const hanoi = { latitude: 21.03, longitude: 105.85 };
  const token = await signIn();
  expect(await getAirVisualInfo(token, hanoi)).toMatchObject({ aqius: expect.any(Number) });
  expect((await failureOf(getAirVisualInfo('nobody.x', hanoi))).status).toBe(401);
  service.fault({ path: paths.getAirVisualInfo, drop: true });
  expect((await failureOf(getAirVisualInfo(token, hanoi))).status).toBe('ERROR_NETWORK_REQUEST');
  expect(onTokenInvalid).not.toHaveBeenCalled();
  expect(onNetworkRequestFailed).not.toHaveBeenCalled();
});

it('never includes a token from an invalid reply in its error', async () => {
  service.fault({ path: paths.authenticate, body: 'token=lan.sesame' });
  const failure = await loginByPhone(null, { idToken: 'phone:+84900000001' }).catch((error: unknown) => error);
  expect(failure).toBeInstanceOf(ApiError);
  // The stack contains the message, where a JSON parser would quote the body. The JSON text adds
  // the error's own fields.
  expect(`${(failure as Error).stack} ${JSON.stringify(failure)}`).not.toContain('sesame');
});
