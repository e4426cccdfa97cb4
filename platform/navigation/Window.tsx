/*
 * Draws the navigation model as layers on top of each other: the root, the modals, the overlays
 * and, on Android, a strip behind the status bar. `Window` reads the model, asks `layersInSight`
 * what can be seen, and tells the root and each modal whether it is in sight and whether it is in
 * front. The first flag picks the style, the second decides whether the layer can be used. Covered
 * layers stay mounted, so their screens keep their state. The root and modal layers register their
 * elements with `useMovable` under their model keys.
 */
import { type ComponentProps, type CSSProperties, memo, useDeferredValue } from 'react';
import { device } from 'platform/device';
import { BottomTabs, hasTabsShown } from './BottomTabs';
import { Registered } from './components';
import { layersInSight, optionsOf, topOf, type Modal, type Root, type Screen } from './model';
import { backdropKey, useMovable } from './moves';
import { Navigation } from './operations';
import { StackView } from './StackView';
import { useModel } from './store';
import { COVERED, FILL } from './styles';
import { useSwipeToDismiss } from './useSwipeToDismiss';

interface LayerProps {
  /** Hidden screens keep their layout, so they don't have to be measured again and keep their scroll position. */
  isInSight: boolean;
  /**
   * If false, the layer is `inert`: it gets neither touches nor focus, even while parts of it can
   * still be seen.
   */
  isInFront: boolean;
}

/** A tab that isn't selected yet is drawn in small steps, so that the page stays responsive. */
function Tab(props: ComponentProps<typeof StackView> & { isSelected: boolean }) {
  // The second argument is the value for the first render. A selected tab starts with true and is
  // drawn at once; another starts with false, draws nothing, and is drawn in a deferred render
  // that follows. Checking `isSelected` again below covers a tab that is selected before that
  // render is done.
  const isDue = useDeferredValue(true, props.isSelected);
  return isDue || props.isSelected ? <StackView {...props} /> : null;
}

/**
 * Stacks that aren't open become null instead of being filtered out, so that `index` still matches
 * `root.selected`.
 */
const RootLayer = memo(function RootLayer({ root, isInSight, isInFront }: LayerProps & { root: Root }) {
  return (
    <div
      ref={useMovable(root.key)}
      inert={!isInFront}
      data-covered={!isInSight || undefined}
      style={isInSight ? styles.layer : styles.hiddenLayer}
    >
      <div style={hasTabsShown(root) ? styles.stacksAboveTabs : styles.stacks}>
        {root.stacks.map((stack, index) =>
          stack.isOpen ? (
            <Tab key={stack.key} stack={stack} rootOptions={root.options} isSelected={index === root.selected} hasTopBars />
          ) : null,
        )}
      </div>
      {root.hasTabs ? <BottomTabs root={root} /> : null}
    </div>
  );
});

/**
 * A modal is itself a stack, so it goes to `StackView` as it is. One made from a single component
 * has `isStack` false and gets no top bars.
 */
const ModalLayer = memo(function ModalLayer({ modal, isInSight, isInFront }: LayerProps & { modal: Modal }) {
  return (
    <div
      ref={useMovable(modal.key)}
      inert={!isInFront}
      data-covered={!isInSight || undefined}
      style={isInSight ? styles.layer : styles.hiddenLayer}
    >
      <StackView stack={modal} isSelected hasTopBars={modal.isStack} />
    </div>
  );
});

