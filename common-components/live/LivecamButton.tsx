/*
 * Draws a camera icon in a spreading ring for users who may publish a livecam, and nothing for
 * others. A press doesn't begin the broadcast itself: it passes source and scopes on to the
 * operation that shows the options. The button sits inside LoginGuard, which receives the caller's
 * style, while the size prop scales everything within.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { FontAwesome } from 'common-components/icons/iconSets';
import { LoginGuard } from 'common-components/login/LoginGuard';
import { useOperation } from 'common-components/registries';
import { PRIMARY } from 'common-components/theme/colors';
import { NAV_BAR_BUTTON_SIZE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { mayPublishLivecam } from 'zelto-app-base/live/selectors';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { commonLabels } from 'zelto-app-base/strings/common';
import { AnimatedRing } from './AnimatedRing';
import type { StreamButtonProps } from './ChatCamButton';

/** Button that starts the user's own livecam. */
export const LivecamButton = memo(function LivecamButton({
  size = NAV_BAR_BUTTON_SIZE,
  tintColor = PRIMARY,
  style,
  hitSlop,
  source,
  scopes,
}: StreamButtonProps) {
  const isAllowed = useSelector(mayPublishLivecam);
  const showOptions = useOperation('showLivecamButtonOptions');
  // Stays after both hooks, so that their order is the same when the permission changes while the
  // button is mounted.
  if (!isAllowed) return null;
  // All measures follow from size: with 20, the ring is 32 wide, the press area 40 and the icon
  // 18. The press area is thus larger than the ring around it.
  return (
    <LoginGuard style={style}>
      <AnimatedRing
        animationType="spread"
        animationDuration={2 * TIME_SEC}
        borderColor={tintColor}
        style={[styles.centred, { width: 1.6 * size, height: 1.6 * size }]}
      >
        <Touchable
          accessibilityLabel={commonLabels.livecam}
          style={[styles.centred, { width: 2 * size, height: 2 * size }]}
          hitSlop={hitSlop}
          soundEnabled
          onPress={() => void showOptions({ source, scopes })}
        >
          <FontAwesome name="video-camera" size={0.9 * size} color={tintColor} />
        </Touchable>
      </AnimatedRing>
    </LoginGuard>
  );
});

const styles = StyleSheet.create({ centred: FLATTEN_STYLES.centerAllContainer });
