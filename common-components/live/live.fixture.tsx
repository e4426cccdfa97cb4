// The app's navigation with live cameras on top, for the test beside this file. Drawn pictures replace the streams from
// a gateway.
import { Text, TextInput, View } from 'react-native';
import { reduxContext, setReduxContext } from 'common-components/registries';
import { Navigation, start } from 'platform/navigation';
import { TouchableOpacity } from 'platform/touch';
import 'zelto-app-base/chat/slices';
import 'zelto-app-base/live/slices';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CONVERSATION_TYPE_USER_ROOMS, MEDIA_TYPE_CHATCAM } from 'zelto-app-base/model/domain';
import { FEED_DETAIL_PAGE, HOME_PAGE } from 'zelto-app-base/model/screenNames';
import {
  CHAT_CAM_STATUS_END,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_TYPE_PUBLISHERS,
} from 'zelto-app-base/model/streams';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { loadZeltoIcons } from 'zelto-app-base/navigation/iconMap';
import { DEFAULT_PAGE_OPTIONS } from 'zelto-app-base/navigation/options';
import { openSession } from 'zelto-app-base/session/state';
import type { LiveView } from 'zelto-app-base/live/watching/keeper';
import { installListeners } from 'zelto-app-base/shell/listeners';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { registerScreens } from 'zelto-app-base/shell/registrations';
import { createHomeRoot } from 'zelto-app-base/shell/roots';
import { store } from 'zelto-app-base/store/store';
import { PinnedChatCamStrip } from './PinnedChatCamStrip';

/** The calls made by the components, in order. */
const events: string[] = [];
/**
 * Reads the store at each call, so a test sees the present state and not that of the page's start.
 */
const hasPicture = (id: string) => Boolean(selectChatCamStreamMap(store.getState()).get(id)?.stream);
const change = (changes: StreamChange) => void store.dispatch(updateChatCamStreamInfo(changes));

/** Creates an animated picture with its own colour. */
function draw(id: string, width: number, height: number): MediaStream {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const picture = canvas.getContext('2d')!;
  // The sum of the character codes picks the hue, so an id has the same colour in each run. For
  // "ba" it is 37 * (98 + 97) = 7215, and 7215 % 360 = 15.
  const hue = Array.from(id).reduce((sum, letter) => sum + 37 * letter.charCodeAt(0), 0) % 360;
  let time = 0;
  // A captured canvas delivers new frames when it is painted, so the picture has to keep changing.
  // The background is filled first to wipe the name, which then moves one pixel per step and jumps
  // back after 40 steps, or two seconds.
  setInterval(() => {
    time += 1;
    picture.fillStyle = `hsl(${hue} 60% 55%)`;
    picture.fillRect(0, 0, width, height);
    picture.fillStyle = 'white';
    picture.font = '40px sans-serif';
    picture.fillText(id, 20 + (time % 40), height / 2);
  }, 50);
  return canvas.captureStream();
}

/**
 * Holds view objects and not ids, because two views may show the same streamer. Removal works by
 * identity: `leaveStream` must get the object that `watchStream` got.
 */
const views = new Set<LiveView>();

function stop(streamerId: string): void {
  events.push(`leave ${streamerId}`);
  // Clearing the picture also lets a later `watchStream` start again, since that returns early
  // while a stream is stored.
  change({ streamerId, status: CHAT_CAM_STATUS_END, stream: null });
}

const streams = {
  watchStream: (view: LiveView) => () => {
    const { streamerId } = view;
    // Comes before the early return, so that a view joining a running stream is counted too and
    // keeps it alive.
    views.add(view);
    // A stored ratio of 0.75 gives a picture of 480 by 640. Without one it is square.
    const { ratio = 1, stream } = selectChatCamStreamMap(store.getState()).get(streamerId) ?? {};
    if (stream) return;
    events.push(`watch ${streamerId}`);
    change({ streamerId, status: CHAT_CAM_STATUS_STREAMING, stream: draw(streamerId, 480, 480 / ratio) });
  },
  leaveStream: (view: LiveView) => () =>
    void setTimeout(() => {
      // Decides when the second is over, not when the view leaves. If another view of the same
      // streamer has been added meanwhile, the stream goes on and nothing is logged.
      views.delete(view);
      if (![...views].some(({ streamerId }) => streamerId === view.streamerId)) stop(view.streamerId);
    }, 1000),
  closeCamStream:
    ({ streamerId }: { streamerId: string }) =>
    () =>
      stop(streamerId),
};

