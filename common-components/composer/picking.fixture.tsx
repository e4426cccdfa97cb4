// Buttons to take and pick pictures and videos, below the results.
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { Provider } from 'react-redux';
import { MediaView } from 'common-components/media/MediaView';
import { setReduxContext } from 'common-components/registries';
import { loadCameraRoll } from 'zelto-app-base/cameraRoll/operations';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { MediaPickerButton, type MediaPickerButtonProps, type PickedMedia } from './MediaPickerButton';

/**
 * The keys are the labels by which the tests find the buttons.
 */
const BUTTONS: Record<string, MediaPickerButtonProps> = {
  gallery: { multiple: true },
  'short videos': { multiple: true, maxDurationMs: 2000 },
  camera: { fromCamera: true },
  avatar: { cropping: true, circleCropping: true },
};

/**
 * Tests read the last result and the store from here, since they run outside the page.
 */
const picking = {
  picked: [] as PickedMedia[],
  store,
  // Returns what dispatch returns, so a test can wait for the loading before it looks at the
  // photos.
  load: () => store.dispatch(loadCameraRoll()),
};
declare global {
  var pickingFixture: typeof picking;
}
globalThis.pickingFixture = picking;

setReduxContext(offeredOperations, store);

function Page() {
  const [medias, setMedias] = useState<PickedMedia[]>([]);
  // Writes each result twice: to the global object for the tests, and to the state so that the
  // media are displayed. A new pick replaces the previous one, and an empty result would clear the
  // list.
  const show = (picked: PickedMedia[]) => {
    picking.picked = picked;
    setMedias(picked);
  };
  return (
    <View style={{ padding: 16, gap: 8 }}>
      {Object.entries(BUTTONS).map(([name, props]) => (
        <MediaPickerButton key={name} {...props} accessibilityLabel={name} style={{ padding: 12 }} onPickMedias={show}>
          <Text>{name}</Text>
        </MediaPickerButton>
      ))}
      {medias.map((media) => (
        <MediaView key={media.id} source={media} style={{ width: 160 }} />
      ))}
    </View>
  );
}

createRoot(document.getElementById('root')!).render(
  <Provider store={store}>
    <Page />
  </Provider>,
);
