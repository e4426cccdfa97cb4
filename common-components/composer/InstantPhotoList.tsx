/*
 * Shows the camera roll as a horizontal strip of square previews, each with its own send button.
 * The permission in the store decides first: unless it is authorized, a request or a hint to open
 * the settings takes the place of the strip. The strip also waits for the photos from the store
 * and for the measured height of the keyboard area, because that height is the side of each
 * square. While the user scrolls, the rows in view decide which player is active. A button for the
 * full gallery stays available, even while photos are loading.
 */
import { useCallback, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { MediaView } from 'common-components/media/MediaView';
import { useOperation } from 'common-components/registries';
import { BLACK_50, PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import {
  ATTACHMENT_ICON_SIZE,
  BORDER_RADIUS_HUGE,
  BORDER_RADIUS_SMALL,
  BUTTON_HEIGHT,
  MARGIN_H_MEDIUM,
  PADDING_H,
  RATIO_SQUARE,
} from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { List, type RowInView } from 'platform/lists';
import { selectCameraRollPhotos } from 'zelto-app-base/cameraRoll/selectors';
import type { CameraRollPhoto } from 'zelto-app-base/cameraRoll/state';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { PERMISSION_AUTHORIZED, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences, spokenLabels } from 'zelto-app-base/strings/common';
import type { CustomKeyboardProps } from './customKeyboards';
import { MediaPickerButton, type MediaPickerButtonProps } from './MediaPickerButton';

export interface InstantPhotoListProps
  extends CustomKeyboardProps, Pick<MediaPickerButtonProps, 'multiple' | 'selections' | 'onPickMedias'> {}

/** Least time between two presses on the button that sends a photo. */
const SEND_INTERVAL = 15 * TIME_SEC;

/**
 * An empty id falls back to the URL. The view and the `setActivePlayer` operation must both use
 * this function, otherwise the id that is activated would match no player.
 */
const playerIdOf = ({ id, url }: CameraRollPhoto) => id || url;

/**
 * Serves each status except authorized. While the status is undetermined the button asks for
 * permission; after that it opens the settings instead.
 */
function Permission({ isUndetermined }: { isUndetermined: boolean }) {
  const requestPermission = useOperation('requestPhotoPermission');
  const loadPhotos = useOperation('loadCameraRoll');
  const openSettings = useOperation('openSetting');
  // Loads the photos right after consent, because the strip has nothing to show until they are in
  // the store. With any other answer nothing is loaded.
  async function request() {
    if ((await requestPermission()) === PERMISSION_AUTHORIZED) void loadPhotos();
  }
  return (
    <View style={styles.message}>
      <Text style={styles.text}>
        {isUndetermined ? commonSentences.requestPhotoSettings : commonSentences.pleaseChangePhotoSettings}
      </Text>
      <BorderedButton
        text={isUndetermined ? commonLabels.allow : commonLabels.setting}
        onPress={isUndetermined ? request : () => void openSettings()}
      />
    </View>
  );
}

interface PhotoProps extends Pick<InstantPhotoListProps, 'routeKey' | 'onPickMedias'> {
  photo: CameraRollPhoto;
  size: number;
}

/**
 * The outer box is exactly `size` wide, including its padding, so it agrees with the row size that
 * the list is given. The photo is wrapped in an array because `onPickMedias` takes a list.
 */
function Photo({ photo, size, routeKey, onPickMedias }: PhotoProps) {
  return (
    <View style={[styles.photo, { width: size, height: size }]}>
      <MediaView
        source={photo}
        playerId={playerIdOf(photo)}
        routeKey={routeKey}
        resizeMode="cover"
        ratio={RATIO_SQUARE}
        // the send button would cover the controls
        showControls={false}
        borderRadius={BORDER_RADIUS_SMALL}
        style={styles.media}
      />
      <Touchable
        accessibilityLabel={commonLabels.send}
        data={[photo]}
        soundEnabled
        hapticFeedbackEnable
        intervalPress={SEND_INTERVAL}
        style={styles.send}
        onPress={onPickMedias}
      >
        <ButtonText text={commonLabels.send} />
      </Touchable>
    </View>
  );
}

/**
 * Chooses which visible photo or video plays; on a wide strip the one in the middle. Does nothing if the choice hasn't
 * changed.
 */
function usePlayedPhoto(isWide: boolean, photos: readonly CameraRollPhoto[]) {
  // No row has the index -1, so the first report always counts as a change. A ref is enough, since
  // nothing drawn here depends on it.
  const played = useRef(-1);
  const play = useOperation('setActivePlayer');
  return (inView: readonly RowInView[]) => {
    // With rows 4, 5 and 6 in view this is row 5. With one or two rows there is no middle, so a
    // wide strip keeps the player that was active before.
    const middle = inView.length >= 3 ? inView[1] : undefined;
    const index = (isWide ? middle : inView[0])?.index;
    // Scrolling reports rows often. Leaving here when the index is the same avoids activating the
    // same player again and again.
    if (index === undefined || index === played.current) return;
    played.current = index;
    // Can be undefined if the index lies beyond the current photos, hence the check before
    // playing.
    const photo = photos[index];
    if (photo) play(playerIdOf(photo), true);
  };
}

interface StripProps extends Omit<InstantPhotoListProps, 'multiple' | 'selections'> {
  photos: readonly CameraRollPhoto[];
  width: number;
  height: number;
}

function Strip({ photos, width, height, routeKey, onPickMedias }: StripProps) {
  // An area of 800 by 300 counts as wide and plays the middle row; one of 300 by 300 does not, and
  // plays the first row in view.
  const changePlayed = usePlayedPhoto(width > height, photos);
  // Keeps the same function until the height, route or callback changes, so a redraw of the strip
  // alone doesn't hand the list a new renderer.
  const renderItem = useCallback(
    (photo: CameraRollPhoto) => <Photo {...{ photo, size: height, routeKey, onPickMedias }} />,
    [height, routeKey, onPickMedias],
  );
  return (
    <List
      horizontal
      data={photos}
      keyOf={({ id }) => id}
      sizes={{ '': height }}
      renderItem={renderItem}
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={32}
      keyboardShouldPersistTaps="always"
      inView={[{ percent: 0, onChange: changePlayed }]}
      style={{ height }}
    />
  );
}

/** Keyboard with the latest photos and videos. Each can be sent with one press. */
export function InstantPhotoList({ multiple = true, selections, ...props }: InstantPhotoListProps) {
  const permission = useSelector((state: RootState) => state.permissionState.photo);
  const photos = useSelector(selectCameraRollPhotos);
  // Both are zero until the first layout. The strip is held back until then, since its rows would
  // have no size.
  const [size, setSize] = useState({ width: 0, height: 0 });
  // Must stay below the hooks, so that their number and order don't change when permission is
  // granted while this is mounted.
  if (permission !== PERMISSION_AUTHORIZED) return <Permission isUndetermined={permission === PERMISSION_UNDETERMINED} />;

  const picker = { multiple, selections, onPickMedias: props.onPickMedias };
  // Photos that are missing from the store and an empty list are different cases: the first shows
  // the spinner, the second a message with a button to pick photos.
  return (
    <View style={styles.list} onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}>
      {!photos || !size.height ? <ActivityIndicator color={PRIMARY} /> : null}
      {photos?.length === 0 ? (
        <View style={styles.message}>
          <Text style={styles.text}>{commonSentences.photosWillBeHere}</Text>
          <MediaPickerButton {...picker} style={styles.pick}>
            <ButtonText text={spokenLabels.pickPhotos} color={PRIMARY} />
          </MediaPickerButton>
        </View>
      ) : (
        <>
          {photos && size.height ? <Strip {...props} {...size} photos={photos} /> : null}
          <MediaPickerButton {...picker} style={styles.gallery}>
            <MaterialCommunityIcons name="grid" size={ATTACHMENT_ICON_SIZE} color="white" />
          </MediaPickerButton>
        </>
      )}
    </View>
  );
}

/**
 * The round buttons have a radius of half their side, such as 24 for 48. Where the send button
 * starts at 50% from the top, the margin of -24 moves it up by half its height to centre it.
 */
const styles = StyleSheet.create({
  message: { ...FLATTEN_STYLES.fullFlexCenterAll, gap: MARGIN_H_MEDIUM, padding: MARGIN_H_MEDIUM },
  text: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  pick: {
    ...FLATTEN_STYLES.centerAllContainer,
    minHeight: BUTTON_HEIGHT,
    paddingHorizontal: PADDING_H,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: PRIMARY,
    borderRadius: BORDER_RADIUS_HUGE,
  },
  list: { flex: 1, justifyContent: 'center' },
  photo: { paddingHorizontal: 1 },
  media: { flex: 1, borderRadius: BORDER_RADIUS_SMALL, overflow: 'hidden' },
  send: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    alignSelf: 'center',
    width: 48,
    height: 48,
    borderRadius: 24,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'white',
    backgroundColor: BLACK_50,
    ...(DeviceInfo.isIos ? { bottom: 8 } : { top: '50%', marginTop: -24 }),
  },
  gallery: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    top: 8,
    right: 8,
    width: 40,
    height: 40,
    borderRadius: 20,
    backgroundColor: BLACK_50,
  },
});
