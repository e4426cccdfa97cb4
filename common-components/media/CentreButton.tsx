/*
 * Draws the round play or pause button for the middle of a video. The mark is a component of its
 * own, so it can also be shown where something else handles the touch. `CentreButton` wraps it in
 * a touchable area and reports the action it was showing.
 */
import { StyleSheet, View } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { BLACK_60, PRIMARY, WHITE_60 } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { playerLabels } from 'zelto-app-base/strings/common';

const SIZE = 40;

/**
 * "play" and "resume" share icon and label. They differ in colour and in what `onPress` receives.
 */
export type CentreAction = 'play' | 'resume' | 'pause';

interface CentreButtonProps {
  action: CentreAction;
  onPress(action: CentreAction): void;
  onLongPress?(): void;
}

/** The icon of the button in the middle of a video. */
export function CentreMark({ action }: Pick<CentreButtonProps, 'action'>) {
  // The later style wins, so "play" gets the primary colour and a solid white border.
  return (
    <View style={[styles.mark, action === 'play' ? styles.first : undefined]}>
      <MaterialIcons name={action === 'pause' ? 'pause' : 'play-arrow'} size={24} color="white" style={styles.icon} />
    </View>
  );
}

/** The round button in the middle of a video. */
export function CentreButton({ action, onPress, onLongPress }: CentreButtonProps) {
  return (
    <Touchable
      accessibilityLabel={action === 'pause' ? playerLabels.pause : playerLabels.play}
      activeOpacity={0.8}
      data={action}
      onPress={onPress}
      onLongPress={onLongPress}
    >
      <CentreMark action={action} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  mark: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    borderWidth: 2,
    borderColor: WHITE_60,
    backgroundColor: BLACK_60,
  },
  first: { borderColor: 'white', backgroundColor: PRIMARY },
  icon: { left: 1 },
});
