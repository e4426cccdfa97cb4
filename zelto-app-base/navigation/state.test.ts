/*
 * Runs sequences of scene actions through the navigation reducer and compares the resulting
 * states. Most cases start from `atPost`, a state with a post in front of the home screen, and
 * check either what changed or that the very same object came back.
 */
import { expect, it } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import {
  CHATCAM_BALLOON,
  FEED_DETAIL_PAGE,
  HOME_PAGE,
  MEDIA_VIEWER_PAGE,
  PLAY_IN_PLAY_PAGE,
  TOP_NOTIFICATION,
} from 'zelto-app-base/model/screenNames';
import type { StoreAction } from 'zelto-app-base/store/types';
import { appearScene, disappearScene, navigationStateReducer, type NavigationState } from './state';

/**
 * Applies the actions from left to right. An undefined state makes the reducer start from its
 * initial one.
 */
const reduce = (state: NavigationState | undefined, ...actions: StoreAction[]) =>
  actions.reduce<NavigationState | undefined>(navigationStateReducer, state)!;

const appear = (name: string, componentId = name) => appearScene({ componentId, componentName: name });
/**
 * Uses the name as the id, so the player opened as 'player' below closes under a different id. The
 * reducer goes by the name.
 */
const disappear = (name: string) => disappearScene({ componentId: name, componentName: name });

const atPost = reduce(undefined, appear(HOME_PAGE), appear(FEED_DETAIL_PAGE, 'post'));

it('closing a media viewer restores the scene that it covered', () => {
  // The second viewer covers the first, so the stack holds the post and then a viewer. Closing one
  // leaves a viewer current, and closing both brings back the post.
  const viewers = reduce(atPost, appear(MEDIA_VIEWER_PAGE), appear(MEDIA_VIEWER_PAGE));
  expect(viewers).toMatchObject({ currentComponentId: MEDIA_VIEWER_PAGE, pageStack: [{ componentId: 'post' }, {}] });
  expect(reduce(viewers, disappear(MEDIA_VIEWER_PAGE))).toMatchObject({ currentComponentId: MEDIA_VIEWER_PAGE });
  expect(reduce(viewers, disappear(MEDIA_VIEWER_PAGE), disappear(MEDIA_VIEWER_PAGE))).toEqual(atPost);
});

it('stores the ids of overlays until they disappear', () => {
  const withOverlays = reduce(atPost, appear(TOP_NOTIFICATION), appear(PLAY_IN_PLAY_PAGE, 'player'));
  const overlays = { topNotificationComponentId: TOP_NOTIFICATION, playInPlayComponentId: 'player' };
  expect(withOverlays).toEqual({ ...atPost, ...overlays });
  expect(reduce(withOverlays, disappear(TOP_NOTIFICATION), disappear(PLAY_IN_PLAY_PAGE))).toEqual({
    ...atPost,
    topNotificationComponentId: null,
    playInPlayComponentId: null,
  });
});

it.each<[string, StoreAction]>([
  ['the current screen appears again', appear(FEED_DETAIL_PAGE, 'post')],
  ['the current screen disappears without a new one', disappear(FEED_DETAIL_PAGE)],
  ['a balloon appears', appear(CHATCAM_BALLOON)],
  ['a component of the top bar appears', appear('TextTitle')],
  ['a scene without an id appears', appearScene({ componentName: HOME_PAGE })],
  ['an unknown viewer disappears', disappear(MEDIA_VIEWER_PAGE)],
  ['everything is reset', resetGlobal()],
])('stays the same when %s', (_, action) => {
  // `toBe` compares by reference: an equal copy would fail, because it would make subscribers of
  // the store see a change.
  expect(reduce(atPost, action)).toBe(atPost);
});
