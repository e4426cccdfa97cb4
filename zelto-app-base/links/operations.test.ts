/*
 * Runs the link operations against a local service with prepared answers, and checks what ends up
 * in the store and in the saved text.
 */
import { startServiceForLan } from 'service/testing';
import { expect, it } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { fetchLinkContent, fetchLinkInfo } from './operations';
import { selectLinkInfos } from './selectors';
import { readSite } from './siteFiles';

const service = await startServiceForLan();
const { dispatch, getState } = store;

it('shows the original page when the service returns nothing, and otherwise what is valid', async () => {
  const link = 'https://vek.vn/pho-bo';
  // Sets the answer, fetches the page and returns the stored info. Both calls use the same link,
  // so the second also shows that a good answer replaces an earlier error.
  const load = async (body: unknown) => {
    service.fault({ path: paths.getLinkContent, body });
    await dispatch(fetchLinkContent(link));
    return selectLinkInfos(getState())?.get(link);
  };
  expect(await load('null')).toMatchObject({ link, error: true, fastMode: false });
  const contents = [null, { type: 'text', tag: 'p', content: {} }, { type: 'text', tag: 'p', content: 'Ngon' }];
  const info = await load({ title: 5, coverUrl: { url: 'a' }, contents });
  expect(info).toMatchObject({ title: '', coverUrl: undefined, error: false, fastMode: true });
  // The null entry is dropped, the second keeps its type and tag but loses the content that isn't
  // a string, and the third stays as it was.
  expect(await readSite(info?.filePath)).toEqual([{ type: 'text', tag: 'p' }, contents[2]]);
});

it('asks again for a page after a failure, and returns its description', async () => {
  const link = 'https://vek.vn/pho';
  service.fault({ path: paths.getLinkInfo, status: 500 });
  expect(await dispatch(fetchLinkInfo(link))).toBeUndefined();
  expect(selectLinkInfos(getState())?.get(link)).toMatchObject({ link, error: true });
  service.fault({ path: paths.getLinkInfo, body: { title: ' Phở ', description: ' ' } });
  // The title is trimmed, while the blank description is returned unchanged. The host comes from
  // the link, as the answer has none.
  expect(await dispatch(fetchLinkInfo(link))).toEqual({ link, title: 'Phở', description: ' ', hostname: 'vek.vn' });
  expect(selectLinkInfos(getState())?.get(link)).toMatchObject({ title: 'Phở', error: false });
});
