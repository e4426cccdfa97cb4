/*
 * Checks which viewer opens, and with which media, when photos and videos in a post are pressed.
 * The same presses run against the stack and the collage. The viewers are replaced by mocks
 * registered as operations, so the tests look only at the arguments these receive.
 */
import { List } from 'immutable';
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { drawAhead, newDrawing } from 'common-components/testing';
import type { Attachment } from 'zelto-app-base/model/records';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { MediaCollage } from './MediaCollage';
import { MediaStack } from './MediaStack';

// Reports a spare moment at once, so that nothing drawn here waits for the browser to be idle. The
// rest of the module stays real.
vi.mock('platform/idle', async (load) => ({ ...(await load<object>()), useSpareMoment: () => true }));

/**
 * Shaped like an operation: the call with arguments returns an async function to be dispatched.
 */
const nothing = () => async () => undefined;
const openMediaViewer = vi.fn(nothing);
const openVideoViewer = vi.fn(nothing);
const openPlayInPlay = vi.fn(nothing);

beforeAll(() =>
  drawAhead(
    <Provider store={store}>
      <MediaStack playerId="p" medias={List(medias)} />
    </Provider>,
  ),
);
beforeEach(() => {
  // Both cases share the mocks, and the checks for exactly one call would otherwise count calls
  // from the previous case.
  vi.clearAllMocks();
  setLanguage('en');
  setReduxContext({ openMediaViewer, openVideoViewer, openPlayInPlay }, store);
});

const item = (type: Attachment['type'], name: string): Attachment => ({ type, url: `https://vek.vn/${name}`, ratio: 2 });
/**
 * The order matters, as the expectations use indexes: videos are at 0 and 4, photos at 1 and 3,
 * and a dynamic image lies between the photos.
 */
const medias = [item('video', 'a'), item('image', 'b'), item('dynamic_image', 'c'), item('image', 'd'), item('video', 'e')];

it.each([
  ['a stack', () => <MediaStack playerId="p" medias={List(medias)} />, true],
  ['a collage', () => <MediaCollage playerId="p" medias={medias} />, false],
])('%s opens all photos from a photo, and only the video from a video', (_name, drawAll, showsAll) => {
  const { container, draw } = newDrawing();
  draw(<Provider store={store}>{drawAll()}</Provider>);
  const press = (label: string, index = 0) => {
    const buttons = container.querySelectorAll<HTMLElement>('[role="button"], button');
    // A button is found by its own label or by the alt text of an image inside it.
    const named = [...buttons].filter((button) => `${button.ariaLabel}${button.querySelector('img')?.alt}`.includes(label));
    act(() => named[index]!.click());
  };
  // The second photo is `medias[3]`, but its index in the viewer is 1, because the viewer gets
  // only the photos.
  press('Photo', 1);
  expect(openMediaViewer).toHaveBeenCalledExactlyOnceWith([medias[1], medias[3]], { initIndex: 1 });
  press('Full screen');
  expect(openVideoViewer).toHaveBeenCalledExactlyOnceWith({ ...medias[0], playerId: 'p' }, { isFullScreen: true });
  press('small window');
  expect(openPlayInPlay).toHaveBeenCalledExactlyOnceWith({ ...medias[0], playerId: 'p' });
  expect(container.textContent?.includes('+1')).toBe(!showsAll);
  // The collage stops here, since its last item is summed up as "+1". Only the stack offers a
  // second video to open.
  if (!showsAll) return;
  press('Full screen', 1);
  // A later video gets its index added to the player id, which keeps it apart from the first one,
  // whose id is plain `p`.
  expect(openVideoViewer).toHaveBeenLastCalledWith({ ...medias[4], playerId: 'p:4' }, { isFullScreen: true });
});
