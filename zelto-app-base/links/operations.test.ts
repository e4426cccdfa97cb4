import { startServiceForLan } from 'service/testing';
import { expect, it } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { fetchLinkContent, fetchLinkInfo } from './operations';
import { selectLinkInfos } from './selectors';

const service = await startServiceForLan();
const { dispatch, getState } = store;

it.each([
  ['nothing', 'null'],
  ['an invalid title', { title: 5 }],
  ['an invalid cover', { title: 'Phở', coverUrl: { url: 'a' } }],
  ['an invalid paragraph', { title: 'Phở', contents: [{ type: 'text', tag: 'p', content: {} }] }],
])('shows the original page when the service returns %s', async (test, body) => {
  const link = `https://vek.vn/${test}`;
  service.fault({ path: paths.getLinkContent, body });
  await dispatch(fetchLinkContent(link));
  expect(selectLinkInfos(getState())?.get(link)).toMatchObject({ link, error: true, fastMode: false });
});

it('asks again for a page after an invalid description, and returns the new one', async () => {
  const link = 'https://vek.vn/pho';
  service.fault({ path: paths.getLinkInfo, body: { title: 'Phở', coverUrl: {} } });
  expect(await dispatch(fetchLinkInfo(link))).toBeUndefined();
  expect(selectLinkInfos(getState())?.get(link)).toMatchObject({ link, error: true });
  service.fault({ path: paths.getLinkInfo, body: { title: ' Phở ', description: ' ' } });
  expect(await dispatch(fetchLinkInfo(link))).toEqual({ link, title: 'Phở', description: ' ', hostname: 'vek.vn' });
  expect(selectLinkInfos(getState())?.get(link)).toMatchObject({ title: 'Phở', error: false });
});
