/*
 * Shows a dialog with rows for camera, microphone and location, and tells the caller whether all
 * three were granted. Each row reads its status from the Redux store and dispatches an operation
 * when pressed; the answer comes back through the store, not through a callback. Once the store
 * holds the authorized status for all three, an effect reports true and dismisses the modal.
 * Destroying the screen reports false, so closing the dialog early also gives the caller an
 * answer.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { AntDesign } from 'common-components/icons/iconSets';
import { PRIMARY, TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { Touchable } from 'common-components/touch/Touchable';
import { alert } from 'platform/dialogs';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { airVisualStrings, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { openPermissionSettings, requestPermission } from './operations';
import {
  PERMISSION_AUTHORIZED,
  PERMISSION_UNAVAILABLE,
  PERMISSION_UNDETERMINED,
  type PermissionKind,
  PermissionTypes,
} from './state';

/**
 * The keys choose the rows and their order; the values are keys into `sentences` for the button
 * texts.
 */
const LABELS = { camera: 'allowCamera', microphone: 'allowMicrophone', location: 'allowLocation' } as const;

type Kind = keyof typeof LABELS & PermissionKind;

const KINDS = Object.keys(LABELS) as Kind[];

function explainMissingLocation(): void {
  const { requestLocation: title, hints } = airVisualStrings;
  alert({ title, message: hints.permissionRestricted, buttons: [{ text: commonLabels.close }] });
}

function PermissionRow({ kind }: { kind: Kind }) {
  const dispatch = useDispatch<Dispatch>();
  const status = useSelector((state: RootState) => state.permissionState[kind]);
  const isGranted = status === PERMISSION_AUTHORIZED;

  // An undecided status leads to the phone's prompt. Other statuses, such as denied, go to
  // openPermissionSettings, which reads all permissions again before it decides whether to open
  // the settings. An unavailable camera or microphone also ends there; only an unavailable
  // location gets a message instead.
  function press() {
    if (kind === 'location' && status === PERMISSION_UNAVAILABLE) explainMissingLocation();
    else if (status === PERMISSION_UNDETERMINED) void dispatch(requestPermission(PermissionTypes[kind]));
    else void dispatch(openPermissionSettings());
  }

  const color = isGranted ? PRIMARY : TEXT_BLACK_HINT_DISABLE;
  return (
    <Touchable accessibilityRole="none" style={styles.row} hitSlop={null} focusable={false} disabled={isGranted} onPress={press}>
      <AntDesign name={isGranted ? 'checkcircle' : 'closecircleo'} size={24} color={color} />
      <BorderedButton
        text={sentences[LABELS[kind]]}
        textColor={isGranted ? 'white' : TEXT_BLACK_PRIMARY}
        backgroundColor={color}
        borderColor="transparent"
        style={styles.button}
        disabled={isGranted}
        onPress={press}
      />
    </Touchable>
  );
}

function PermissionRows({ onGranted }: { onGranted(): void }) {
  // Selects a single boolean, so a store change causes a render here only when the overall result
  // flips. With camera and location authorized, the microphone's answer is what turns it true.
  const isComplete = useSelector(({ permissionState }: RootState) =>
    KINDS.every((kind) => permissionState[kind] === PERMISSION_AUTHORIZED),
  );
  // Lets the effect call the latest onGranted without depending on it, so a new callback alone
  // doesn't run the effect again.
  const finish = useEffectEvent(onGranted);
  useEffect(() => {
    // The effect also runs after the first render, so a dialog opened with everything granted
    // closes at once.
    if (isComplete) finish();
  }, [isComplete]);
  return (
    <View style={styles.rows}>
      {KINDS.map((kind) => (
        <PermissionRow key={kind} kind={kind} />
      ))}
    </View>
  );
}

export interface DevicePermissionProps {
  /** Receives whether everything was granted. Only the first call counts. */
  resolve?(isGranted: boolean): void;
}

/** Lists the permissions for a live camera, and closes when all are granted. */
export class ChatcamDevicePermissionModal extends BaseScreen<DevicePermissionProps> {
  private readonly close = () => dismissModal(this.props.componentId);

  private readonly finish = () => {
    // Must come before closing, because onDestroy later calls resolve(false) and a promise keeps
    // its first answer.
    this.props.resolve?.(true);
    this.close();
  };

  /** Also runs when the dialog is closed without granting everything. */
  override onDestroy(): void {
    this.props.resolve?.(false);
  }

  override render() {
    return (
      <DialogContainer
        appearance="default"
        title={sentences.grantPermissions}
        contentContainerStyle={null}
        onDismiss={this.close}
      >
        <PermissionRows onGranted={this.finish} />
      </DialogContainer>
    );
  }
}

const styles = StyleSheet.create({
  rows: { gap: 12, padding: MARGIN_H_MEDIUM },
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H_MEDIUM, minHeight: 44 },
  button: { flex: 1 },
});
