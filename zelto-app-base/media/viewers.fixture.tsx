// The app's navigation with screens that contain videos, for the test beside this file.
import { memo } from 'react';
import { Text, TextInput, View } from 'react-native';
import { MediaView } from 'common-components/media/MediaView';
import { MediaCollage } from 'common-components/posts/MediaCollage';
import { runOperation, setReduxContext } from 'common-components/registries';
import { ScrollView } from 'platform/lists';
import { Navigation, start } from 'platform/navigation';
import { TouchableOpacity } from 'platform/touch';
import { configs } from 'zelto-app-base/model/configs';
import type { Attachment } from 'zelto-app-base/model/records';
import { FEED_DETAIL_PAGE, HOME_PAGE, LOG_PAGE } from 'zelto-app-base/model/screenNames';
import { BaseScreen, type ScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { loadZeltoIcons } from 'zelto-app-base/navigation/iconMap';
import { DEFAULT_PAGE_OPTIONS, PLAIN_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { pushScreen, showModalScreen } from 'zelto-app-base/navigation/presentation';
import { openSession } from 'zelto-app-base/session/state';
import { installListeners } from 'zelto-app-base/shell/listeners';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { registerScreens } from 'zelto-app-base/shell/registrations';
import { createHomeRoot } from 'zelto-app-base/shell/roots';
import { store } from 'zelto-app-base/store/store';

const VIDEO: Attachment = {
  mediaCode: 'thuyen',
  provider: 'zelto',
  type: 'video',
  ratio: 16 / 9,
  coverUrl: `${configs.mediaCdnUrl}thuyen-bia`,
};

const photo = (mediaCode: string): Attachment => ({ mediaCode, provider: 'zelto', type: 'image' });
const PHOTOS = [photo('da-lat'), photo('pho'), photo('sen')];

const openOther = () => store.dispatch(pushScreen({ componentName: FEED_DETAIL_PAGE, componentId: 'other' }));
const openLog = () => store.dispatch(showModalScreen(LOG_PAGE, LOG_PAGE, undefined, PLAIN_MODAL_OPTIONS));

/** Memoized like the rows of lists. */
const Video = memo(function Video({ componentId }: ScreenProps) {
  const video = { ...VIDEO, playerId: `video of ${componentId}` };
  return (
    <View testID={video.playerId}>
      <MediaView
        source={video}
        playerId={video.playerId}
        routeKey={componentId}
        tutorialHidden
        onEnterFullScreen={() => runOperation('openVideoViewer', video, { isFullScreen: true })}
        onPlayPictureInPicture={() => runOperation('openPlayInPlay', video)}
      />
    </View>
  );
});

class Page extends BaseScreen {
  override render() {
    const { componentId } = this.props;
    return (
      <ScrollView style={{ flex: 1 }} contentContainerStyle={{ gap: 8 }}>
        <Video componentId={componentId} />
        <TextInput placeholder="write" style={{ fontSize: 16, padding: 12, backgroundColor: 'white' }} />
        <TouchableOpacity onPress={openOther} style={{ padding: 16 }}>
          <Text>push</Text>
        </TouchableOpacity>
        <TouchableOpacity onPress={openLog} style={{ padding: 16 }}>
          <Text>modal</Text>
        </TouchableOpacity>
        <MediaCollage medias={PHOTOS} routeKey={componentId} />
      </ScrollView>
    );
  }
}

setReduxContext(offeredOperations, store);
store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
registerScreens();
for (const name of [HOME_PAGE, FEED_DETAIL_PAGE]) Navigation.registerComponent(name, () => Page, { store });
installListeners();

Navigation.onLaunched(async () => {
  await loadZeltoIcons();
  Navigation.setDefaultOptions(DEFAULT_PAGE_OPTIONS);
  await Navigation.setRoot(createHomeRoot());
});

start(document.getElementById('root')!);
