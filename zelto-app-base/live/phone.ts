import { onOrientation } from 'platform/device';
import { onPageEnd } from 'platform/system';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { store } from 'zelto-app-base/store/store';
import { closeCamStream } from './lifecycle';
import { updateChatcamMetaData } from './publishing/operations';
import { selectChatCamStreamMap } from './selectors';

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

// or the service would believe the user on air for a while
onPageEnd(() => {
  for (const { streamerId, attempt } of selectChatCamStreamMap(getState()).values()) {
    if (attempt) void dispatch(closeCamStream({ streamerId }));
  }
});