const SheetLayer = memo(function SheetLayer({ modal, isInSight, isInFront }: LayerProps & { modal: Modal }) {
  const { id } = topOf(modal);
  // Read from the top screen, so the answer can change as screens are pushed or popped. Swiping is
  // on unless the option is exactly false.
  const { swipeToDismiss } = optionsOf(topOf(modal), modal.options).modal ?? {};
  // Called even if swiping is off, since hooks must run in every render; the handlers are then
  // just not attached.
  const swipe = useSwipeToDismiss(() => void Navigation.dismissModal(id).catch(() => undefined));
  return (
    <>
      <div ref={useMovable(backdropKey(modal.key))} style={isInSight ? styles.shade : styles.hiddenLayer} />
      <div
        ref={useMovable(modal.key)}
        inert={!isInFront}
        data-covered={!isInSight || undefined}
        style={{ ...(isInSight ? styles.layer : styles.hiddenLayer), ...styles.sheet }}
        {...(swipeToDismiss === false ? undefined : swipe)}
      >
        <StackView stack={modal} isSelected hasTopBars={modal.isStack} />
      </div>
    </>
  );
});

/** The overlay's own views receive touches. The area beside them does so only if its options say so. */
const OverlayLayer = memo(function OverlayLayer({ overlay }: { overlay: Screen }) {
  // An overlay without this option blocks touches beside it; only an explicit false lets them
  // through to the layers below.
  const { overlay: options } = optionsOf(overlay);
  const pointerEvents = options?.interceptTouchOutside === false ? 'none' : 'auto';
  return (
    <div style={{ ...styles.layer, pointerEvents }}>
      <div style={styles.overlayContent}>
        <Registered screenKey={overlay.key} name={overlay.name} id={overlay.id} passProps={overlay.passProps} />
      </div>
    </div>
  );
});

/**
 * With modals A and B open, the root and A are inert and only B can be used. Overlays don't count
 * here: they leave the layers below as they are. The model keys serve as React keys, so a layer
 * keeps its state when others come or go.
 */
export function Window() {
  const { root, modals, overlays } = useModel();
  const inSight = layersInSight({ modals, overlays });
  return (
    <div style={styles.window}>
      {root ? <RootLayer key={root.key} root={root} isInSight={inSight.root} isInFront={!modals.length} /> : null}
      {modals.map((modal) => {
        const Layer = modal.presentation === 'sheet' ? SheetLayer : ModalLayer;
        // Compares by identity, so `layersInSight` has to return the model's own modal objects,
        // not copies.
        const isInSight = inSight.modals.includes(modal);
        return <Layer key={modal.key} modal={modal} isInSight={isInSight} isInFront={modal === modals.at(-1)} />;
      })}
      {overlays.map((overlay) => (
        <OverlayLayer key={overlay.key} overlay={overlay} />
      ))}
      {device.system === 'android' ? <div style={styles.statusBar} /> : null}
    </div>
  );
}

/**
 * `contain: 'strict'` keeps content from affecting a layer's size, so the size has to come from
 * the layer's own styles. The custom properties are inherited, which is how `--top-inset` on a
 * sheet reaches the top bars inside it.
 */
const styles = {
  window: {
    position: 'relative',
    flex: 1,
    overflow: 'hidden',
    // Android keeps apps above its gesture bar, iPhones let them extend below it
    marginBottom: device.system === 'android' ? 'env(safe-area-inset-bottom, 0px)' : undefined,
  },
  layer: { ...FILL, contain: 'strict' },
  hiddenLayer: { ...FILL, contain: 'strict', ...COVERED },
  stacks: { position: 'relative', flex: 1, minHeight: 0 },
  // screens above the tabs already end above the phone's gesture bar
  stacksAboveTabs: { position: 'relative', flex: 1, minHeight: 0, '--bottom-inset': '0px' } as CSSProperties,
  shade: { ...FILL, background: 'rgba(0, 0, 0, 0.3)' },
  sheet: {
    top: 'calc(env(safe-area-inset-top, 0px) + 10px)',
    borderRadius: '12px 12px 0 0',
    // its top bar is already below the phone's status bar
    '--top-inset': '0px',
  } as CSSProperties,
  // the element itself can't be touched, but its views inherit `pointerEvents`
  overlayContent: { display: 'contents', pointerEvents: 'auto' },
  statusBar: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: 'env(safe-area-inset-top, 0px)',
    backgroundColor: 'var(--status-bar)',
    pointerEvents: 'none',
  },
} satisfies Record<string, CSSProperties>;
