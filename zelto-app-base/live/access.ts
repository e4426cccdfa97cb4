/*
 * Decides whether the user may watch a stream, and talks to them on the way. The check goes from
 * cheap to costly: what the store already knows, then the current settings from the service, then
 * a passcode or a request to the streamer. An accepted passcode is written to the store as public
 * mode, so that the next check can pass without a dialog. After waiting, the selected person is
 * compared with the one from before, because an answer for someone else must not count.
 */
import './slices';
import { alert } from 'platform/dialogs';
import { appError, informInSession, informOfFailure, informOfRefusal } from 'zelto-app-base/alerts/alerts';
import { getText } from 'zelto-app-base/chat/pickers/asking';
import {
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_PRIVACY_UNKNOWN,
  CHAT_CAM_STATUS_STREAMING,
} from 'zelto-app-base/model/streams';
import { isBlank } from 'zelto-app-base/model/text';
import { ApiError, ApiErrorCode } from 'zelto-app-base/service-client/request';
import { checkStreamPasscode } from 'zelto-app-base/service-client/streams';
import { selectPerson, selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { appStrings, sentences } from 'zelto-app-base/strings/app';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';
import { liveStrings } from 'zelto-app-base/strings/live';
import { getChatcamInfo } from './operations';
import { requestChatcam } from './privacy/requests';
import { selectStream } from './selectors';
import { type StreamInfo, updateChatCamStreamInfo } from './state';

type Check = ThunkAction<Promise<boolean>>;

/** Offers to ask the streamer for access. The answer comes later, if at all. */
function offerToAsk(streamerId: string): ThunkAction<void> {
  return (dispatch) => {
    async function ask() {
      if (!(await dispatch(requestChatcam({ streamerId })))) informInSession(sentences.notDone);
    }
    alert({
      ...commonAlertStrings.sendChatcamRequest,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.sendRequest, onPress: () => void ask() },
      ],
    });
  };
}

/** Resolves to undefined when the user closes the dialog. */
const askForPasscode = () =>
  getText({
    title: appStrings.setupPasscode,
    leftButtonLabel: commonLabels.close,
    rightButtonLabel: commonLabels.update,
    keyboardType: 'number-pad',
    autoFocus: true,
  }).catch(() => undefined);

/** Tries the last accepted passcode, then asks the user for one. */
function checkPasscode(streamerId: string, known?: string | null): Check {
  return async (dispatch, getState) => {
    const isRight = async (passcode: string) => {
      // Any code other than OK counts as a wrong passcode. An ApiError thrown by the request
      // passes through to checkStreamAccess, which shows it.
      const { code } = await checkStreamPasscode(selectToken(getState()), { streamerId, passcode });
      return code === ApiErrorCode.RESPONSE_CODE_OK;
    };
    if (known && !isBlank(known)) {
      if (await isRight(known)) {
        dispatch(updateChatCamStreamInfo({ streamerId, subscribeMode: CHAT_CAM_PRIVACY_PUBLIC }));
        return true;
      }
      // Clears the refused passcode in the store, so that it isn't tried again.
      dispatch(updateChatCamStreamInfo({ streamerId, passcode: null }));
    }
    const passcode = await askForPasscode();
    // Only undefined means that the dialog was closed; an empty text is still sent to the service.
    if (passcode === undefined) return false;
    if (await isRight(passcode)) {
      dispatch(updateChatCamStreamInfo({ streamerId, passcode, subscribeMode: CHAT_CAM_PRIVACY_PUBLIC }));
      return true;
    }
    const { title, message } = commonAlertStrings.chatCamPasscodeFail;
    appError(message, title);
    return false;
  };
}

/** Loads the current state of a stream. Shows an error if there is nothing to watch. */
function loadStream(id: string): Operation<StreamInfo> {
  return async (dispatch, getState) => {
    const person = selectPerson(getState());
    const failure = await dispatch(getChatcamInfo({ id }));
    // If the person changed during the request, the result no longer concerns the current one, so
    // this ends without a message.
    if (selectPerson(getState()) !== person) return undefined;
    const stream = selectStream(getState(), id);
    if (!failure && stream?.alive) return stream;
    if (failure) informOfRefusal(failure);
    else informOfFailure(liveStrings.streamOver);
    return undefined;
  };
}

/**
 * Returns whether the user may watch a stream. If needed, asks for the passcode or offers to ask the streamer. Loads
 * the current settings first, so that the user isn't asked for something outdated.
 */
export function checkStreamAccess(streamerId?: string): Check {
  return async (dispatch, getState) => {
    if (!streamerId) return false;
    const person = selectPerson(getState());
    const known = selectStream(getState(), streamerId);
    // A stream that is already streaming, and the user's own, need no request.
    if (known?.status === CHAT_CAM_STATUS_STREAMING || streamerId === selectUserId(getState())) return true;
    // This also holds after an accepted passcode, which sets the mode to public, as long as the
    // stream is alive.
    if (known?.alive && known.subscribeMode === CHAT_CAM_PRIVACY_PUBLIC) return true;
    const stream = await dispatch(loadStream(streamerId));
    if (!stream) return false;
    if (stream.subscribeMode === CHAT_CAM_PRIVACY_UNKNOWN) {
      dispatch(offerToAsk(streamerId));
      return false;
    }
    // The unknown mode was handled above, so each remaining mode except passcode, even a missing
    // one, lets the user in.
    if (stream.subscribeMode !== CHAT_CAM_PRIVACY_PASSCODE) return true;
    try {
      // The person is compared only after the passcode check has ended, since the dialog can stay
      // open for long.
      return (await dispatch(checkPasscode(streamerId, stream.passcode))) && selectPerson(getState()) === person;
    } catch (failure) {
      // Only an ApiError becomes a message; other errors go on to the caller.
      if (!(failure instanceof ApiError)) throw failure;
      informOfRefusal(failure);
      return false;
    }
  };
}
