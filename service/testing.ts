import { setImmediate } from 'node:timers/promises';
import { correctClock } from 'platform/clock';
import { request } from 'platform/http';
import { afterAll, beforeEach, expect, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import type { Gateway } from './gateway';
import { type Service, startService } from './service';

/** A gateway whose rooms always have a publisher, and that transfers nothing. */
export const fakeGateway = (): Gateway => {
  let rooms = 0;
  return {
    port: 0,
    createToken: () => 'token',
    createRoom: async () => ({ room: (rooms += 1), pin: 'pin', secret: 'secret' }),
    findPublisher: async () => 7,
    destroyRoom: async () => undefined,
    stop: async () => undefined,
  };
};

/** Calls without a reply. */
const openCalls = new Set<Promise<unknown>>();

const { fetch } = globalThis;
globalThis.fetch = (...call) => {
  const reply = fetch(...call);
  const answered = reply
    .then((response) => response.clone().text())
    .catch(() => undefined)
    .finally(() => openCalls.delete(answered));
  openCalls.add(answered);
  return reply;
};

/** Resolves when all calls are answered, including those that a reply has caused. */
async function whenAnswered(): Promise<void> {
  while (openCalls.size) {
    await Promise.all(openCalls);
    await setImmediate();
  }
}

/** Before each test of a file, restores the sample data and signs Lan in with an otherwise empty store. */
export async function startServiceForLan(): Promise<Service> {
  const service = await startService({ port: 0, gateway: fakeGateway() });
  afterAll(async () => {
    // parts of the app that the last test has started to load
    await vi.dynamicImportSettled();
    await service.close();
  });
  beforeEach(async () => {
    // a late reply to the previous test would change the store during this one
    await whenAnswered();
    // that reply may have come from another time, if the test had changed the clock
    correctClock(Date.now(), Date.now());
    service.reset();
    setConfigs({ serviceUrl: service.url });
    store.dispatch(resetGlobal());
    // otherwise Lan's data would still be in the store
    store.dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
    store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  });
  return service;
}

/** Runs `change` after the service has handled the call of `load`, but before its reply arrives. */
export async function overtake(
  service: Service,
  path: string,
  load: () => Promise<unknown>,
  change: () => Promise<unknown>,
): Promise<void> {
  let reply = () => {};
  service.fault({ path, lateUntil: new Promise((resolve) => (reply = resolve)) });
  const asked = service.record(path);
  const loading = load();
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  await change();
  reply();
  await loading;
}

/** Repeats a call of Lan, as browsers do if the connection ends before the reply, and returns the reply. */
export async function repeat({ url }: Service, path: string, body: unknown): Promise<unknown> {
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'lan.test' };
  return (await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(body) })).json();
}

/** For tests with a simulated clock, which mock `platform/http`: the bodies sent to a path. */
export const sentTo = (path: string) =>
  vi.mocked(request).mock.calls.flatMap(([address, { body }]) => (address.endsWith(path) ? [JSON.parse(body!)] : []));
