/*
 * Shows one floating bubble of reactions for all the rows of a list. A row calls show through the
 * handle; the bubble is placed above or below it, and a timer then keeps it beside the row until
 * it closes. Closing first plays an animation and only then removes the bubble, so two refs beside
 * the state tell the phases apart: one for the open popup, one for the running animation. Both
 * must be kept up to date by every path that opens or closes.
 */
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MARGIN_H, MARGIN_V, REACTION_BUTTON_ICON_SIZE_MEDIUM } from 'common-components/theme/dimensions';
import { motion } from 'common-components/theme/motion';
import { FILL_FULL } from 'common-components/theme/styles';
import { measure } from 'platform/layout';
import { addPopup } from 'platform/navigation';
import { PopupFocus } from 'platform/popupFocus';
import type { Subscription } from 'platform/subscription';
import { TapArea } from 'platform/touch';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import type { ReactionCounts } from 'zelto-app-base/model/records';
import { CLOSING_TIME, OPENING_TIME, REACTION_BUBBLE, ReactionChoice } from './ReactionChoice';

/** The row next to which the reactions appear, in screen coordinates. */
interface ReactionAnchor {
  /**
   * The row's upper edge is py, and py + h is its lower edge.
   */
  h: number;
  py: number;
  /** Finds the row again, which moves when others write. Resolves to undefined when it has gone. */
  locate?(): Promise<Pick<ReactionAnchor, 'h' | 'py'> | undefined>;
  onSelectReaction?(type: ReactionType): void;
}

/** A row's request to its list to show the reactions. */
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

interface ReactionSelectorProps {
  reactionButtonSize?: number;
  /** Called for rows without a handler of their own. */
  onSelectReaction?(type: ReactionType, row: { id?: string }): void;
  ref?: Ref<ReactionSelectorHandle>;
}

/**
 * What is on the screen now. The top is relative to the selector's area, not to the screen. The
 * direction is chosen once in show and kept while following, so the bubble doesn't jump to the
 * other side of a moving row.
 */
interface Shown extends Pick<ReactionAnchor, 'locate'> {
  top: number;
  opensUp: boolean;
  reactions?: ReactionCounts;
  pick(type: ReactionType): void;
}

/** How often the reactions follow their row, in ms. */
const FOLLOWING_INTERVAL = 100;

/**
 * The buttons stand MARGIN_H apart, so half of it on each side makes their press areas meet
 * without overlapping.
 */
const HALF_GAP = { top: MARGIN_V, bottom: MARGIN_V, left: MARGIN_H / 2, right: MARGIN_H / 2 };

