import './slices';
import { alert } from 'platform/dialogs';
import { appError } from 'zelto-app-base/alerts/alerts';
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
import type { ThunkAction } from 'zelto-app-base/store/types';
import { appStrings } from 'zelto-app-base/strings/app';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';
import { getChatcamInfo, type LiveStream } from './operations';
import { requestChatcam } from './privacy/requests';
import { selectChatCamStreamMap } from './selectors';
import { updateChatCamStreamInfo } from './state';

type Check = ThunkAction<Promise<boolean>>;

/** Offers to ask the streamer, whose answer comes later if at all. */
function offerToAsk(streamerId: string): ThunkAction<void> {
  return (dispatch) =>
    alert({
      ...commonAlertStrings.sendChatcamRequest,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.sendRequest, onPress: () => void dispatch(requestChatcam({ streamerId })) },
      ],
    });
}

/** Gives nothing when the user closes the question. */
const askForPasscode = () =>
  getText({
    title: appStrings.setupPasscode,
    leftButtonLabel: commonLabels.close,
    rightButtonLabel: commonLabels.update,
    keyboardType: 'number-pad',
    autoFocus: true,
  }).catch(() => undefined);

/** Tries the passcode that was accepted before, then the one that the user types. */
function checkPasscode(streamerId: string, known?: string | null): Check {
  return async (dispatch, getState) => {
    const isRight = async (passcode: string) => {
      const { code } = await checkStreamPasscode(selectToken(getState()), { streamerId, passcode });
      return code === ApiErrorCode.RESPONSE_CODE_OK;
    };
    if (known && !isBlank(known)) {
      if (await isRight(known)) {
        dispatch(updateChatCamStreamInfo({ streamerId, subscribeMode: CHAT_CAM_PRIVACY_PUBLIC }));
        return true;
      }
      dispatch(updateChatCamStreamInfo({ streamerId, passcode: null }));
    }
    const passcode = await askForPasscode();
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

const loadStream = (id: string): ThunkAction<Promise<LiveStream | undefined>> => (dispatch) =>
  new Promise((resolve) => void dispatch(getChatcamInfo({ id, resolve, reject: () => resolve(undefined) })));

/**
 * Whether the user may watch a stream. Where the streamer decides it offers to ask them, and a passcode it asks for.
 */
export function checkStreamAccess(streamerId?: string): Check {
  return async (dispatch, getState) => {
    if (!streamerId) return false;
    const person = selectPerson(getState());
    const known = selectChatCamStreamMap(getState()).get(streamerId);
    if (known?.status === CHAT_CAM_STATUS_STREAMING || streamerId === selectUserId(getState())) return true;
    const stream = known ?? (await dispatch(loadStream(streamerId)));
    if (!stream) return false;
    if (stream.subscribeMode === CHAT_CAM_PRIVACY_UNKNOWN) {
      dispatch(offerToAsk(streamerId));
      return false;
    }
    if (stream.subscribeMode !== CHAT_CAM_PRIVACY_PASSCODE) return true;
    try {
      return (await dispatch(checkPasscode(streamerId, stream.passcode))) && selectPerson(getState()) === person;
    } catch (failure) {
      if (failure instanceof ApiError) return false;
      throw failure;
    }
  };
}
