/*
 * Shows a strip with one name at a time, taken from the queue in onlineNotices. A notice wakes an
 * idle strip; after that, timers alone move it on, to the next person or, if nobody waits, through
 * an exit animation to nothing. The animation lengths and the timers use the same constants, so
 * that a name isn't removed halfway through its movement.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { PRIMARY, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { motion } from 'common-components/theme/motion';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE } from 'common-components/theme/styles';
import { firstOnline, nextOnline, onOnlineNotice } from './onlineNotices';
import { UserName } from './UserName';

const ENTRY_TIME = 600;
const REST_TIME = 2000;
const EXIT_TIME = 300;

interface Notice {
  id: string;
  isLeaving?: boolean;
}

/**
 * Makes a new object even for the same id, so that the effect in useNotice restarts its timer.
 */
const noticeOf = (id: string | undefined): Notice | undefined => (id ? { id } : undefined);

/** The person shown now. */
function useNotice(): Notice | undefined {
  const [notice, setNotice] = useState<Notice>();
  // A person already on show stays; the new one waits in the queue until the timer asks for the
  // next.
  useEffect(() => onOnlineNotice(() => setNotice((current) => current ?? noticeOf(firstOnline()))), []);
  useEffect(() => {
    if (!notice) return;
    // Two phases. After 2600 ms the next person takes over directly, or the current one is marked
    // as leaving. After another 300 ms the strip looks at the queue again, so someone who arrived
    // during the exit is shown next; otherwise the notice becomes undefined and the strip
    // vanishes.
    const timer = notice.isLeaving
      ? setTimeout(() => setNotice(noticeOf(firstOnline())), EXIT_TIME)
      : setTimeout(() => setNotice(noticeOf(nextOnline()) ?? { ...notice, isLeaving: true }), ENTRY_TIME + REST_TIME);
    return () => clearTimeout(timer);
  }, [notice]);
  return notice;
}

interface OnlineNotifierProps {
  height?: number;
  style?: StyleProp<ViewStyle>;
}

/** Shows the names of people who have just come online. Takes no space if there are none. */
export function OnlineNotifier({ height = 28, style }: OnlineNotifierProps) {
  const notice = useNotice();
  if (!notice) return null;
  // The height comes after the caller's style and wins over it. The id as key mounts a new view
  // for each new person, which starts the entry animation, while a leaving person keeps the view
  // and just changes the animation.
  return (
    <View style={[styles.strip, style, { height }]}>
      <View key={notice.id} style={[styles.notice, notice.isLeaving ? styles.leaving : styles.entering]}>
        <View style={styles.dot} />
        <UserName userId={notice.id} numberOfLines={1} disabled style={styles.name} />
      </View>
    </View>
  );
}

const OUT = { transform: 'translateY(-100%)' };
const IN = { transform: 'translateY(0)' };

const styles = StyleSheet.create({
  strip: { overflow: 'hidden', pointerEvents: 'none' },
  notice: { ...FLATTEN_STYLES.rowCenterAllContainer, flex: 1 },
  entering: motion({ from: OUT, to: IN }, ENTRY_TIME),
  leaving: motion({ from: IN, to: OUT }, EXIT_TIME),
  dot: { width: 10, height: 10, marginHorizontal: MARGIN_H, borderRadius: 5, backgroundColor: PRIMARY },
  name: { ...FONT_WEIGHT_300_STYLE, flexShrink: 1, marginRight: MARGIN_H, fontSize: 14, color: TEXT_BLACK_PRIMARY },
});
