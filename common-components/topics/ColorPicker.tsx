/*
 * Draws a palette as round dots that act as a group of radio buttons. The picker holds the
 * selection itself and reports it through onSelectColor, once after the first drawing and then on
 * each press. A later change of initColor has no effect, because it is only read for the initial
 * state.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, SHADOW_5 } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { spokenNames } from 'zelto-app-base/strings/spoken';

export const PALETTE: readonly string[] = [
  '#F44336',
  '#E91E63',
  '#9C27B0',
  '#673AB7',
  '#3F51B5',
  '#2196F3',
  '#03A9F4',
  '#00BCD4',
  '#009688',
  '#4CAF50',
  '#8BC34A',
  '#CDDC39',
  '#FFEB3B',
  '#FFC107',
  '#FF9800',
  '#FF5722',
  '#795548',
  '#607D8B',
];

interface ColorPickerProps {
  /**
   * Needs at least one colour and no duplicates, since each colour is also the key of its dot.
   */
  pallete?: readonly string[];
  /** A random colour of the palette by default. */
  initColor?: string;
  colorDotSize?: number;
  /** Also called with the initial colour. */
  onSelectColor?(color: string): void;
}

export function ColorPicker({ pallete = PALETTE, initColor, colorDotSize = 36, onSelectColor }: ColorPickerProps) {
  // initColor has to match an entry exactly, including capitals. Otherwise the clock picks one:
  // the remainder of the division by 18 gives an index from 0 to 17 in the default palette.
  const [selected, setSelected] = useState(() =>
    initColor && pallete.includes(initColor) ? initColor : pallete[Date.now() % pallete.length]!,
  );
  // Lets the effect below run once, without depending on onSelectColor, which may be a new
  // function on each drawing.
  const reportStart = useEffectEvent(() => onSelectColor?.(selected));
  useEffect(() => {
    reportStart();
  }, []);
  // Half the size as radius makes a circle. At 36 the selected dot has a border of 7.2, which
  // leaves 21.6 inside, exactly the size of its check mark.
  const dot = { width: colorDotSize, height: colorDotSize, borderRadius: colorDotSize / 2 };
  return (
    <View role="radiogroup" style={styles.dots}>
      {pallete.map((color) => (
        <Touchable
          key={color}
          role="radio"
          aria-checked={color === selected}
          accessibilityLabel={lookUp(spokenNames.colors, color) ?? color}
          onPress={() => {
            // Also called if the pressed colour is already selected.
            onSelectColor?.(color);
            setSelected(color);
          }}
        >
          {color === selected ? (
            <View style={[dot, styles.selected, SHADOW_5, { borderColor: color, borderWidth: 0.2 * colorDotSize }]}>
              <MaterialIcons name="check" size={0.6 * colorDotSize} color={color} />
            </View>
          ) : (
            <View style={[dot, { backgroundColor: color }]} />
          )}
        </Touchable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 2 * MARGIN_H },
  selected: { ...FLATTEN_STYLES.centerAllContainer, backgroundColor: 'white' },
});
