import { withTimeout } from 'es-toolkit';
import { selectChatCamPrivacy, selectChatCamState, selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import {
  ADD_TO_CHATCAM_WHITE_LIST,
  CHANGE_PRIVACY_PASSCODE,
  CHANGE_PRIVACY_SCOPE,
  type ChatCamAction,
  chatCamStateReducer,
  type ChatCamPrivacy,
  REMOVE_FROM_CHATCAM_WHITE_LIST,
} from 'zelto-app-base/live/state';
import { CHAT_CAM_STATUS_STREAMING, CHAT_CAM_TYPE_PUBLISHERS, type ChatCamPrivacyScope } from 'zelto-app-base/model/streams';
import { ApiError } from 'zelto-app-base/service-client/request';
import { type PrivacyChange, updateChatcamPrivacy } from 'zelto-app-base/service-client/streams';
import { selectPerson, selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { whenPrivacyIsRestored } from './keptPasscode';

/** Resolves to whether the change was saved. While the user is live, the service may refuse it. */
type Change = ThunkAction<Promise<boolean>>;

/** The current request about who may watch. The next change and the next start wait for it. */
let currentRequest: Promise<unknown> | undefined;

/** How long to wait for the settings of the last run, in ms. */
const LONGEST_WAIT = 10_000;

/**
 * Returns what the next change or start has to wait for. Until the phone's settings have been read, it isn't known who may
 * watch.
 */
function findObstacle(): Promise<unknown> | undefined {
  const restoring = whenPrivacyIsRestored();
  if (!restoring) return currentRequest;
  return withTimeout(() => restoring, LONGEST_WAIT).catch(() => {
    throw new ApiError({ message: 'The settings of the camera can’t be read' });
  });
}

/** Sends a request that depends on who may watch. Changes to these settings wait for it. */
export function sendWithPrivacy<Reply>(send: () => Promise<Reply>): ThunkAction<Promise<Reply>> {
  return async () => {
    for (let obstacle = findObstacle(); obstacle; obstacle = findObstacle()) await obstacle;
    const reply = send();
    currentRequest = reply.catch(() => undefined).finally(() => (currentRequest = undefined));
    return reply;
  };
}

function isOnAir(state: RootState): boolean {
  const { streamType, status } = selectChatCamStreamMap(state).get(selectUserId(state) ?? '') ?? {};
  return streamType === CHAT_CAM_TYPE_PUBLISHERS && status === CHAT_CAM_STATUS_STREAMING;
}

type Describe = (after: ChatCamPrivacy, before: ChatCamPrivacy) => PrivacyChange;

/** Changes who may watch. While the user is live, the change shows only after the service has accepted it. */
function change(action: ChatCamAction, describe: Describe): Change {
  return async (dispatch, getState) => {
    const person = selectPerson(getState());
    const isSamePerson = () => selectPerson(getState()) === person;
    try {
      for (let obstacle = findObstacle(); obstacle; obstacle = findObstacle()) await obstacle;
      if (!isSamePerson()) return false;
      const state = getState();
      const token = selectToken(state);
      const before = selectChatCamState(state)!;
      const after = chatCamStateReducer(before, action);
      if (token && isOnAir(state) && after !== before) {
        const changes = describe(after.privacy, before.privacy);
        await dispatch(sendWithPrivacy(() => updateChatcamPrivacy(token, changes)));
        if (!isSamePerson()) return false;
      }
      dispatch(action);
      return true;
    } catch (failure) {
      if (failure instanceof ApiError) return false;
      throw failure;
    }
  };
}

/** Also turns off scopes that can't be combined with the new one. */
export function changePrivacyScope(scope: ChatCamPrivacyScope, enable = false): Change {
  return change({ type: CHANGE_PRIVACY_SCOPE, scope, enable }, ({ scopes }) => ({ scopes: scopes.toArray() }));
}

export function changePrivacyPasscode(passcode: string | null): Change {
  return change({ type: CHANGE_PRIVACY_PASSCODE, passcode }, () => ({ passcode }));
}

const addToWhiteList = (contactIds: string[], reset: boolean, describe: Describe) =>
  change({ type: ADD_TO_CHATCAM_WHITE_LIST, contactIds, reset }, describe);

/** Invites people to watch. `reset` removes all earlier invitations. */
export function addToChatcamWhitelist(contactIds: string[], reset = false): Change {
  return async (dispatch, getState) => {
    if (reset && selectChatCamPrivacy(getState())?.whiteList.size) {
      const removeAll = addToWhiteList([], true, (_, { whiteList }) => ({ removedWhitelist: whiteList.toArray() }));
      if (!(await dispatch(removeAll))) return false;
    }
    return dispatch(addToWhiteList(contactIds, false, () => ({ addedWhitelist: contactIds })));
  };
}

export function removeFromChatcamWhitelist(contactIds: string[]): Change {
  if (!contactIds.length) return async () => true;
  return change({ type: REMOVE_FROM_CHATCAM_WHITE_LIST, contactIds }, () => ({ removedWhitelist: contactIds }));
}
