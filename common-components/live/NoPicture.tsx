/*
 * Decides what to tell the user when a stream has no picture, and which action to offer. The
 * checks run from the strongest reason to the weakest, and the first that matches wins: own camera
 * failed, stream ended, access missing, connection failed, still connecting. Reasons with words
 * and an icon go through one shared layout, which drops the button and then the words as the
 * window narrows.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { TvStaticBackground } from 'common-components/indicators/TvStaticBackground';
import { BLACK_70, TEXT_WHITE_HINT_DISABLE } from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_V, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FILL_FULL_CENTER_ALL, FLATTEN_STYLES } from 'common-components/theme/styles';
import type { IconName } from 'platform/icons';
import { explainStreamError } from 'zelto-app-base/live/model/failure';
import { isActive, mayWatch } from 'zelto-app-base/live/model/presence';
import {
  CHAT_CAM_PRIVACY_PASSCODE,
  CHAT_CAM_STATUS_ERROR,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_TYPE_PUBLISHERS,
} from 'zelto-app-base/model/streams';
import { appStrings } from 'zelto-app-base/strings/app';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';
import { liveStrings } from 'zelto-app-base/strings/live';
import type { EmptyViewerProps } from './ChatCamViewer';

/** Least width for a button, in points. */
const ROOMY = 200;
/** Least width for words, in points. Narrower windows show only the icon. */
const LEGIBLE = 80;

interface ExplanationProps {
  icon: IconName<typeof MaterialCommunityIcons>;
  text: string;
  label: string;
  width: number;
  isBusy?: boolean;
  /** Without it, there is no button. */
  onPress?(): void;
}

/**
 * Picks one of three layouts by width. With a handler, 393 points give a large icon, the full text
 * and a button; 120 give a small icon with the label as caption; 60 give the icon alone. The label
 * therefore has to make sense without the text.
 */
function Explanation({ icon, text, label, width, isBusy = false, onPress }: ExplanationProps) {
  // Without a handler the layout stays compact at any width, so the label is shown instead of the
  // text.
  const isRoomy = width >= ROOMY && Boolean(onPress);
  return (
    <View style={[FILL_FULL_CENTER_ALL, styles.explanation]}>
      <MaterialCommunityIcons name={icon} size={isRoomy ? 32 : 20} color="white" />
      {width >= LEGIBLE ? <Text style={isRoomy ? styles.text : styles.smallText}>{isRoomy ? text : label}</Text> : null}
      {isBusy ? <ActivityIndicator color="white" style={isRoomy && styles.busy} /> : null}
      {isRoomy && !isBusy ? (
        <BorderedButton text={label} textColor="white" borderColor="white" style={styles.button} onPress={onPress} />
      ) : null}
    </View>
  );
}

/**
 * Shown instead of a missing picture, with the reason: the stream has ended, the user needs access, or the connection
 * has failed. In a small window, a touch anywhere replaces the button.
 */
export function NoPicture({ stream, width, onRetry, openChatcamBalloon, openLivecamPlayer }: EmptyViewerProps) {
  // No record is known yet, so there is no reason to give, and the fields below can't be read.
  if (!stream) return <ActivityIndicator color={TEXT_WHITE_HINT_DISABLE} style={FILL_FULL_CENTER_ALL} />;
  const { alive, error, status, streamMode, streamType, subscribeMode } = stream;
  const isOwn = streamType === CHAT_CAM_TYPE_PUBLISHERS;
  const failure = explainStreamError(error ?? undefined);
  // Comes before the check for an ended stream, because a failed camera of the user may also be no
  // longer alive, and the reason is more useful than "ended". Text and label are the same, since
  // without a button the label is what appears.
  if (isOwn && status === CHAT_CAM_STATUS_ERROR) {
    return <Explanation icon="close-octagon-outline" text={failure} label={failure} width={width} />;
  }
  // An ended stream hides an older error: with both set, a viewer sees that it has ended and gets
  // no retry button.
  if (!alive && !isOwn) {
    return (
      <TvStaticBackground style={FILL_FULL_CENTER_ALL}>
        <Text style={styles.over}>{commonLabels.ended}</Text>
      </TvStaticBackground>
    );
  }
  // Access is checked before the error, so a user who may not watch is asked for the passcode or a
  // request and not offered a retry. The handler depends on the stream mode; if the matching one
  // isn't passed in, the button disappears and the label remains.
  if (!isOwn && !mayWatch(stream)) {
    const isLocked = subscribeMode === CHAT_CAM_PRIVACY_PASSCODE;
    return (
      <Explanation
        icon={isLocked ? 'shield-key' : 'eye-plus'}
        text={isLocked ? liveStrings.passcodeNeeded : commonAlertStrings.sendChatcamRequest.message}
        label={isLocked ? appStrings.enterPasscode : commonLabels.sendRequest}
        width={width}
        onPress={streamMode === CHAT_CAM_STREAM_MODE_CHATCAM ? openChatcamBalloon : openLivecamPlayer}
      />
    );
  }
  // The error may still be set while a new attempt runs; the spinner then takes the place of the
  // button. Below 200 points the label is the failure itself, as "Retry" without a button would
  // explain nothing.
  if (error) {
    return (
      <Explanation
        icon="close-octagon-outline"
        text={failure}
        label={width >= ROOMY ? commonLabels.retry : failure}
        width={width}
        isBusy={isActive(stream)}
        onPress={onRetry}
      />
    );
  }
  // Nothing has failed and nothing is forbidden, so the picture is still on its way.
  return <ActivityIndicator color={TEXT_WHITE_HINT_DISABLE} style={FILL_FULL_CENTER_ALL} />;
}

const styles = StyleSheet.create({
  explanation: { gap: 2 * MARGIN_V, padding: PADDING_H, backgroundColor: 'black' },
  text: { ...FLATTEN_STYLES.body1Text, maxWidth: 300, color: 'white', textAlign: 'center' },
  smallText: { ...FLATTEN_STYLES.captionText, color: 'white', textAlign: 'center' },
  button: { minHeight: 44 },
  // same height as the button that it replaces
  busy: { height: 44 },
  over: {
    ...FLATTEN_STYLES.body2Text,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V / 2,
    borderRadius: BORDER_RADIUS_LARGE,
    overflow: 'hidden',
    color: 'white',
    backgroundColor: BLACK_70,
  },
});
