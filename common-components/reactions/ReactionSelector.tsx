import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { MARGIN_H, MARGIN_V, REACTION_BUTTON_ICON_SIZE_MEDIUM } from 'common-components/theme/dimensions';
import { FILL_FULL } from 'common-components/theme/styles';
import { measure } from 'platform/layout';
import { onBack } from 'platform/navigation';
import type { Subscription } from 'platform/subscription';
import { TapArea } from 'platform/touch';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { REACTION_BUBBLE, ReactionChoice } from './ReactionChoice';

/** What the faces are to stand beside, in points of the screen. */
export interface ReactionAnchor {
  h: number;
  py: number;
  onSelectReaction?(type: ReactionType): void;
}

/** How a row asks its list for the faces. */
export interface ReactionSelectorRequest extends ReactionAnchor {
  x: number;
  y: number;
  w: number;
  px: number;
  reactions?: ReactionCounts;
  id?: string;
}

export interface ReactionSelectorHandle {
  show(anchor: ReactionAnchor, reactions?: ReactionCounts, id?: string): void;
  dismiss(): void;
}

export interface ReactionSelectorProps {
  reactionButtonSize?: number;
  /** Gets the picks of anchors without a handler of their own. */
  onSelectReaction?(type: ReactionType, row: { id?: string }): void;
  ref?: Ref<ReactionSelectorHandle>;
}

interface Shown {
  top: number;
  opensUp: boolean;
  reactions?: ReactionCounts;
  pick(type: ReactionType): void;
}

const OPENING_TIME = 300;
const CLOSING_TIME = 250;

/** Faces that float over a list, for whichever of its rows asks. Draw it after the list, in the same area. */
export function ReactionSelector(props: ReactionSelectorProps) {
  const { reactionButtonSize = REACTION_BUTTON_ICON_SIZE_MEDIUM, onSelectReaction, ref } = props;
  const area = useRef<View>(null);
  const [shown, setShown] = useState<Shown>();
  const [opening] = useState(() => new Animated.Value(0));
  const isAnimating = useRef(false);
  const back = useRef<Subscription>(undefined);
  const step = reactionButtonSize + 8;

  function animate(toValue: number, duration: number, done?: () => void) {
    isAnimating.current = true;
    Animated.timing(opening, { toValue, duration, useNativeDriver: false }).start(({ finished }) => {
      if (!finished) return;
      isAnimating.current = false;
      done?.();
    });
  }

  function dismiss() {
    if (!back.current || isAnimating.current) return;
    back.current.remove();
    back.current = undefined;
    animate(0, CLOSING_TIME, () => setShown(undefined));
  }

  async function show({ h, py, onSelectReaction: pickForRow }: ReactionAnchor, reactions?: ReactionCounts, id?: string) {
    const areaTop = (await measure(area.current))?.pageY ?? 0;
    const gap = 1.5 * MARGIN_V;
    const topAbove = py - areaTop - gap - step;
    const opensUp = topAbove > DeviceInfo.getCurrentScreenHeight() / 3;
    back.current?.remove();
    back.current = onBack(() => {
      dismiss();
      return true;
    });
    setShown({
      top: opensUp ? topAbove : py - areaTop + h + gap,
      opensUp,
      reactions,
      pick: (type) => (pickForRow ? pickForRow(type) : onSelectReaction?.(type, { id })),
    });
    animate(100, OPENING_TIME);
  }

  useImperativeHandle(ref, () => ({ show: (...request) => void show(...request), dismiss }));

  const fromAnchor = shown?.opensUp ? 2 * step : -2 * step;
  const look = {
    opacity: opening.interpolate({ inputRange: [0, 30, 100], outputRange: [0, 0, 1] }),
    transform: [
      { translateY: opening.interpolate({ inputRange: [0, 100], outputRange: [fromAnchor, 0] }) },
      { scale: opening.interpolate({ inputRange: [0, 100], outputRange: [0, 1] }) },
    ],
  };
  return (
    <View ref={area} pointerEvents="box-none" style={FILL_FULL}>
      {shown ? (
        <>
          <TapArea style={FILL_FULL} onTap={dismiss} />
          <View pointerEvents="box-none" style={[styles.line, { top: shown.top }]}>
            <Animated.View style={[REACTION_BUBBLE, { borderRadius: step }, look]}>
              <ReactionChoice
                types={REACTION_MAP}
                counts={shown.reactions}
                size={reactionButtonSize}
                buttonStyle={styles.button}
                countStyle={styles.count}
                onPick={(type) => {
                  shown.pick(type);
                  dismiss();
                }}
              />
            </Animated.View>
          </View>
        </>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  button: { marginHorizontal: MARGIN_H / 2 },
  count: { right: 0, bottom: 0 },
});
