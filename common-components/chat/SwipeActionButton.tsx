import { StyleSheet, View } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { slideIn } from 'platform/lists';

export interface SwipeActionButtonProps {
  /** Of the Material set. */
  icon: string;
  /** Its name. */
  label: string;
  color: string;
  /** Of the round mark behind the icon. */
  markColor?: string;
  /** From how far it slides in; the distance to the end of the row. */
  offset: number;
  id: string;
  onPress(id: string): void;
}

/** The width of one, with its share of the space between them. */
export const SWIPE_ACTION_WIDTH = 64;

/** Something that can be done with a row of conversations, and that a swipe of the row reveals. */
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