const room = { id: 'room', conversationType: CONVERSATION_TYPE_USER_ROOMS, permissions: { room_control_pin: 'authorized' } };

function pin(...ids: string[]) {
  for (const streamerId of ids) change({ streamerId, streamMode: CHAT_CAM_STREAM_MODE_LIVECAM, ratio: 0.75, noSubscribers: 3 });
  // The order runs against the arguments: with six ids the first gets 6 and the last gets 1. The
  // row therefore begins with the last id.
  const attachments = ids.map((streamerId, index) => ({ type: MEDIA_TYPE_CHATCAM, streamerId, order: ids.length - index }));
  // The id has to match the one given to `PinnedChatCamStrip` in `Page`.
  store.dispatch(updateConversations([{ ...room, attachments } as never]));
}

const startedTime = new Date().toISOString();
const openBalloon = (changes: StreamChange & { streamerId: string }, initialPosition = 'bottom') => {
  // The defaults come first, so a caller's values win.
  change({ noSubscribers: 12, startedTime, ratio: 0.75, ...changes });
  const { streamerId, streamType } = changes;
  const passProps = { streamerId, streamType, initialPosition };
  // Touches beside the balloon must reach the screen below, or "pressed" would never be logged.
  const options = { layout: { backgroundColor: 'transparent' }, overlay: { interceptTouchOutside: false } };
  void Navigation.showOverlay({ name: 'CHATCAM_BALLOON', passProps, options });
};
/**
 * "lan" is the signed-in user. The picture is stored before the balloon opens, so `watchStream`
 * finds it and logs nothing.
 */
const openOwnBalloon = () =>
  openBalloon(
    {
      streamerId: 'lan',
      streamType: CHAT_CAM_TYPE_PUBLISHERS,
      status: CHAT_CAM_STATUS_STREAMING,
      stream: draw('lan', 480, 640),
    },
    'top',
  );

globalThis.liveFixture = { events, hasPicture, change, pin, openBalloon, openOwnBalloon };
declare global {
  // Has to be `var`: a `let` or `const` would not be typed as a property of `globalThis`.
  var liveFixture: {
    events: string[];
    hasPicture(id: string): boolean;
    change: typeof change;
    pin: typeof pin;
    openBalloon: typeof openBalloon;
    openOwnBalloon: typeof openOwnBalloon;
  };
}

class Page extends BaseScreen {
  override render() {
    return (
      <View style={{ flex: 1 }}>
        <PinnedChatCamStrip id="room" active viewerRatio={0.75} style={{ height: 200, backgroundColor: '#333' }} />
        <TextInput placeholder="write" style={{ fontSize: 16, padding: 12, backgroundColor: 'white' }} />
        <TouchableOpacity onPress={() => events.push('pressed')} style={{ flex: 1, padding: 16 }}>
          <Text>beneath</Text>
        </TouchableOpacity>
      </View>
    );
  }
}

setReduxContext(offeredOperations, store);
// Must follow `setReduxContext`, so that these replacements take the place of offered operations
// with the same names.
Object.assign(reduxContext, streams);
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
registerScreens();
for (const name of [HOME_PAGE, FEED_DETAIL_PAGE]) Navigation.registerComponent(name, () => Page, { store });
installListeners();

Navigation.onLaunched(async () => {
  // Icons and default options are ready before the first screen is built.
  await loadZeltoIcons();
  Navigation.setDefaultOptions(DEFAULT_PAGE_OPTIONS);
  await Navigation.setRoot(createHomeRoot());
});

start(document.getElementById('root')!);
