import { request } from 'platform/http';
import { afterAll, beforeEach, expect, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { openSession } from 'zelto-app-base/session/state';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import type { Gateway } from './gateway';
import { type Service, startService } from './service';

/** Gives rooms in which somebody always publishes, and carries nothing. */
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

/** For the tests of a file, each of which finds the service seeded anew and the store with nothing but Lan's session. */
export async function startServiceForLan(): Promise<Service> {
  const service = await startService({ port: 0, gateway: fakeGateway() });
  afterAll(async () => {
    // features that the last test has called and not waited for
    await vi.dynamicImportSettled();
    await service.close();
  });
  beforeEach(() => {
    service.reset();
    setConfigs({ serviceUrl: service.url });
    store.dispatch(resetGlobal());
    // what is Lan's would still be there for her
    store.dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
    const nothing = { waiting: undefined };
    store.dispatch({ type: RESTORE, restored: { formState: nothing, feedEditorState: nothing } });
    store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  });
  return service;
}

/** Does something once the service has answered the load's call of a path, and before that answer arrives. */
export async function overtake(
  service: Service,
  path: string,
  load: () => Promise<void>,
  change: () => Promise<void>,
): Promise<void> {
  service.fault({ path, lateMs: 200 });
  const asked = service.record(path);
  const loading = load();
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  await change();
  await loading;
}

/** Sends a call of Lan's again, as browsers do when the connection ends before the answer, and gives the reply. */
export async function repeat({ url }: Service, path: string, body: unknown): Promise<unknown> {
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'lan.test' };
  return (await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(body) })).json();
}

/** For tests that hold the clock, and so mock `platform/http`: the bodies sent to a path. */
export const sentTo = (path: string) =>
  vi.mocked(request).mock.calls.flatMap(([address, { body }]) => (address.endsWith(path) ? [JSON.parse(body!)] : []));
