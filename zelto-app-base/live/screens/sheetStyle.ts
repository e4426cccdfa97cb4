import { StyleSheet } from 'react-native';
import { BOTTOM_SAFE_SPACE_HEIGHT, MARGIN_V, STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { DeviceInfo } from 'zelto-app-base/model/device';

/** Fills the screen, so that the close button stays above the user's own balloon. */
export const { SHEET } = StyleSheet.create({
  SHEET: {
    flex: 1,
    ...(!DeviceInfo.hasModalCards && {
      marginTop: STATUS_BAR_HEIGHT + 2 * MARGIN_V,
      marginBottom: BOTTOM_SAFE_SPACE_HEIGHT + 2 * MARGIN_V,
    }),
  },
});
