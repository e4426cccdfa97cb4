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

// or the service would believe the user on air for a while
onPageEnd(() => closeStreams(({ attempt, isCounted }) => Boolean(attempt) || isCounted));
// what the user watched when the last run was killed
closeStreams(({ attempt, isRoomGuest }) => !attempt && isRoomGuest);
