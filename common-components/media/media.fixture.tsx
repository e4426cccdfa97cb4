// One attachment of each kind.
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { Provider } from 'react-redux';
import { setReduxContext } from 'common-components/registries';
import { ScrollView } from 'platform/lists';
import { configs } from 'zelto-app-base/model/configs';
import type { Attachment } from 'zelto-app-base/model/records';
import { appearScene } from 'zelto-app-base/navigation/state';
import { openSession } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { MediaView } from './MediaView';

/**
 * Has a media code but no address of its own, so a playable address must come from the media
 * service. Given fields come last and can replace the defaults.
 */
const own = (mediaCode: string, fields?: Attachment): Attachment => ({ mediaCode, provider: 'zelto', ...fields });
const address = (code: string) => configs.mediaCdnUrl + code;
const GIF = `${location.origin}/common-components/res/tv_static_effect.gif`;

/**
 * Each key serves as heading, test id and player id, so it must be unique and match the names in
 * the browser test. Three entries share one GIF address and differ only in still, type and ratio.
 */
const attachments: Record<string, Attachment> = {
  picture: own('vinh-ha-long', { type: 'image', ratio: 1.5 }),
  'picture that tells its shape': { url: `${location.origin}/service/media/bien.jpg`, type: 'image' },
  video: own('thuyen', { type: 'video', coverUrl: address('thuyen-bia') }),
  'another video': { url: `${location.origin}/service/media/thuyen.mp4`, type: 'video', id: 'plain' },
  YouTube: { url: 'https://youtu.be/dQw4w9WgXcQ', type: 'video' },
  GIF: { url: GIF, coverUrl: address('meo'), type: 'dynamic_image', ratio: 1.5 },
  'GIF without a still': { url: GIF, type: 'dynamic_image', ratio: 1.5 },
  sticker: { url: GIF, type: 'sticker', ratio: 3 },
  voice: own('loi-nhan', { type: 'audio' }),
  missing: own('gone', { type: 'image', ratio: 2 }),
  'missing video': own('gone-too', { type: 'video', ratio: 2 }),
};

const events: [event: string, code?: string][] = [];
/**
 * Logs the media code, or the address if there is none: a tap on the first picture adds ['press',
 * 'vinh-ha-long'].
 */
const tell = (event: string) => (source: Attachment) => void events.push([event, source.mediaCode ?? source.url]);

const fixture = { store, events };
declare global {
  var mediaFixture: typeof fixture;
}
// The browser test reads the events through this global from inside the page.
globalThis.mediaFixture = fixture;

// Must happen before rendering, because the views get operations such as `getMediaInfo` from the
// registries.
setReduxContext(offeredOperations, store);
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
// The id equals the `routeKey` of the views below, so they belong to the scene that has appeared.
store.dispatch(appearScene({ componentId: 'screen', componentName: 'SCREEN' }));

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <ScrollView style={{ flex: 1 }}>
      {Object.entries(attachments).map(([name, source]) => (
        <View key={name} testID={name} style={{ marginBottom: 12 }}>
          <Text>{name}</Text>
          <MediaView
            source={source}
            routeKey="screen"
            playerId={name}
            onPress={tell('press')}
            onLongPress={tell('long press')}
            onEnterFullScreen={tell('full screen')}
          />
        </View>
      ))}
    </ScrollView>
  </Provider>,
);
