/*
 * Tests LinkPreview against the real store, with the two operations it uses replaced by mocks.
 * Page data is dispatched by hand, which lets a test check each stage of loading.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { updateLinkInfo } from 'zelto-app-base/links/state';
import { store } from 'zelto-app-base/store/store';
import { LinkPreview, type LinkPreviewProps } from './LinkPreview';

/**
 * Operations are functions that return an async function, hence the two arrows.
 */
const nothing = () => async () => undefined;
const fetchLinkInfo = vi.fn((_link?: string | null) => async () => undefined);
const openWebScreen = vi.fn(nothing);

beforeEach(() => {
  vi.clearAllMocks();
  setReduxContext({ fetchLinkInfo, openWebScreen }, store);
});

function show(props: LinkPreviewProps) {
  const { container, draw } = newDrawing();
  const redraw = (next: LinkPreviewProps) =>
    draw(
      <Provider store={store}>
        <LinkPreview {...next} />
      </Provider>,
    );
  redraw(props);
  /** The text without icons. */
  const text = () => container.textContent?.replace(/\p{Co}/gu, '');
  return { container, redraw, text, press: () => act(() => container.querySelector<HTMLElement>('[role=button]')!.click()) };
}

it.each(['row', 'card'] as const)('a %s shows the title of the page, and its address until that is loaded', (layoutType) => {
  // The store is kept between the cases, so each layout needs its own link. With a shared one, the
  // card would start with the data of the row.
  const link = `https://vek.vn/${layoutType}`;
  const { container, redraw, text } = show({ link, layoutType });
  expect(fetchLinkInfo).toHaveBeenCalledExactlyOnceWith(link);
  expect(text()).toBe(link);
  const hear = (info: object) => act(() => void store.dispatch(updateLinkInfo({ link, ...info })));
  hear({ error: true, title: 'Phở' });
  expect(text()).toBe(link);
  // No title is sent this time, yet the one from the failed update is expected below, so updates
  // of a link must be merged. The blank description must add no text.
  hear({ error: false, description: ' ', hostname: 'vek.vn' });
  expect(text()).toBe('PhởVEK.VN');
  expect(container.querySelector('img')).toBeNull();
  hear({ description: 'Ngon', coverUrl: 'https://vek.vn/pho.jpg' });
  expect(text()).toBe('PhởVEK.VNNgon');
  expect(container.querySelector('img')?.src).toBe('https://vek.vn/pho.jpg');
  // the link of a post may change while it is shown
  redraw({ link: 'https://vek.vn/other', layoutType });
  // A changed link must be fetched too, not just the one present at mounting.
  expect(fetchLinkInfo).toHaveBeenLastCalledWith('https://vek.vn/other');
});

it('opens the reader unless the caller handles the press', () => {
  const link = 'https://vek.vn/a';
  show({ link }).press();
  expect(openWebScreen).toHaveBeenCalledExactlyOnceWith(undefined, link);
  const onPress = vi.fn();
  show({ link, onPress }).press();
  expect(onPress).toHaveBeenCalledExactlyOnceWith(link);
  // The count is still 1 from the first preview, so a handler of the caller replaces the default
  // instead of running before it.
  expect(openWebScreen).toHaveBeenCalledTimes(1);
});
