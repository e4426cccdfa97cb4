/*
 * Draws a row of tabs whose selection belongs to the parent: a press only reports an index, and
 * the bar changes once that index comes back as a prop. After each such change a layout effect
 * scrolls the selected tab towards the middle and measures it, and the measurement is kept in
 * state to place the indicator line.
 */
import { useLayoutEffect, useRef, useState, type CSSProperties, type ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { TouchableOpacity } from 'platform/touch';

export interface TabItem {
  key: string;
  /** Label of the tab, also for screen readers if it has an icon. */
  label: string;
  /** Drawn instead of the label. */
  renderIcon?(isSelected: boolean): ReactNode;
  /** Shown at the top right of the label or icon. */
  badge?: ReactNode;
}

export interface TabBarProps {
  tabs: readonly TabItem[];
  index: number;
  /**
   * Also called when the selected tab is pressed again.
   */
  onIndexChange(index: number): void;
  /** With "SCROLL", tabs are as wide as their content. Otherwise they have equal widths. */
  mode?: 'SCROLL' | 'FIXED';
  color?: string;
  selectedColor?: string;
  /** Colour of the line below the selected tab. By default there is no line. */
  indicatorColor?: string;
  labelStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

/**
 * `position: 'relative'` makes this the origin of both the tabs' `offsetLeft` and the indicator's
 * `left`, so measured values can be used unchanged. `minWidth: 0` lets it become narrower than its
 * tabs, which then scroll.
 */
const SCROLLER: CSSProperties = {
  display: 'flex',
  flex: '1 1 0',
  minWidth: 0,
  position: 'relative',
  overflowX: 'auto',
  overflowY: 'hidden',
  overscrollBehaviorX: 'contain',
  scrollbarWidth: 'none',
};
const INDICATOR: CSSProperties = {
  position: 'absolute',
  bottom: 0,
  height: 2,
  transition: 'left 0.2s, width 0.2s',
};

/** Tabs for the pages of a `Pager` or for other choices. */
export function TabBar({ tabs, index, onIndexChange, mode = 'FIXED', indicatorColor, ...props }: TabBarProps) {
  const { color = 'rgba(0, 0, 0, 0.6)', selectedColor = 'black' } = props;
  const scroller = useRef<HTMLDivElement>(null);
  // Zero width keeps the line invisible until the first measurement.
  const [line, setLine] = useState({ left: 0, width: 0 });

  useLayoutEffect(() => {
    const element = scroller.current!;
    // Works by position, so the tabs must stay the first children and the indicator must come
    // after them.
    const tab = element.children[index] as HTMLElement | undefined;
    // With no tabs or an index out of range, nothing scrolls and the line stays where it was.
    if (!tab) return undefined;
    const middle = tab.offsetLeft + tab.offsetWidth / 2;
    // For a tab at 300 with a width of 100 in a bar 320 wide, the middle is 350 and the target
    // 190. The browser limits targets beyond either end.
    element.scrollTo?.({ left: middle - element.clientWidth / 2, behavior: 'smooth' });
    if (!indicatorColor || typeof ResizeObserver === 'undefined') return undefined;
    // An observer also reports once when it starts observing, so this makes the first measurement
    // too.
    const observer = new ResizeObserver(() => setLine({ left: tab.offsetLeft, width: tab.offsetWidth }));
    observer.observe(tab);
    observer.observe(element);
    // Otherwise the previously selected tab could still pull the line back when it is resized.
    return () => observer.disconnect();
  }, [index, tabs.length, indicatorColor]);

  return (
    <View style={[styles.bar, props.style]}>
      <div ref={scroller} role="tablist" style={SCROLLER}>
        {tabs.map(({ key, label, renderIcon, badge }, at) => {
          const isSelected = at === index;
          return (
            <TouchableOpacity
              key={key}
              accessibilityRole="tab"
              accessibilityLabel={label}
              aria-selected={isSelected}
              style={[styles.tab, mode === 'FIXED' && styles.share]}
              onPress={() => onIndexChange(at)}
            >
              <View>
                {renderIcon?.(isSelected) ?? (
                  <Text numberOfLines={1} style={[styles.label, props.labelStyle, { color: isSelected ? selectedColor : color }]}>
                    {label}
                  </Text>
                )}
                {badge ? <View style={styles.badge}>{badge}</View> : null}
              </View>
            </TouchableOpacity>
          );
        })}
        {indicatorColor ? <div role="presentation" style={{ ...INDICATOR, ...line, backgroundColor: indicatorColor }} /> : null}
      </div>
    </View>
  );
}

/**
 * `share` ignores the width of the labels, but `minWidth` still holds: ten fixed tabs need at
 * least 440, so they scroll in a bar 400 wide. `badge` overlaps the content's right edge by 6 and
 * grows upwards from its middle.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', minHeight: 44 },
  tab: { flexShrink: 0, minWidth: 44, paddingHorizontal: 8, alignItems: 'center', justifyContent: 'center' },
  share: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  label: { fontSize: 14 },
  badge: { position: 'absolute', left: '100%', bottom: '50%', marginLeft: -6 },
});
