/*
 * A row of five stars to rate with, which keeps the choice in its own state and reports each press
 * to the parent. To screen readers it is a group of radio buttons.
 */
import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { TouchableOpacity } from 'platform/touch';

const STARS = [1, 2, 3, 4, 5];
/**
 * Drawn in a box of 24 × 24 units, which the `viewBox` scales to `size`.
 */
const OUTLINE = 'M12 2.6l2.9 5.9 6.5.95-4.7 4.6 1.1 6.45L12 17.45 6.2 20.5l1.1-6.45-4.7-4.6 6.5-.95z';

export interface StarsProps {
  /** The initial number of stars. */
  start?: number;
  size?: number;
  color?: string;
  onChoose(count: number): void;
  style?: StyleProp<ViewStyle>;
}

export function Stars({ start = 0, size = 40, color = '#FFB300', onChoose, style }: StarsProps) {
  // `start` counts for the first render only. Later changes to it don't move the stars. With 3
  // chosen, stars 1 to 3 are filled, but only the third is checked as a radio button.
  const [chosen, setChosen] = useState(start);
  return (
    <View role="radiogroup" style={[styles.row, style]}>
      {STARS.map((count) => (
        <TouchableOpacity
          key={count}
          accessibilityRole="radio"
          accessibilityLabel={String(count)}
          accessibilityState={{ checked: count === chosen }}
          activeOpacity={0.6}
          onPress={() => {
            setChosen(count);
            // Also called when the star that is already chosen is pressed again.
            onChoose(count);
          }}
        >
          <svg width={size} height={size} viewBox="0 0 24 24">
            <path
              d={OUTLINE}
              fill={count <= chosen ? color : 'transparent'}
              stroke={count <= chosen ? color : '#B0B7BC'}
              strokeWidth={1.4}
              strokeLinejoin="round"
            />
          </svg>
        </TouchableOpacity>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: 6 } });
