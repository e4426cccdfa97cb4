/*
 * Turns a press into a list of picked media, from the camera, the gallery, a cropper or a photo
 * given in advance. The press first passes a guard against repeats, then goes to one of two
 * handlers, each made by a hook that reads its permission from the store. A denied permission
 * leads to an alert with a way to the settings. Otherwise the items are marked as local and handed
 * to `onPickMedias`, which isn't called when nothing was picked.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { Touchable } from 'common-components/touch/Touchable';
import { usePressGuard } from 'common-components/touch/usePressGuard';
import { alert } from 'platform/dialogs';
import { blurField } from 'platform/keyboard';
import { openCamera, openCropper, openGallery, type LibraryItem, type PickFailure } from 'platform/mediaLibrary';
import { attempt } from 'platform/subscription';
import { VIDEO_MAX_DURATION_IN_MS } from 'zelto-app-base/model/appConstants';
import { MEDIA_PROVIDER_LOCAL, MEDIA_SOURCE_TYPE_CAMERA, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { PERMISSION_DENIED, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences, spokenLabels } from 'zelto-app-base/strings/common';

/** A picture or video from the phone. */
export interface PickedMedia extends Attachment, Partial<Pick<LibraryItem, 'sku' | 'uri' | 'creationDate'>> {}

export interface MediaPickerButtonProps {
  /** Whether to open the camera instead of the gallery. */
  fromCamera?: boolean;
  /** Picked at once instead of opening the gallery. */
  photo?: PickedMedia;
  multiple?: boolean;
  maxFiles?: number;
  maxDurationMs?: number;
  /** Whether the user picks one photo and crops it. */
  cropping?: boolean;
  circleCropping?: boolean;
  /** The items that were picked before. */
  selections?: readonly PickedMedia[] | null;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  /** Called for every accepted press, even if only an alert opens. */
  onPress?(): void;
  onShowPicker?(): void;
  onPickMedias?(medias: PickedMedia[]): void;
}

const PRESS_INTERVAL = 2 * TIME_SEC;

/**
 * The way to the settings is added as a second button if `openSettings` is given; otherwise the
 * alert can just be closed.
 */
function inform(message?: string, openSettings?: () => void): void {
  const close = { text: commonLabels.close, style: 'cancel' } as const;
  const buttons = openSettings ? [close, { text: commonLabels.settings, onPress: openSettings }] : [close];
  alert({ title: commonLabels.inform, message, buttons });
}

function useCamera({ onPickMedias }: MediaPickerButtonProps) {
  const permission = useSelector((state: RootState) => state.permissionState.camera);
  const openSettings = useOperation('openSetting');

  // Used as the rejection handler of the camera. It returns nothing, so the caller sees a failure
  // as `undefined`. Cancelling is the user's own choice and stays silent.
  function explain({ reason, message }: PickFailure) {
    if (reason === 'noPermission') inform(commonSentences.pleaseChangePhotoSettings, openSettings);
    else if (reason === 'cannotRun') inform(message);
    else if (reason !== 'cancelled') inform(commonSentences.cropPhotoFail);
  }

  // Only a denied permission stops here. With an undetermined one the camera is opened, and a
  // refusal then arrives as the reason `noPermission`.
  return async () => {
    if (permission === PERMISSION_DENIED) {
      inform(commonSentences.pleaseChangeCameraSettings, openSettings);
      return;
    }
    const taken = await openCamera().catch(explain);
    // Covers both a failure that was already explained and an empty result.
    if (!taken?.length) return;
    onPickMedias?.(taken.map((item) => ({ ...item, sourceType: MEDIA_SOURCE_TYPE_CAMERA, provider: MEDIA_PROVIDER_LOCAL })));
  };
}

/**
 * Chooses between the cropper and the gallery. Cropping ignores `multiple`, `maxFiles`,
 * `maxDurationMs` and `selections`.
 */
