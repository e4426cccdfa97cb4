import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { TitleText } from 'common-components/dialogs/TitleText';
import { BORDER } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, NAVIGATION_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';

export interface PickerBarProps {
  title: string;
  tintColor: string;
  onClose(): void;
  /** What ends the choice. */
  children?: ReactNode;
}

/** The bar above something to choose from. */
export function PickerBar({ title, tintColor, onClose, children }: PickerBarProps) {
  return (
    <View style={styles.bar}>
      <View style={styles.side}>
        <CloseButton appearanceType="text" tintColor={tintColor} onPress={onClose} />
      </View>
      <TitleText text={title} color="black" style={FLATTEN_STYLES.fullFlex} />
      <View style={[styles.side, styles.end]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: NAVIGATION_BAR_HEIGHT,
    paddingTop: DeviceInfo.isIos ? 'var(--top-inset, env(safe-area-inset-top, 0px))' : 0,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
    backgroundColor: 'white',
  } as ViewStyle,
  side: { width: 96, alignItems: 'flex-start', paddingHorizontal: MARGIN_H_MEDIUM },
  end: { alignItems: 'flex-end' },
});
