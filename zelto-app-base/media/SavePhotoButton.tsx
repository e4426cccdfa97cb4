/*
 * Offers a download button for photos whose address is found in the store, and shows the progress
 * in a dialog. A press first goes through the login guard and the photo permission, and only then
 * starts the download. The hook keeps the state of the latest download, and the callbacks of the
 * download carry its id so that they can't disturb a newer one.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AntDesign } from 'common-components/icons/iconSets';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { BLACK_10, PRIMARY, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_600_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { alert } from 'platform/dialogs';
import { Dialog, ProgressBar } from 'platform/kit';
import { MEDIA_PROVIDER_LOCAL, MEDIA_PROVIDER_ZELTO, MEDIA_TYPE_IMAGE, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { openPermissionSettings, requestPhotoPermission } from 'zelto-app-base/permissions/operations';
import { PERMISSION_DENIED, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences, spokenLabels } from 'zelto-app-base/strings/common';
import { downloadPhoto } from './savePhoto';

/**
 * A provider that isn't set counts as the app's own. The element type is unknown so that includes
 * accepts whatever type the provider has.
 */
const OWN_PROVIDERS: readonly unknown[] = [undefined, null, '', MEDIA_PROVIDER_LOCAL, MEDIA_PROVIDER_ZELTO];

/** Address of a photo that is stored on this app's own service. */
function findAddress({ mediaState }: RootState, { type, mediaCode, provider }: Attachment): string | undefined {
  if (type !== MEDIA_TYPE_IMAGE || !mediaCode || !OWN_PROVIDERS.includes(provider)) return undefined;
  // Takes the first format only. If the media, its formats or the address is absent, the result is
  // undefined and the button stays hidden.
  return mediaState.mediaMap.get(mediaCode)?.formats?.[0]?.url;
}

/** Each download has its own state in the dialog. Progress of earlier downloads is ignored. */
function useDownload() {
  // The id 0 stands for no download yet.
  const [shown, show] = useState({ id: 0, percent: 0, isOpen: false });
  // Uses the updater form because the callbacks run long after the render that created them. If a
  // download with id 1000 is followed by one with id 2000, a late call for 1000 returns the
  // current object unchanged, and React has nothing to render.
  const change = (id: number, next: Partial<typeof shown>) =>
    show((current) => (current.id === id ? { ...current, ...next } : current));

  function start(address: string) {
    // The start time in ms serves as the id.
    const id = Date.now();
    // Replaces the whole state, which makes this the current download and cuts off the one before.
    show({ id, percent: 0, isOpen: true });
    void downloadPhoto(
      address,
      (percent) => change(id, { percent }),
      () => change(id, { isOpen: false }),
    );
  }
  // Hiding closes the dialog but doesn't stop the download. Its progress is still recorded, and
  // the dialog stays closed because progress never sets isOpen.
  return { ...shown, start, hide: () => change(shown.id, { isOpen: false }) };
}

/** Saves a photo to the phone. Hidden for media that can't be saved. */
export function SavePhotoButton({ media }: { media: Attachment }) {
  const dispatch = useDispatch<Dispatch>();
  const address = useSelector((state: RootState) => findAddress(state, media));
  const permission = useSelector((state: RootState) => state.permissionState.photo);
  const { percent, isOpen, start, hide } = useDownload();

  function press(photo: string) {
    // Once denied, the permission isn't requested again here; the user is pointed to the settings
    // instead.
    if (permission === PERMISSION_DENIED) {
      const openSettings = () => void dispatch(openPermissionSettings());
      const buttons = [{ text: commonLabels.close }, { text: commonLabels.settings, onPress: openSettings }];
      alert({ title: commonLabels.inform, message: commonSentences.pleaseChangePhotoSettings, buttons });
    } else if (permission === PERMISSION_UNDETERMINED) {
      // The download follows only if the answer is truthy. After a refusal nothing more happens on
      // this press.
      void dispatch(requestPhotoPermission()).then((answer) => answer && start(photo));
    } else {
      start(photo);
    }
  }
  // The dialog stands outside the condition on the address, so it stays on screen when the user
  // moves on to an item that can't be saved while a photo is still downloading.
  return (
    <>
      {address ? (
        <LoginGuard>
          <Touchable
            accessibilityLabel={spokenLabels.savePhoto}
            data={address}
            intervalPress={TIME_SEC}
            style={styles.button}
            onPress={press}
          >
            <AntDesign name="download" size={20} color="white" />
          </Touchable>
        </LoginGuard>
      ) : null}
      <Dialog height={64} visible={isOpen} disablePan useModal onDismiss={hide} style={styles.dialog}>
        <Text style={styles.title}>{commonLabels.downloading}</Text>
        <ProgressBar
          accessibilityLabel={commonLabels.downloading}
          progress={percent}
          height={5}
          progressColor={PRIMARY}
          backgroundColor={BLACK_10}
        />
      </Dialog>
    </>
  );
}

const styles = StyleSheet.create({
  button: { ...FLATTEN_STYLES.centerAllContainer, margin: 8, minWidth: 28, minHeight: 28 },
  dialog: { justifyContent: 'center', gap: 12, paddingHorizontal: 16 },
  title: { ...FONT_WEIGHT_600_STYLE, color: TEXT_BLACK_PRIMARY, fontSize: 16 },
});
