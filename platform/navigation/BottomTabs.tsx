/*
 * Draws the row of tabs below the screens from the state in `root`. Options of the whole bar come
 * from the top screen of the selected stack, so opening a screen can hide or recolour the bar.
 * Icon, title and badge of a tab come from the first screen of its stack instead, so they stay the
 * same while screens are opened above it. A press only passes the index to `pressTab`, and the
 * selection shown is read from `root.selected`.
 */
import { memo, type CSSProperties } from 'react';
import { StyleSheet, Text } from 'react-native';
import { device } from 'platform/device';
import { blurBehind } from 'platform/effects/Blur';
import { useAnyKeyboard } from 'platform/keyboard';
import { TouchableOpacity } from 'platform/touch';
import { BarIcon } from './BarIcon';
import { optionsOf, topOf, type Root } from './model';
import { pressTab } from './operations';
import type { BottomTabOptions, BottomTabsOptions } from './options';
import { HAIRLINE } from './styles';

/**
 * Phones reserve space for the title even if there is none, so icons are slightly too high unless their insets correct
 * it.
 */
const ROOM_OF_TITLE = 3;

/**
 * Opposite insets cancel out, and half of their difference moves the icon. With a top inset of 6
 * and no others, it moves down by 3px if there is a title, and by 6 / 2 - 3 = 0px if there is
 * none.
 */
function shift({ top = 0, left = 0, bottom = 0, right = 0 }: NonNullable<BottomTabOptions['iconInsets']>, hasTitle: boolean) {
  return `translate(${(left - right) / 2}px, ${(top - bottom) / 2 - (hasTitle ? 0 : ROOM_OF_TITLE)}px)`;
}

interface TabProps {
  index: number;
  options?: BottomTabOptions;
  isSelected: boolean;
  titles: BottomTabsOptions['titleDisplayMode'];
}

function Tab({ index, options = {}, isSelected, titles = 'alwaysShow' }: TabProps) {
  const { badge, icon, iconInsets = {}, text } = options;
  // Only the icon falls back to the unselected one. Without `selectedIconColor`, `BarIcon` gets no
  // colour for a selected tab, even if `iconColor` is set.
  const shown = isSelected ? (options.selectedIcon ?? icon) : icon;
  // Display modes other than these two hide the title, but `text` remains the label for screen
  // readers.
  const hasTitle = !!text && (titles === 'alwaysShow' || (titles === 'showWhenActive' && isSelected));
  return (
    <TouchableOpacity
      role="tab"
      aria-selected={isSelected}
      aria-label={text && badge ? `${text}, ${badge}` : text}
      activeOpacity={0.6}
      onPress={() => pressTab(index)}
      style={sheet.tab}
    >
      <div style={{ ...styles.icon, transform: shift(iconInsets, hasTitle) }}>
        {shown ? <BarIcon source={shown} color={isSelected ? options.selectedIconColor : options.iconColor} /> : null}
        {badge ? <Text style={[sheet.badge, { backgroundColor: options.badgeColor ?? '#E53935' }]}>{badge}</Text> : null}
      </div>
      {hasTitle ? (
        <Text style={[sheet.title, { color: isSelected ? options.selectedTextColor : options.textColor }]}>{text}</Text>
      ) : null}
    </TouchableOpacity>
  );
}

/**
 * Needs a valid `selected` index and a stack with a screen. The empty object lets callers read
 * options that nobody has set, and a missing `visible` then counts as shown.
 */
function tabsOptionsOf(root: Root): BottomTabsOptions {
  const front = root.stacks[root.selected]!;
  return optionsOf(topOf(front), root.options, front.options).bottomTabs ?? {};
}

/** Whether there are tabs below the screens when no keyboard is open. */
export const hasTabsShown = (root: Root): boolean => root.hasTabs && tabsOptionsOf(root).visible !== false;

/**
 * `findTab` takes the children of this element by index, so the bar must contain nothing but the
 * tabs, in the order of the stacks.
 */
const BAR_ID = 'bottom-tabs';

/** The element of a tab, for pointing at it. Undefined while the tabs are hidden. */
export const findTab = (index: number): unknown => document.getElementById(BAR_ID)?.children[index];

export const BottomTabs = memo(function BottomTabs({ root }: { root: Root }) {
  // with a keyboard, there isn't enough space for tabs
  const hasKeyboard = useAnyKeyboard();
  // This has to stay below the keyboard hook, since React needs the same hooks in each render.
  if (!hasTabsShown(root) || hasKeyboard) return null;
  const { backgroundColor = 'white', drawBehind, titleDisplayMode, translucent } = tabsOptionsOf(root);
  return (
    <div
      id={BAR_ID}
      role="tablist"
      style={{
        ...styles.bar,
        ...(drawBehind ? styles.over : undefined),
        backgroundColor: translucent ? `color-mix(in srgb, ${backgroundColor} 80%, transparent)` : backgroundColor,
        ...(translucent ? blurBehind(20) : undefined),
      }}
    >
      {root.stacks.map((stack, index) => (
        <Tab
          key={stack.key}
          index={index}
          options={optionsOf(stack.screens[0]!, root.options, stack.options).bottomTab}
          isSelected={index === root.selected}
          titles={titleDisplayMode}
        />
      ))}
    </div>
  );
});

/**
 * Equal minimum sizes keep a short badge round, and longer text widens it.
 */
const sheet = StyleSheet.create({
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 2 },
  badge: {
    position: 'absolute',
    top: -5,
    left: '60%',
    minWidth: 17,
    minHeight: 17,
    paddingHorizontal: 5,
    borderRadius: 9,
    boxShadow: '0 0 0 1.5px white',
    color: 'white',
    fontSize: 11,
    fontWeight: '600',
    lineHeight: 17,
    textAlign: 'center',
  },
  title: { fontSize: 11, fontWeight: '500' },
});

/**
 * With `content-box`, the safe area is added to the height: 49px and an inset of 34px make 83px.
 */
const styles = {
  bar: {
    position: 'relative',
    zIndex: 1,
    display: 'flex',
    flexShrink: 0,
    boxSizing: 'content-box',
    height: device.system === 'ios' ? 49 : 56,
    paddingBottom: device.system === 'ios' ? 'env(safe-area-inset-bottom, 0px)' : undefined,
    boxShadow: HAIRLINE,
  },
  over: { position: 'absolute', bottom: 0, left: 0, right: 0 },
  icon: { position: 'relative' },
} satisfies Record<string, CSSProperties>;
