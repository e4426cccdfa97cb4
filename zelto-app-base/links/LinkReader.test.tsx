import { act } from 'react';
import { Provider } from 'react-redux';
import { startServiceForLan } from 'service/testing';
import { expect, it, onTestFinished, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { deleteFile } from 'platform/files';
import { store } from 'zelto-app-base/store/store';
import { LinkReader } from './LinkReader';
import { fetchLinkContent } from './operations';
import { selectLinkInfos } from './selectors';
import { readSite } from './siteFiles';
import { SiteText } from './SiteText';
import { updateLinkInfo } from './state';

vi.mock('./siteFiles', async (load) => {
  const siteFiles = await load<typeof import('./siteFiles')>();
  return { ...siteFiles, readSite: vi.fn(siteFiles.readSite) };
});

const service = await startServiceForLan();

function open(link: string) {
  const asked = service.record('/cms/content');
  const { container, draw } = newDrawing();
  const show = (active: boolean) =>
    draw(
      <Provider store={store}>
        <LinkReader link={link} componentId="reader" active={active} onClose={() => undefined} />
      </Provider>,
    );
  const comeBack = () => {
    show(false);
    show(true);
  };
  const wait = (check: () => void) =>
    vi.waitFor(async () => {
      await act(async () => undefined);
      check();
    });
  const seesText = () => wait(() => expect(container.textContent).toContain('Không ai sai cả'));
  const seesFrame = () => wait(() => expect(container.querySelector('iframe')?.src).toBe(link));
  show(true);
  return { container, asked, comeBack, seesText, seesFrame };
}

const pageOf = (test: string) => `${service.url}/pages/ca-phe-sua-da?${test}`;

it('shows whose page it is, whatever its title says', async () => {
  const link = 'https://dang-nhap.evil.vn/';
  store.dispatch(updateLinkInfo({ link, title: 'Vek', fastMode: false, error: false }));
  expect(open(link).container.textContent).toMatch(/Vek.*dang-nhap\.evil\.vn/);
});

it('loads a page again when its stored text was deleted', async () => {
  const link = pageOf('lost');
  await store.dispatch(fetchLinkContent(link));
  await deleteFile(selectLinkInfos(store.getState())!.get(link)!.filePath!);
  const { asked, seesText } = open(link);
  await seesText();
  expect(asked).toHaveLength(1);
});

it('shows the original page when its text can’t be read, and retries only once', async () => {
  const link = pageOf('unreadable');
  await store.dispatch(fetchLinkContent(link));
  vi.mocked(readSite).mockResolvedValue(null);
  onTestFinished(() => void vi.mocked(readSite).mockReset());
  const { asked, comeBack, seesFrame } = open(link);
  await seesFrame();
  comeBack();
  await seesFrame();
  expect(asked).toHaveLength(1);
});

it('retries a failed page when the reader returns, but not one without text', async () => {
  service.fault({ path: '/cms/content', status: 500 });
  const failed = open(pageOf('failed'));
  await failed.seesFrame();
  failed.comeBack();
  await failed.seesText();

  const elsewhere = open(`${service.url}/nowhere`);
  await elsewhere.seesFrame();
  elsewhere.comeBack();
  await elsewhere.seesFrame();
  expect(elsewhere.asked).toHaveLength(1);
});

it('draws only the start of a very long page, and more after a tap', () => {
  const contents = Array.from({ length: 50_000 }, (_, index) => ({ type: 'text', content: `Đoạn ${index}.` }));
  const { container, draw } = newDrawing();
  draw(<SiteText info={{ link: pageOf('endless') }} contents={contents} />);
  expect(container.textContent).toContain('Đoạn 199.');
  expect(container.textContent).not.toContain('Đoạn 200.');
  act(() => container.querySelector<HTMLElement>('[role=link]')!.click());
  expect(container.textContent).toContain('Đoạn 399.');
});
