/*
 * Checks what the openers hand to the navigation and which player they make active, with showModal
 * and showOverlay replaced by spies. The tests share the real store, so the hook first releases
 * the presentation, makes the home page the current route and chooses "before" as the active
 * player. The viewers must pass that player on as the previous one.
 */
import { beforeEach, expect, test, vi, type MockInstance } from 'vitest';
import { Navigation } from 'platform/navigation';
import { disappeared } from 'platform/navigation/events';
import { HOME_PAGE, PLAY_IN_PLAY_PAGE } from 'zelto-app-base/model/screenNames';
import { releasePresentation } from 'zelto-app-base/navigation/presentation';
import { appearRoute } from 'zelto-app-base/navigation/routeTracker';
import { store } from 'zelto-app-base/store/store';
import { openMediaViewer, openPlayInPlay, openVideoViewer } from './openers';
import { setActivePlayer } from './operations';

const film = { mediaCode: 'film', playerId: 'post' };
let showModal: MockInstance<typeof Navigation.showModal>;

const activePlayer = () => store.getState().mediaState.activePlayerId;
const shownModal = () => showModal.mock.lastCall![0] as { id: string; passProps: object; options: object };

beforeEach(() => {
  releasePresentation();
  appearRoute(HOME_PAGE, HOME_PAGE);
  showModal = vi.spyOn(Navigation, 'showModal').mockResolvedValue('');
  store.dispatch(setActivePlayer('before'));
});

test('only one small window opens at a time, and another can open after it failed or was closed', async () => {
  const showOverlay = vi.spyOn(Navigation, 'showOverlay').mockRejectedValueOnce(new Error('No such component.'));
  showOverlay.mockResolvedValue('');
  const open = async () => {
    store.dispatch(openPlayInPlay(film));
    // Gives the catch handler of a rejected showOverlay its turn, because it clears the flag that
    // blocks the next window.
    await Promise.resolve();
    return showOverlay.mock.calls.length;
  };
  // The first call fails and frees the flag, the second opens the window, and the third is dropped
  // because the window is open.
  expect([await open(), await open(), await open()]).toEqual([1, 2, 2]);
  // The listener compares only the component name, so an id that no opener has used works too.
  disappeared.emit({ componentId: 'any', componentName: PLAY_IN_PLAY_PAGE });
  expect(await open()).toBe(3);
  expect(activePlayer()).toBe('post');
});

// Landscape alone is expected just for full screen with a wide or unknown ratio; the upright video
// with 0.6 keeps both orientations.
test.each([
  { isFullScreen: false, ratio: 1.8, orientation: ['portrait', 'landscape'] },
  { isFullScreen: true, ratio: 1.8, orientation: ['landscape'] },
  { isFullScreen: true, ratio: undefined, orientation: ['landscape'] },
  { isFullScreen: true, ratio: 0.6, orientation: ['portrait', 'landscape'] },
])('a video with ratio $ratio, full screen $isFullScreen, allows $orientation', ({ isFullScreen, ratio, orientation }) => {
  const video = { ...film, ratio };
  store.dispatch(openVideoViewer(video, { isFullScreen }));
  expect(shownModal()).toMatchObject({
    id: 'VIDEO_VIEWER_PAGE_post',
    passProps: { video, isFullScreen, previousActivePlayerId: 'before' },
    options: { layout: { orientation } },
  });
  expect(activePlayer()).toBe('post');
});

// Index 1 is the film. Index 2 is past the end of the two items, and a missing index is looked up
// as -1, so neither finds an item and the active player stays.
test.each([
  { initIndex: 1, active: 'post' },
  { initIndex: 2, active: 'before' },
  { initIndex: undefined, active: 'before' },
])('the media viewer opened at $initIndex makes "$active" the active player', ({ initIndex, active }) => {
  const medias = [{ mediaCode: 'picture' }, film];
  store.dispatch(openMediaViewer(medias, { initIndex }));
  expect(shownModal().passProps).toMatchObject({ medias, initIndex, previousPlayerId: 'before' });
  expect(activePlayer()).toBe(active);
});
