import { StyleSheet } from 'react-native';
import { STATUS_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { DeviceInfo } from 'zelto-app-base/model/device';

/** The user's own balloon rests below the top bar. The close button of a sheet stands above it. */
export const { SHEET } = StyleSheet.create({
  SHEET: { flex: 1, ...(!DeviceInfo.hasModalCards && { marginTop: STATUS_BAR_HEIGHT + 4 }) },
});
