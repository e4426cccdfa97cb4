import { onOrientation } from 'platform/device';
import { onPageEnd } from 'platform/system';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { store } from 'zelto-app-base/store/store';
import { closeCamStream } from './lifecycle';
import { updateChatcamMetaData } from './publishing/operations';
import { selectChatCamStreamMap } from './selectors';
import type { StreamInfo } from './state';

const { dispatch, getState } = store;

onOrientation((orientation) => {
  const { screenRatio } = DeviceInfo;
  const isLandscape = orientation === 'LANDSCAPE';
  void dispatch(
    updateChatcamMetaData({
      ratio: isLandscape ? 1 / screenRatio : screenRatio,
      orientation: isLandscape ? 'landscape' : 'portrait',
    }),
  );
});

function closeStreams(isMeant: (stream: StreamInfo) => boolean): void {
  for (const stream of selectChatCamStreamMap(getState()).filter(isMeant).values()) void dispatch(closeCamStream(stream));
}

// otherwise the service would show the user as live for a while
onPageEnd(() => closeStreams(({ attempt, isCounted }) => Boolean(attempt) || isCounted));
// leaves the streams that the user watched when the app was last killed
closeStreams(({ attempt, isRoomGuest }) => !attempt && isRoomGuest);