/** Reactions that float above a list and are shared by its rows. Draw it after the list, in the same area. */
export function ReactionSelector(props: ReactionSelectorProps) {
  const { reactionButtonSize = REACTION_BUTTON_ICON_SIZE_MEDIUM, onSelectReaction, ref } = props;
  // The height reserved for the bubble above a row, also used as its corner radius.
  const step = reactionButtonSize + 8;
  const area = useRef<View>(null);
  const [shown, setShown] = useState<Shown>();
  const [isClosing, setClosing] = useState(false);
  // The pending timer of the opening or closing animation; undefined means that none is running.
  const animation = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Set from show until closing starts, so it also tells whether the reactions are open.
  const popup = useRef<Subscription>(undefined);
  useEffect(
    () => () => {
      clearTimeout(animation.current);
      popup.current?.remove();
    },
    [],
  );

  function animate(duration: number, done?: () => void) {
    // Showing the reactions again during the closing animation must cancel its timer, which would
    // otherwise remove the new ones.
    clearTimeout(animation.current);
    animation.current = setTimeout(() => {
      animation.current = undefined;
      done?.();
    }, duration);
  }

  function close() {
    // Emptied at the start of closing, so that further taps and the following timer do nothing
    // while the animation plays.
    popup.current?.remove();
    popup.current = undefined;
    setClosing(true);
    animate(CLOSING_TIME, () => setShown(undefined));
  }

  /** Ignores touches while the reactions still appear. */
  function dismiss() {
    if (popup.current && animation.current === undefined) close();
  }

  /** The places above and below a row. */
  async function findPlaces({ h, py }: Pick<ReactionAnchor, 'h' | 'py'>) {
    const areaTop = (await measure(area.current))?.pageY ?? 0;
    const gap = 1.5 * MARGIN_V;
    // For a row at 500 of height 30 in an area that starts at 100, with a gap of 12 and a step of
    // 44, above is 344 and below is 442.
    return { above: py - areaTop - gap - step, below: py - areaTop + h + gap };
  }

  async function show(anchor: ReactionAnchor, reactions?: ReactionCounts, id?: string) {
    const { locate, onSelectReaction: pickForRow } = anchor;
    const { above, below } = await findPlaces(anchor);
    const opensUp = above > DeviceInfo.getCurrentScreenHeight() / 3;
    // Another row may ask while the reactions are open; its request replaces the earlier popup.
    popup.current?.remove();
    // Registers close and not dismiss, so a call from there also works during the opening
    // animation.
    popup.current = addPopup(close);
    setShown({
      top: opensUp ? above : below,
      opensUp,
      locate,
      reactions,
      // The row's own handler wins and gets just the type; the shared one also gets the id, to
      // tell the rows apart.
      pick: (type) => (pickForRow ? pickForRow(type) : onSelectReaction?.(type, { id })),
    });
    // Needed when the request comes in the middle of closing.
    setClosing(false);
    animate(OPENING_TIME);
  }

  const follow = useEffectEvent(async () => {
    if (!shown?.locate || !popup.current) return;
    const row = await shown.locate();
    if (!row) {
      close();
      return;
    }
    const { above, below } = await findPlaces(row);
    const top = shown.opensUp ? above : below;
    // The reactions may have been removed during the waits above, and an empty state must then
    // stay empty. An unchanged place causes no render.
    if (top !== shown.top) setShown((latest) => latest && { ...latest, top });
  });
  const isShown = Boolean(shown);
  // Depends on whether something is shown and not on the state itself, which is replaced at each
  // move and would restart the timer.
  useEffect(() => {
    if (!isShown) return undefined;
    const timer = setInterval(() => void follow(), FOLLOWING_INTERVAL);
    return () => clearInterval(timer);
  }, [isShown]);

  // Has no dependency list, so the handle is renewed with each render and show uses the current
  // props.
  useImperativeHandle(ref, () => ({ show: (...request) => void show(...request), dismiss }));

  const [opening, closing] = shown?.opensUp ? [styles.openingUp, styles.closingUp] : [styles.openingDown, styles.closingDown];
  return (
    <View ref={area} pointerEvents="box-none" style={FILL_FULL}>
      {shown ? (
        <PopupFocus onEscape={dismiss}>
          <TapArea style={FILL_FULL} onTap={dismiss} />
          <View pointerEvents="box-none" style={[styles.line, { top: shown.top }]}>
            <View style={[REACTION_BUBBLE, { borderRadius: step }, isClosing ? closing : opening]}>
              <ReactionChoice
                types={REACTION_MAP}
                counts={shown.reactions}
                size={reactionButtonSize}
                buttonStyle={styles.button}
                countStyle={styles.count}
                hitSlop={HALF_GAP}
                onPick={(type) => {
                  shown.pick(type);
                  dismiss();
                }}
              />
            </View>
          </View>
        </PopupFocus>
      ) : null}
    </View>
  );
}

/**
 * At rest there is no offset, so the computed top is the final place of the bubble.
 */
const OPEN = { opacity: 1, transform: 'translateY(0) scale(1)' };
/** The reactions move in from the row. */
const DISTANCE = 2 * (REACTION_BUTTON_ICON_SIZE_MEDIUM + 8);
/**
 * The hidden state above a row: shifted down towards it. DOWN is the mirror image for reactions
 * below the row.
 */
const UP = { opacity: 0, transform: `translateY(${DISTANCE}px) scale(0)` };
const DOWN = { opacity: 0, transform: `translateY(-${DISTANCE}px) scale(0)` };

const styles = StyleSheet.create({
  openingUp: motion({ from: UP, to: OPEN }, OPENING_TIME),
  closingUp: motion({ from: OPEN, to: UP }, CLOSING_TIME),
  openingDown: motion({ from: DOWN, to: OPEN }, OPENING_TIME),
  closingDown: motion({ from: OPEN, to: DOWN }, CLOSING_TIME),
  line: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  button: { marginHorizontal: MARGIN_H / 2 },
  count: { right: 0, bottom: 0 },
});
