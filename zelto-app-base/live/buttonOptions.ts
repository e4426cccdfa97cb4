/*
 * Decides what happens when the user presses one of the two stream buttons. Both first make sure
 * of the device permissions, then look at the stream that holds the camera: while it is on air,
 * waiting requests are shown, or else a message about what uses the camera. Otherwise one button
 * offers a choice and the other goes straight to the livecam. The right of the account to publish
 * is checked last, just before something is opened.
 */
import type { StreamButtonProps } from 'common-components/live/ChatCamButton';
import { appError } from 'zelto-app-base/alerts/alerts';
import { showOptions } from 'zelto-app-base/alerts/options';
import {
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
} from 'zelto-app-base/model/streams';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { ensureDevicePermissions } from './devicePermissions';
import { openChatcamRequestList, openLivecamRecorder, startChatcam } from './openers';
import { isBusy } from './model/presence';
import { mayPublishChatcam, mayPublishLivecam, selectCamera, selectChatcamRequests } from './selectors';
import type { StreamInfo } from './state';

/** Where a stream is started from and who may watch it. */
type Start = Pick<StreamButtonProps, 'source' | 'scopes'>;
type Opener = ThunkAction<Promise<void>>;

/**
 * Being alive isn't enough: a chatcam with status ready is not on air.
 */
const isOnAir = (stream?: StreamInfo) => Boolean(stream?.alive && stream.status === CHAT_CAM_STATUS_STREAMING);
const explain = ({ title, message }: { title: string; message: string }) => appError(message, title);

/** Only one stream can use the camera. */
function explainBusyCamera({ streamMode }: StreamInfo): void {
  // Any other mode, or none, shows no message.
  if (streamMode === CHAT_CAM_STREAM_MODE_CHATCAM) explain(alertStrings.chatcamIsBroadcasting);
  if (streamMode === CHAT_CAM_STREAM_MODE_LIVECAM) explain(alertStrings.livecamIsBroadcasting);
}

function beginChatcam(start: Start): ThunkAction<void> {
  return (dispatch, getState) => {
    if (mayPublishChatcam(getState())) void dispatch(startChatcam(start));
    else explain(alertStrings.chatcamPublishNotAllowed);
  };
}

function beginLivecam(start: Start): ThunkAction<void> {
  return (dispatch, getState) => {
    if (mayPublishLivecam(getState())) void dispatch(openLivecamRecorder(start));
    else explain(alertStrings.livecamPublishNotAllowed);
  };
}

/** Lets the user choose what to start. While they are live, shows the requests to watch instead. */
export function showChatcamButtonOptions(start: Start): Opener {
  return async (dispatch, getState) => {
    if (!(await dispatch(ensureDevicePermissions()))) return;
    // Read after the permission request, because the stream may have changed while the user was
    // answering.
    const stream = selectCamera(getState());
    if (stream && isOnAir(stream)) {
      if (selectChatcamRequests(getState())?.size) dispatch(openChatcamRequestList());
      else explainBusyCamera(stream);
      return;
    }
    // This isn't awaited, so the promise of the button can resolve while the sheet is still open.
    showOptions([
      { label: `${commonLabels.chatcam} - ${commonHints.chatcamHint}`, onPress: () => dispatch(beginChatcam(start)) },
      {
        label: `${commonLabels.livecam} - ${commonHints.livecamHint}`,
        onPress: () => dispatch(beginLivecam(start)),
        isDestructive: true,
      },
    ]);
  };
}

export function showLivecamButtonOptions(start: Start): Opener {
  return async (dispatch, getState) => {
    if (!(await dispatch(ensureDevicePermissions()))) return;
    const stream = selectCamera(getState());
    // Requests must be looked at before the busy check, which would otherwise hide the list behind
    // a message.
    if (isOnAir(stream) && selectChatcamRequests(getState())?.size) dispatch(openChatcamRequestList());
    else if (stream && isBusy(stream)) explainBusyCamera(stream);
    else dispatch(beginLivecam(start));
  };
}