function pick(props: MediaPickerButtonProps): Promise<LibraryItem[]> {
  const { multiple = false, maxFiles = 10, maxDurationMs = VIDEO_MAX_DURATION_IN_MS, selections } = props;
  // Takes the reason first and the file names later, so one function serves both callbacks. Two
  // names give a message of the form "reason: a, b".
  const explain = (reason: string) => (names: string[]) =>
    inform(`${reason}: ${names.map((name) => toInlineText(name)).join(', ')}`);
  const copying = {
    loadingText: commonSentences.underProcessing,
    onUnreadable: explain(commonSentences.cannotLoadCameraRoll),
    onTooLong: explain(commonSentences.videoTooLong),
  };
  if (props.cropping) {
    const labels = { title: commonSentences.editPhoto, cancel: commonLabels.cancel, done: commonLabels.done };
    return openCropper({ isRound: props.circleCropping, labels, ...copying });
  }
  // The gallery knows items by `sku`. Items without one are dropped, so a `sku` of "one" followed
  // by an item with just a URL gives ["one"].
  const selection = (selections ?? []).flatMap(({ sku }) => sku ?? []);
  const onTooMany = () => inform(commonSentences.formatString(commonSentences.tooManyFiles, maxFiles));
  return openGallery({ multiple, maxFiles, maxDurationMs, selection, onTooMany, ...copying });
}

function useGallery(props: MediaPickerButtonProps) {
  const permission = useSelector((state: RootState) => state.permissionState.photo);
  const openSettings = useOperation('openSetting');
  const requestPermission = useOperation('requestPhotoPermission');

  async function open() {
    // Any failure counts as an empty choice, so unlike the camera this shows no alert for it.
    const picked = await pick(props).catch(() => []);
    if (picked.length) props.onPickMedias?.(picked.map((item) => ({ ...item, provider: MEDIA_PROVIDER_LOCAL })));
  }

  async function askAndOpen() {
    // Tests whether there is an answer, not which one: a status such as "denied" is a non-empty
    // string and lets the gallery open.
    if (await requestPermission()) await open();
  }

  return () => {
    // Uses the status from the store at the last drawing. A refusal given earlier ends in the
    // alert, while one given in the prompt just now does not.
    if (permission === PERMISSION_DENIED) inform(commonSentences.pleaseChangePhotoSettings, openSettings);
    // open the gallery after any answer, because browsers don't need this permission for picked photos
    else if (permission === PERMISSION_UNDETERMINED) void askAndOpen();
    else void open();
  };
}

/** Opens the camera or gallery when its children are pressed. */
export function MediaPickerButton(props: MediaPickerButtonProps) {
  const { fromCamera = false, photo, style, children, onPress, onShowPicker, onPickMedias } = props;
  const { accessibilityLabel = fromCamera ? spokenLabels.takePhoto : spokenLabels.pickPhotos } = props;
  // Starts the interval with an accepted press. With two seconds, presses at 0 and 2000 ms pass
  // and one at 1500 ms doesn't.
  const accept = usePressGuard(PRESS_INTERVAL);
  const openCameraNow = useCamera(props);
  const openGalleryNow = useGallery(props);
  const saveDrafts = useOperation('flushReduxStore');

  function press() {
    // Comes before the guard, so even a press that is dropped takes the focus from the field.
    blurField();
    if (!accept()) return;
    onPress?.();
    onShowPicker?.();
    // A given photo needs no permission and opens no picker. It is passed on as it is, without the
    // local provider mark. With `fromCamera` the photo is ignored.
    if (photo && !fromCamera) {
      attempt(() => onPickMedias?.([photo]));
      return;
    }
    // phones may close the page while their camera or gallery is open
    saveDrafts();
    if (fromCamera) void openCameraNow();
    else openGalleryNow();
  }

  return (
    <Touchable accessibilityLabel={accessibilityLabel} style={style} onPress={press}>
      <View style={styles.content} {...{ inert: true }}>
        {children}
      </View>
    </Touchable>
  );
}

// adds no box to the layout, and disables buttons inside
const styles = StyleSheet.create({ content: { display: 'contents' } });
