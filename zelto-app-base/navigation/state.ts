/*
 * Keeps in the store which tab, screen and overlays are showing. The action creators describe
 * scenes that appear or disappear, and the reducer hands these to `appear` and `disappear`, which
 * decide by component name. Overlays have fields of their own, so they leave the current screen
 * alone. Media viewers also save the scene beneath them on a stack, so that closing them can
 * restore it. Actions that change nothing return the same state object.
 */
import { change } from 'zelto-app-base/model/change';
import {
  CHATCAM_BALLOON,
  isNonScreenComponent,
  MEDIA_VIEWER_PAGE,
  PLAY_IN_PLAY_PAGE,
  TOP_NOTIFICATION,
} from 'zelto-app-base/model/screenNames';
import type { StoreAction } from 'zelto-app-base/store/types';

interface Scene {
  componentId?: string;
  componentName?: string;
}

export interface NavigationState {
  /** The tab that the app last selected. */
  tabIndex: number;
  /** The screen that appeared last, without overlays. */
  currentComponentId?: string;
  currentComponentName?: string;
  /** Null after the overlay has closed. */
  playInPlayComponentId?: string | null;
  /**
   * Set by its own action, independently of the overlay's component id.
   */
  playInPlayPlayerId?: string;
  /** Null after the overlay has closed. */
  topNotificationComponentId?: string | null;
  /** The scene that each open media viewer covers, oldest first. */
  pageStack: readonly Scene[];
}

export const ACTION_CHANGE_TAB = 'NAVIGATION_ACTION/ACTION_CHANGE_TAB';
export const APPEAR_SCENE = 'NAVIGATION_ACTION/APPEAR_SCENE';
export const DISAPPEAR_SCENE = 'NAVIGATION_ACTION/DISAPPEAR_SCENE';
export const SET_PLAY_IN_PLAY_PLAYER_ID = 'NAVIGATION_ACTION/SET_PLAY_IN_PLAY_PLAYER_ID';

export type NavigationAction =
  | { type: typeof ACTION_CHANGE_TAB; tabIndex: number }
  | ({ type: typeof APPEAR_SCENE } & Scene)
  | ({ type: typeof DISAPPEAR_SCENE } & Scene)
  | { type: typeof SET_PLAY_IN_PLAY_PLAYER_ID; playerId: string };

/**
 * Copies just the two fields, so a caller can pass a larger route object without its other
 * properties ending up in the action.
 */
export function appearScene({ componentId, componentName }: Scene): NavigationAction {
  return { type: APPEAR_SCENE, componentId, componentName };
}

export function disappearScene({ componentId, componentName }: Scene): NavigationAction {
  return { type: DISAPPEAR_SCENE, componentId, componentName };
}

export function setPlayInPlayPlayerId(playerId: string): NavigationAction {
  return { type: SET_PLAY_IN_PLAY_PLAYER_ID, playerId };
}

const initialState: NavigationState = { tabIndex: 0, pageStack: [] };

function appear(state: NavigationState, { componentId, componentName }: Scene): NavigationState {
  // Without an id there is nothing to make current or to close later.
  if (!componentId) return state;
  const current = { currentComponentId: componentId, currentComponentName: componentName };
  switch (componentName) {
    case TOP_NOTIFICATION:
      return change(state, { topNotificationComponentId: componentId });
    case PLAY_IN_PLAY_PAGE:
      return change(state, { playInPlayComponentId: componentId });
    // A balloon floats above a screen, so the screen below stays current.
    case CHATCAM_BALLOON:
      return state;
    case MEDIA_VIEWER_PAGE: {
      // Read from the state before the change, since `current` replaces these fields in the same
      // step. Both are undefined if no screen has appeared yet.
      const covered = { componentId: state.currentComponentId, componentName: state.currentComponentName };
      return change(state, { ...current, pageStack: [...state.pageStack, covered] });
    }
    default:
      // Parts of a screen, such as a title in the top bar, also report that they appear and must
      // not replace the screen. A scene with an id but no name counts as a screen.
      return componentName && isNonScreenComponent(componentName) ? state : change(state, current);
  }
}

function disappear(state: NavigationState, { componentId, componentName }: Scene): NavigationState {
  if (!componentId) return state;
  switch (componentName) {
    case TOP_NOTIFICATION:
      return change(state, { topNotificationComponentId: null });
    case PLAY_IN_PLAY_PAGE:
      return change(state, { playInPlayComponentId: null });
    case MEDIA_VIEWER_PAGE: {
      // The newest entry is taken without comparing ids. With the stack [post, viewer], the first
      // closing makes the viewer current and leaves [post]; the second makes the post current and
      // leaves [].
      const covered = state.pageStack.at(-1);
      // A viewer that closes without a saved scene leaves the current screen as it is, instead of
      // clearing it.
      if (!covered) return state;
      return change(state, {
        currentComponentId: covered.componentId,
        currentComponentName: covered.componentName,
        pageStack: state.pageStack.slice(0, -1),
      });
    }
    default:
      // Other screens stay current until the next one appears, so there is no moment without a
      // current screen between the two.
      return state;
  }
}

export function navigationStateReducer(state = initialState, action: StoreAction): NavigationState {
  switch (action.type) {
    case ACTION_CHANGE_TAB:
      return change(state, { tabIndex: action.tabIndex });
    case APPEAR_SCENE:
      return appear(state, action);
    case DISAPPEAR_SCENE:
      return disappear(state, action);
    case SET_PLAY_IN_PLAY_PLAYER_ID:
      return change(state, { playInPlayPlayerId: action.playerId });
    default:
      return state;
  }
}
