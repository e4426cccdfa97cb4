/*
 * Shows the user's picture with a button to pick another, and sends a picked one to the service
 * only if a face is found in it. The state picked controls the spinner, and together with hasFace
 * it decides whether the avatar gets the address of the new picture. When picked is cleared at the
 * end, the avatar has only the user id, token and revision to go by again.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ButtonCaption } from 'common-components/buttons/ButtonCaption';
import { MediaPickerButton, type PickedMedia } from 'common-components/composer/MediaPickerButton';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { PRIMARY, PRIMARY_DARK, TEXT_BLACK_SECONDARY, WHITE_60 } from 'common-components/theme/colors';
import { AVATAR_SIZE_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { alert } from 'platform/dialogs';
import { detectFaces } from 'platform/mediaLibrary';
import type { Contact } from 'zelto-app-base/people/state';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch } from 'zelto-app-base/store/types';
import { alertStrings, hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { updateAccountInfo } from './operations';

const AVATAR_SIZE = 2 * AVATAR_SIZE_LARGE;

function alertAvatarNotAllow() {
  const { invalidAvatar, avatarDescription } = alertStrings;
  alert({ title: invalidAvatar, message: avatarDescription, buttons: [{ text: commonLabels.close }] });
}

/** The user's picture. It can only be changed to one that shows a face. */
export function AvatarField({ revision }: Pick<Contact, 'revision'>) {
  const userId = useSelector(selectUserId);
  const token = useSelector(selectToken);
  const dispatch = useDispatch<Dispatch>();
  /** The last picked picture, until the service has accepted or refused it. */
  const [picked, setPicked] = useState<PickedMedia>();
  const [hasFace, setFace] = useState(false);

  async function onPicker([avatarFile]: PickedMedia[]) {
    // An empty selection ends here, before the state changes, so an earlier picture that is still
    // being sent keeps its spinner.
    if (!avatarFile?.url) return;
    setPicked(avatarFile);
    // A previous success leaves hasFace set. Without the reset, the new picture would appear in
    // the avatar before it has been examined.
    setFace(false);
    // A failed detection becomes undefined and ends like a picture with zero faces: the alert is
    // shown and nothing is sent.
    const found = await detectFaces(avatarFile.url).catch(() => undefined);
    if (found?.faces.length) {
      setFace(true);
      // Awaited, so that the spinner stays until the update has ended.
      await dispatch(updateAccountInfo({ avatarFile }));
    } else {
      alertAvatarNotAllow();
    }
    // the user may have picked another picture meanwhile
    setPicked((latest) => (latest === avatarFile ? undefined : latest));
  }

  return (
    <View style={styles.field}>
      <MediaPickerButton
        cropping
        circleCropping
        accessibilityLabel={hints.setupAvatar}
        style={styles.button}
        onPickMedias={(medias) => void onPicker(medias)}
      >
        <View>
          <UserAvatar
            uri={hasFace ? picked?.url : undefined}
            userId={userId}
            token={token}
            changeKey={revision}
            size={AVATAR_SIZE}
          />
          {picked ? (
            <View style={styles.busy}>
              <ActivityIndicator color={PRIMARY} size="large" />
            </View>
          ) : null}
        </View>
        <ButtonCaption text={commonLabels.change} color={PRIMARY_DARK} />
      </MediaPickerButton>
      <Text style={styles.hint}>{hints.changeAvatar}</Text>
    </View>
  );
}

/**
 * The radius of the busy layer is the full size of the avatar. Anything from half the size upwards
 * gives a circle, so the layer covers the round picture exactly.
 */
const styles = StyleSheet.create({
  field: { alignItems: 'center', gap: MARGIN_V },
  button: { alignItems: 'center', gap: MARGIN_V },
  busy: { ...FLATTEN_STYLES.fillFullCenterAll, borderRadius: AVATAR_SIZE, backgroundColor: WHITE_60 },
  hint: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
