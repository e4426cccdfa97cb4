/*
 * Shows a point in time as an age, a clock time or a time with date. The props choose the
 * appearance, while the wording is state that presses change, and wordTime combines both into the
 * text. Ages are also redrawn by the shared minute ticker.
 */
import { memo, useMemo, useState } from 'react';
import { StyleSheet, Text, type TextProps } from 'react-native';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { useTextPress } from 'common-components/touch/useTextPress';
import { animateNextLayout } from 'platform/layout';
import { getHhMm, getHhMmDdMm, toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { getTimeAgoString } from 'zelto-app-base/strings/relativeTime';
import { useMinuteTick } from './minuteTicker';

interface TimeTextProps extends Omit<TextProps, 'onPress' | 'onLongPress'> {
  /** In milliseconds or ISO 8601. */
  time?: number | string | null;
  /** "ago" shows the time since then, and a press changes the wording. */
  appearance?: 'ago' | 'HhMm' | 'HhMmDdMm';
  /** Whether it starts with "5 mins ago" instead of "5m". */
  initExpanded?: boolean;
  /** Whether the expanded wording is the time and date. */
  detailWhenExpand?: boolean;
  disabled?: boolean;
  onPress?(): void;
  onLongPress?(): void;
}

type Wording = 'short' | 'long' | 'detail';

/**
 * The clock time ignores the wording. Otherwise the date appears for "HhMmDdMm", after a long
 * press, or for the long wording if detailWhenExpand is set.
 */
function wordTime(timeInMs: number, wording: Wording, { appearance, detailWhenExpand }: TimeTextProps): string | null {
  if (appearance === 'HhMm') return getHhMm(timeInMs);
  if (appearance !== 'ago' || wording === 'detail' || (wording === 'long' && detailWhenExpand)) {
    return getHhMmDdMm(timeInMs);
  }
  return getTimeAgoString(timeInMs, wording === 'short');
}

export const TimeText = memo(function TimeText(props: TimeTextProps) {
  const {
    time,
    appearance = 'ago',
    initExpanded = true,
    detailWhenExpand = false,
    disabled = false,
    onPress,
    onLongPress,
    style = styles.time,
    numberOfLines = 1,
    children,
    ...rest
  } = props;
  const [wording, setWording] = useState<Wording>(initExpanded ? 'long' : 'short');
  const timeInMs = useMemo(() => (typeof time === 'string' ? toMsFromIso8601(time) : time), [time]);
  const isAge = appearance === 'ago';
  // Hooks can't be called conditionally, so the flag keeps fixed times from ticking.
  useMinuteTick(isAge);

  // The animation is requested before the state changes, so that it covers the layout that
  // follows.
  function change(next: Wording) {
    if (!isAge) return;
    animateNextLayout();
    setWording(next);
  }
  const handlers = useTextPress(
    () => {
      // From "detail", a press leads back to "short". onPress is called even if the appearance has
      // no wordings to change.
      change(wording === 'short' ? 'long' : 'short');
      onPress?.();
    },
    () => {
      change('detail');
      onLongPress?.();
    },
  );

  // A time of 0 counts as missing, just like null. The children are still drawn then.
  const text = timeInMs ? wordTime(timeInMs, wording, { appearance, detailWhenExpand }) : null;
  if (!text && !children) return null;
  return (
    <Text {...rest} {...(disabled ? undefined : handlers)} style={style} numberOfLines={numberOfLines}>
      {text}
      {children}
    </Text>
  );
});

const styles = StyleSheet.create({ time: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY } });
