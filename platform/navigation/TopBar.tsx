/*
 * Draws the bar at the top of a screen as a grid of three columns: an optional back arrow with the
 * left buttons, the title, and the right buttons. `TopBar` works out colours and alignment from
 * the options and hands them to the parts, which either draw themselves or give way to a
 * registered component if their options name one. Presses on ordinary buttons go to the listeners
 * through `sendButtonPressed`, while the back arrow pops the screen itself. The style tables stand
 * below the components that use them, which works because they are read only while rendering,
 * after the module has run.
 */
import { memo, type CSSProperties } from 'react';
import { StyleSheet, Text } from 'react-native';
import { device } from 'platform/device';
import { blurBehind } from 'platform/effects/Blur';
import { TouchableOpacity } from 'platform/touch';
import { BarIcon } from './BarIcon';
import { Registered } from './components';
import { sendButtonPressed } from './events';
import type { Screen } from './model';
import { Navigation } from './operations';
import type { BarButton, BarComponent, TopBarOptions } from './options';
import { HAIRLINE } from './styles';

const isIos = device.system === 'ios';
const TEXT_COLOR = 'rgba(0, 0, 0, 0.87)';

/** What phones call their back button, by language. */
const BACK_LABELS = new Map([
  ['vi', 'Quay lại'],
  ['km', 'ថយក្រោយ'],
]);

/**
 * Hidden from screen readers, because the button around it already carries the label.
 */
function BackArrow({ color }: { color: string }) {
  return (
    <svg width={24} height={24} viewBox="0 0 24 24" fill="none" stroke={color} strokeWidth={2} aria-hidden>
      <path d={isIos ? 'M15 4 7 12l8 8' : 'M20 12H5M12 5l-7 7 7 7'} strokeLinecap="round" strokeLinejoin="round" />
    </svg>
  );
}

/**
 * Passes on the key and id of the surrounding screen, so `emptyScreens` also empties the bar's
 * components when it empties that screen. Without `isScreen`, a component that fails is left out
 * and tried again later.
 */
function BarPart({ screen, component: { name, passProps } }: { screen: Screen; component: BarComponent }) {
  return <Registered screenKey={screen.key} name={name} id={screen.id} passProps={passProps} />;
}

function Button({ button, color, screen }: { button: BarButton; color: string; screen: Screen }) {
  const { component, icon, id, text } = button;
  // A component replaces the whole button, including its label and press handler, so it has to
  // deal with presses itself.
  if (component) return <BarPart screen={screen} component={component} />;
  return (
    <TouchableOpacity
      role="button"
      aria-label={button.accessibilityLabel ?? text ?? id}
      onPress={() => sendButtonPressed(screen, id)}
      style={sheet.button}
    >
      {icon ? <BarIcon source={icon} color={color} /> : <Text style={[sheet.text, { color }]}>{text}</Text>}
    </TouchableOpacity>
  );
}

/**
 * The heading level matters beyond looks: focus.ts searches the screen for an `h1` to name the
 * page and to place the focus.
 */
function Title({ screen, title = {} }: { screen: Screen; title: TopBarOptions['title'] }) {
  const { color = TEXT_COLOR, component, text } = title;
  if (component) return <BarPart screen={screen} component={component} />;
  return (
    <Text role="heading" aria-level={1} numberOfLines={1} style={[sheet.title, { color }]}>
      {text}
    </Text>
  );
}

interface TopBarProps {
  screen: Screen;
  options?: TopBarOptions;
  canGoBack: boolean;
}

export const TopBar = memo(function TopBar({ screen, options = {}, canGoBack }: TopBarProps) {
  const { background, backButton, leftButtons = [], rightButtons = [], title } = options;
  // Fallbacks for buttons without a colour of their own. The back arrow follows the left one
  // unless `backButton.color` is set.
  const { leftButtonColor = TEXT_COLOR, rightButtonColor = TEXT_COLOR } = options;
  const { color = 'white' } = background ?? {};
  // Either option alone brings both effects: the colour is mixed down to 80% and the content
  // behind is blurred.
  const isSeeThrough = background?.translucent || background?.blur;
  // Only a title component can choose its alignment; plain text follows the platform. With 400px
  // to share, sides of 48px and 96px and a title of 100px, `center` gives each side 150px, so the
  // title sits in the middle. `start` leaves the sides at their own width and the title up to
  // 256px.
  const alignment = title?.component?.alignment ?? (isIos ? 'center' : 'start');
  return (
    <header
      style={{
        ...styles.bar,
        // not `background`, since the colour may come from another user and could name a picture on their server
        backgroundColor: isSeeThrough ? `color-mix(in srgb, ${color} 80%, transparent)` : color,
        ...(isSeeThrough ? blurBehind(20) : undefined),
        boxShadow: options.noBorder ? undefined : HAIRLINE,
        gridTemplateColumns: alignment === 'center' ? '1fr minmax(0, auto) 1fr' : 'auto minmax(0, 1fr) auto',
      }}
    >
      <div style={styles.side}>
        {canGoBack && backButton?.visible !== false ? (
          <TouchableOpacity
            role="button"
            aria-label={backButton?.accessibilityLabel ?? BACK_LABELS.get(document.documentElement.lang) ?? 'Back'}
            onPress={() => void Navigation.pop(screen.id).catch(() => undefined)}
            style={sheet.button}
          >
            <BackArrow color={backButton?.color ?? leftButtonColor} />
          </TouchableOpacity>
        ) : null}
        {leftButtons.map((button) => (
          <Button key={button.id} button={button} color={button.color ?? leftButtonColor} screen={screen} />
        ))}
      </div>
      <div style={{ ...styles.middle, ...PLACES[alignment] }}>
        <Title screen={screen} title={title} />
      </div>
      <div style={{ ...styles.side, justifyContent: 'flex-end' }}>
        {rightButtons.map((button) => (
          <Button key={button.id} button={button} color={button.color ?? rightButtonColor} screen={screen} />
        ))}
      </div>
    </header>
  );
});

/** A title is as wide as necessary, but never wider than the available space. */
const PLACES = {
  start: { gridTemplateColumns: 'minmax(0, max-content)' },
  center: { gridTemplateColumns: 'minmax(0, max-content)', justifyContent: 'center' },
  fill: { gridTemplateColumns: 'minmax(0, 1fr)' },
} satisfies Record<string, CSSProperties>;

const sheet = StyleSheet.create({
  button: { minWidth: 44, height: '100%', alignItems: 'center', justifyContent: 'center', paddingHorizontal: 8 },
  title: isIos ? { fontSize: 17, fontWeight: '600' } : { fontSize: 20, fontWeight: '500' },
  text: { fontSize: 16, fontWeight: '500' },
});

/**
 * The sides never get narrower than their buttons, so a long title is what gives way; `minWidth:
 * 0` lets it shrink. On iOS the inset is added to the row: 44px plus an inset of 47px makes a bar
 * of 91px. A surrounding layer can override that inset through `--top-inset`.
 */
const styles = {
  bar: {
    position: 'relative',
    zIndex: 1,
    display: 'grid',
    // it grows with large text
    gridTemplateRows: `minmax(${isIos ? 44 : 56}px, auto)`,
    flexShrink: 0,
    boxSizing: 'border-box',
    paddingTop: isIos ? 'var(--top-inset, env(safe-area-inset-top, 0px))' : undefined,
    paddingInline: 2,
  },
  side: { display: 'flex', alignItems: 'center', minWidth: 'max-content', paddingInline: 2 },
  middle: { display: 'grid', alignContent: 'center', minWidth: 0, paddingInline: 8 },
} satisfies Record<string, CSSProperties>;
