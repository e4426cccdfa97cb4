/*
 * Changes settings in the store and sends them to the service, or loads them from there. A change
 * is described by an action and by the part of the settings it belongs to; changeAndSend applies
 * the action and sends that whole part as the store then holds it. Loaded settings enter the store
 * through the same kind of action as a chat change.
 */
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import * as service from 'zelto-app-base/service-client/people';
import { inAccount, inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { selectChatSettings } from './selectors';
import {
  type AgeRange,
  CHANGE_EXPLORED_AROUND_FRIEND_ENABLE,
  CHANGE_EXPLORED_FRIEND_AGE_FILTER,
  CHANGE_EXPLORED_FRIEND_ENABLE,
  CHANGE_EXPLORED_FRIEND_SEX_FILTER,
  changeSettings,
  isAgeRange,
  type ServiceSettings,
  type SettingAction,
} from './state';

type Change = ThunkAction<Promise<void>>;

export function getSettings(): Change {
  return inAccount(async ({ token, dispatch, load }) => {
    await load(service.getSettings(token), (settings) => dispatch(changeSettings(settings)));
  });
}

/** The change stays even if the service refuses. */
function changeAndSend(action: SettingAction, part: keyof ServiceSettings): Change {
  return inSession(async ({ token, dispatch, getState, changeAnyway }) => {
    // Reads the part on each call, not when the change is requested, so the request includes what
    // the store has taken in by then.
    const send = () => {
      const settings = { [part]: getState().settingState[part] };
      return inTurn('settings', () => service.changeSettings(token, settings));
    };
    await changeAnyway(() => dispatch(action), send, getSettings());
  });
}

export function changeExploredFriendSexFilter(sex: string[]): Change {
  return changeAndSend({ type: CHANGE_EXPLORED_FRIEND_SEX_FILTER, sex }, 'exploreConnect');
}

export function changeExploredFriendAgeFilter({ from, to }: AgeRange): Change {
  // The reducer ignores an invalid range too, but the unchanged settings would still be sent.
  // Ending here avoids that.
  return isAgeRange({ from, to })
    ? changeAndSend({ type: CHANGE_EXPLORED_FRIEND_AGE_FILTER, from, to }, 'exploreConnect')
    : async () => undefined;
}

export function changeExploredFriendEnable(enable: boolean): Change {
  return changeAndSend({ type: CHANGE_EXPLORED_FRIEND_ENABLE, enable }, 'exploreConnect');
}

export function changeExploredAroundFriendEnable(aroundEnable: boolean): Change {
  return changeAndSend({ type: CHANGE_EXPLORED_AROUND_FRIEND_ENABLE, enable: aroundEnable }, 'exploreConnect');
}

export function changeStrangerChatEnable(allowStranger: boolean): Change {
  return (dispatch, getState) => {
    // The action carries a complete chat object, so the other chat fields are copied into it
    // first.
    const chat = { ...selectChatSettings(getState()), allowStranger };
    return dispatch(changeAndSend(changeSettings({ chat }), 'chat'));
  };
}
