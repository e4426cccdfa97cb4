import { StyleSheet, View } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { IconName } from 'platform/icons';
import { slideIn } from 'platform/lists';

export interface SwipeActionButtonProps {
  icon: IconName<typeof MaterialIcons>;
  /** Label for screen readers. */
  label: string;
  color: string;
  /** Colour of the circle behind the icon. */
  markColor?: string;
  /** Distance from which the button slides in. */
  offset: number;
  id: string;
  onPress(id: string): void;
}

/** Width of a button including its gap. */
export const SWIPE_ACTION_WIDTH = 64;

/** Button that appears when the user swipes a conversation row. */
export function SwipeActionButton({ icon, label, color, markColor, offset, id, onPress }: SwipeActionButtonProps) {
  return (
    <View style={[styles.slot, slideIn(offset)]}>
      <Touchable accessibilityLabel={label} hitSlop={null} style={styles.button} data={id} onPress={onPress}>
        <View style={[styles.mark, { backgroundColor: markColor }]}>
          <MaterialIcons name={icon} size={28} color={color} />
        </View>
      </Touchable>
    </View>
  );
}

const MARK_SIZE = 42;

const styles = StyleSheet.create({
  slot: { width: SWIPE_ACTION_WIDTH },
  button: { ...FLATTEN_STYLES.centerAllContainer, flex: 1 },
  mark: { ...FLATTEN_STYLES.centerAllContainer, width: MARK_SIZE, height: MARK_SIZE, borderRadius: MARK_SIZE },
});
