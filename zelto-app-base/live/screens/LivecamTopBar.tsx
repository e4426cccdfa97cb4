/*
 * Draws the bar over the livecam picture, with one button on each side and an indicator of the
 * running stream in the middle. The `streamType` prop decides whether the left button opens the
 * privacy setting or minimizes the screen, and whether closing needs a confirmation. Closing a
 * live stream of the user's own takes the longer path: `close` tells the parent through `onStop`,
 * then hands the leaving step to `confirmEnd`, which runs it only after a yes.
 */
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { LiveStreamIndicator } from 'common-components/live/LiveStreamIndicator';
import { BLACK_50 } from 'common-components/theme/colors';
import { MARGIN_H, STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { Gradient } from 'platform/effects';
import { isOn } from 'zelto-app-base/live/model/presence';
import {
  dismissLivecamModal,
  minimizeLivecam,
  openChatcamViewerList,
  showChatcamPrivacySettingModal,
} from 'zelto-app-base/live/openers';
import { selectStream } from 'zelto-app-base/live/selectors';
import { CHAT_CAM_TYPE_PUBLISHERS } from 'zelto-app-base/model/streams';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { appStrings } from 'zelto-app-base/strings/app';
import { spokenLabels } from 'zelto-app-base/strings/common';
import { confirmEnd } from './ending';
import type { LivecamPageProps } from './livecamScreen';

/**
 * Also the side of the square buttons. `LivecamView` adds it to its own spacer, because the bar is
 * positioned absolutely and takes up no room in the layout.
 */
export const TOP_BAR_HEIGHT = 44;

interface LivecamTopBarProps extends LivecamPageProps {
  /** Called when the user wants to stop, before they are asked to confirm. */
  onStop(): void;
}

export function LivecamTopBar({ onStop, ...screen }: LivecamTopBarProps) {
  const { streamerId, streamMode, streamType } = screen;
  // Can be empty while the store doesn't know the stream. The left button and the indicator are
  // left out then, but the close button stays so that the user can get out.
  const stream = useSelector((state: RootState) => selectStream(state, streamerId));
  const dispatch = useDispatch<Dispatch>();
  const isOwn = streamType === CHAT_CAM_TYPE_PUBLISHERS;
  const isLive = isOn(stream);

  function close() {
    const leave = () => dispatch(dismissLivecamModal());
    // Only the user's own live stream needs the question. Answering no keeps both the stream and
    // the screen, since nothing has been dismissed by then.
    if (!isOwn || !isLive) return leave();
    onStop();
    confirmEnd(leave);
  }

  return (
    <>
      <Gradient colors={[BLACK_50, 'transparent']} style={styles.shade} />
      <View style={styles.bar}>
        <View style={styles.side}>
          {stream ? (
            <Touchable
              accessibilityLabel={isOwn ? appStrings.whoCanSee : spokenLabels.minimize}
              hitSlop={null}
              style={styles.button}
              onPress={() => dispatch(isOwn ? showChatcamPrivacySettingModal() : minimizeLivecam(screen))}
            >
              <AppIcon name={isOwn ? 'settings' : 'video-modal'} size={24} color="white" />
            </Touchable>
          ) : null}
        </View>
        <View style={styles.middle}>
          {stream && isLive ? (
            <LiveStreamIndicator
              streamMode={streamMode}
              viewCount={stream.noSubscribers}
              startTime={stream.startedTime}
              subcriberIdSet={stream.subcriberIdSet}
              onPress={() => dispatch(openChatcamViewerList({ streamerId }))}
            />
          ) : null}
        </View>
        <View style={styles.side}>
          <CloseButton appearanceType="icon-background" tintColor="white" hitSlop={null} style={styles.button} onPress={close} />
        </View>
      </View>
    </>
  );
}

/**
 * Both `side` boxes keep their width even when the left one is empty, which keeps `middle`
 * centred. With `box-none`, touches beside the buttons reach the pages below.
 */
const styles = StyleSheet.create({
  // keeps the white buttons visible on a white picture
  shade: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: STATUS_BAR_HEIGHT + 2 * TOP_BAR_HEIGHT,
    pointerEvents: 'none',
  },
  bar: {
    position: 'absolute',
    top: STATUS_BAR_HEIGHT,
    left: MARGIN_H / 2,
    right: MARGIN_H / 2,
    flexDirection: 'row',
    pointerEvents: 'box-none',
  },
  side: { width: TOP_BAR_HEIGHT, height: TOP_BAR_HEIGHT },
  button: { ...FLATTEN_STYLES.centerAllContainer, width: TOP_BAR_HEIGHT, height: TOP_BAR_HEIGHT },
  middle: { flex: 1, alignItems: 'center', paddingTop: 10, pointerEvents: 'box-none' },
});
