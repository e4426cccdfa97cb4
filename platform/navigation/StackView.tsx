/*
 * Draws the screens of one stack above each other, the last one on top. Covered screens and
 * unselected stacks stay mounted, so they keep their state, but they are inert and can't be
 * touched or focused. Each screen combines its options with those of the root and the stack to
 * choose its background, top bar and padding.
 */
import { memo, useMemo, type CSSProperties } from 'react';
import { device } from 'platform/device';
import { Registered } from './components';
import { optionsOf, type Screen, type Stack } from './model';
import { useMovable } from './moves';
import type { Options } from './options';
import { COVERED, FILL } from './styles';
import { TopBar } from './TopBar';

interface ScreenViewProps {
  screen: Screen;
  rootOptions?: Options;
  stackOptions: Options;
  isTop: boolean;
  /** Whether only its top bar and background are drawn. */
  isBare?: boolean;
  canGoBack: boolean;
  hasTopBar: boolean;
}

/**
 * Skips rendering while all props are identical, so changed options must arrive as new objects.
 */
const ScreenView = memo(function ScreenView(props: ScreenViewProps) {
  const { screen, rootOptions, stackOptions, isTop, isBare, canGoBack, hasTopBar } = props;
  const { layout, statusBar, topBar } = useMemo(
    () => optionsOf(screen, rootOptions, stackOptions),
    [screen, rootOptions, stackOptions],
  );
  const hasBar = hasTopBar && topBar?.visible !== false;
  // Only then does the screen leave room at its top. If the status bar is hidden or drawn over the
  // screen, the content starts at the very edge.
  const isBelowStatusBar = device.system === 'android' && statusBar?.visible !== false && !statusBar?.drawBehind;
  const frame: CSSProperties = {
    ...styles.screen,
    backgroundColor: layout?.backgroundColor ?? 'white',
    ...(isTop ? undefined : COVERED),
    paddingTop: isBelowStatusBar ? 'env(safe-area-inset-top, 0px)' : undefined,
  };
  // `|| undefined` removes the attribute, since React would write `false` as text and a selector
  // for the bare attribute would still match.
  return (
    <div ref={useMovable(screen.key)} inert={!isTop} data-covered={!isTop || undefined} style={frame}>
      {hasBar ? <TopBar screen={screen} options={topBar} canGoBack={canGoBack} /> : null}
      <div style={hasBar && topBar?.drawBehind ? FILL : styles.content}>
        {isBare ? null : (
          <Registered screenKey={screen.key} name={screen.name} id={screen.id} passProps={screen.passProps} isScreen />
        )}
      </div>
    </div>
  );
});

interface StackViewProps {
  stack: Stack;
  rootOptions?: Options;
  isSelected: boolean;
  hasTopBars: boolean;
}

export const StackView = memo(function StackView({ stack, rootOptions, isSelected, hasTopBars }: StackViewProps) {
  return (
    <div inert={!isSelected} data-covered={!isSelected || undefined} style={isSelected ? FILL : styles.hidden}>
      {stack.screens.map((screen, index) => {
        // With three screens, only index 2 is on top and may be bare, while 1 and 2 can go back.
        const isTop = index === stack.screens.length - 1;
        return (
          <ScreenView
            key={screen.key}
            screen={screen}
            rootOptions={rootOptions}
            stackOptions={stack.options}
            isTop={isTop}
            isBare={isTop && stack.isTopBare}
            canGoBack={index > 0}
            hasTopBar={hasTopBars}
          />
        );
      })}
    </div>
  );
});

/**
 * `contain: 'strict'` ignores the children when sizing, so a screen must get its size from its own
 * styles. `minHeight: 0` lets the content become smaller than its children.
 */
const styles = {
  screen: { ...FILL, boxSizing: 'border-box', contain: 'strict', boxShadow: '0 0 24px rgba(0, 0, 0, 0.16)' },
  content: { position: 'relative', display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0 },
  hidden: { ...FILL, ...COVERED },
} satisfies Record<string, CSSProperties>;
