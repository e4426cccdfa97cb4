/*
 * Draws a coloured bar with a close button and a one-line title, leaving it to the screen to
 * decide what closing means. The title takes the space left between the button and an empty view.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_H_MEDIUM, NAVIGATION_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { NAV_BAR_WHITE_TITLE, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { cssLength } from 'platform/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { titleStrings } from 'zelto-app-base/strings/app';

/** Top bar of the screens for creating an invitation. */
export function InvitationBar({ onClose }: { onClose(): void }) {
  return (
    <View role="banner" style={styles.bar}>
      <CloseButton onPress={onClose} />
      <Text role="heading" aria-level={1} numberOfLines={1} style={[NAV_BAR_WHITE_TITLE, styles.title, ONE_LINE_TEXT]}>
        {titleStrings.whereYouWantInvite}
      </Text>
      <View style={styles.balance} />
    </View>
  );
}

/**
 * Evaluated once on import, so the title size doesn't follow later width changes: 359 gives 20,
 * 360 gives 24. On iOS the top padding uses `--top-inset` if set, else the safe area inset, else
 * 0px.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H,
    minHeight: NAVIGATION_BAR_HEIGHT,
    paddingTop: DeviceInfo.isIos ? cssLength('var(--top-inset, env(safe-area-inset-top, 0px))') : 0,
    paddingHorizontal: MARGIN_H_MEDIUM,
    backgroundColor: PRIMARY,
  },
  title: { flex: 1, fontSize: DeviceInfo.screenWidth < 360 ? 20 : 24 },
  // same width as the button, to centre the title
  balance: { width: 24 },
});
