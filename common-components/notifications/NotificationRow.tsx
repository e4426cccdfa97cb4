/*
 * Draws one notification of a list: the sender's picture with an activity mark, a sentence, the
 * time and a dot while it is unseen. NotificationRow takes only an id and reads the notification
 * from the store, then hands it to DrawnRow. The wording and badge come from describeActivity, and
 * a press passes the result of targetOf to the parent, which does the opening. The highlight is
 * local state that follows the store only in one direction.
 */
import { memo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Ionicons } from 'common-components/icons/iconSets';
import { BadgeDot } from 'common-components/indicators/BadgeDot';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { useOperation } from 'common-components/registries';
import {
  BADGE_COLOR,
  HIGH_LIGHT_BACKGROUND_COLOR,
  PRIMARY,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { AVATAR_SIZE_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { Touchable } from 'common-components/touch/Touchable';
import { SYSTEM_USER_ID } from 'zelto-app-base/model/domain';
import { NOTIFICATION_TYPE_SYSTEM_ALERT, type Notification } from 'zelto-app-base/model/notifications';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectPersonName } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { spokenLabels } from 'zelto-app-base/strings/common';
import { ActivityMark } from './ActivityMark';
import { type ActivityTarget, describeActivity, targetOf } from './activity';

type Sender = Notification['fromUser'];

/**
 * The name is looked up by id in the store, with the name inside the notification passed along as
 * a second source. A missing sender is accepted.
 */
function SenderName({ sender }: { sender: Sender }) {
  const openUserPage = useOperation('openUserPage');
  const name = useSelector((state: RootState) => selectPersonName(state, sender?.id, sender?.name));
  // Without an id, or for the system user, the name gets no press handler because there is no user
  // page to open.
  const hasPage = sender?.id && sender.id !== SYSTEM_USER_ID;
  return (
    <Text style={FONT_WEIGHT_500_STYLE} onPress={hasPage ? () => void openUserPage({ id: sender.id }) : undefined}>
      {toInlineText(name)}
    </Text>
  );
}

/**
 * The token is selected before the early return because hooks must run in the same order on each
 * render, even if the type changes.
 */
function SenderPicture({ notification }: { notification: Notification }) {
  const token = useSelector(selectToken);
  if (notification.type === NOTIFICATION_TYPE_SYSTEM_ALERT) {
    return (
      <View style={styles.warning}>
        <Ionicons name="ios-warning" size={0.7 * AVATAR_SIZE_LARGE} color={BADGE_COLOR} />
      </View>
    );
  }
  return <UserAvatar userId={notification.fromUser?.id} token={token} size={AVATAR_SIZE_LARGE} />;
}

interface NotificationRowProps {
  id: string;
  /** Called for notifications that open something. */
  onPress?(id: string, type: Notification['type'], target: ActivityTarget): void;
}

interface DrawnRowProps extends Pick<NotificationRowProps, 'onPress'> {
  notification: Notification;
}

/**
 * Keeps the highlight of a visible row until it is pressed, even if its post is viewed elsewhere. It returns when more
 * people join the activity.
 */
function useSeen({ seen }: Notification) {
  // What the row shows. It can differ from the stored value: it becomes true only by a press or by
  // starting out seen.
  const [isSeen, setSeen] = useState(seen);
  // The stored value at the last render, kept to notice a change.
  const [wasSeen, setWasSeen] = useState(seen);
  // State is set during rendering, so React repeats the render before drawing and no outdated
  // highlight flashes. Updating wasSeen first ends the condition; without it the render would
  // repeat endlessly. Going from false to true only updates wasSeen and keeps the highlight, while
  // going from true to false also clears isSeen.
  if (seen !== wasSeen) {
    setWasSeen(seen);
    if (!seen) setSeen(false);
  }
  return [isSeen, setSeen] as const;
}

/**
 * Separate from NotificationRow so that the seen state is first created from a notification that
 * exists.
 */
function DrawnRow({ notification, onPress }: DrawnRowProps) {
  const [isSeen, setSeen] = useSeen(notification);
  const { id, type, fromUser, createdTimeMs } = notification;
  const { text, others, badge } = describeActivity(notification);

  function press() {
    // The highlight goes away on a press even if the notification has nothing to open.
    setSeen(true);
    const target = targetOf(notification);
    // Types without a target, such as unknown ones, do not reach the parent.
    if (target) onPress?.(id, type, target);
  }

  return (
    <Touchable style={[styles.row, !isSeen && styles.unseen]} hitSlop={0} onPress={press}>
      <View>
        <SenderPicture notification={notification} />
        {badge && <ActivityMark badge={badge} notification={notification} />}
      </View>
      <View style={styles.texts}>
        <Text style={styles.line}>
          <SenderName sender={fromUser} />
          {others ? ` ${others} ` : ' '}
          <Text style={styles.activity}>{text}</Text>
        </Text>
        <TimeText style={styles.time} time={createdTimeMs} disabled />
      </View>
      <View style={styles.mark} {...(isSeen ? undefined : { role: 'img', 'aria-label': spokenLabels.unseen })}>
        {isSeen ? null : <BadgeDot size={MARK_SIZE} color={PRIMARY} />}
      </View>
    </Touchable>
  );
}

/**
 * With memo and an id as prop, a change to one notification redraws its own row and not its
 * neighbours, provided that the parent passes a stable onPress. An id that is no longer in the map
 * draws nothing.
 */
export const NotificationRow = memo(function NotificationRow({ id, onPress }: NotificationRowProps) {
  const notification = useSelector((state: RootState) => state.notificationState.notifications.get(id));
  return notification ? <DrawnRow notification={notification} onPress={onPress} /> : null;
});

/**
 * Width of both the dot and its column. The column stays when the dot disappears, so the text does
 * not wrap differently after a press. It has to be declared before the styles, which read it at
 * load time.
 */
const MARK_SIZE = 8;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H_MEDIUM,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: 10,
    backgroundColor: 'white',
  },
  unseen: { backgroundColor: HIGH_LIGHT_BACKGROUND_COLOR },
  warning: {
    ...FLATTEN_STYLES.centerAllContainer,
    width: AVATAR_SIZE_LARGE,
    height: AVATAR_SIZE_LARGE,
    borderRadius: AVATAR_SIZE_LARGE,
    backgroundColor: 'white',
  },
  mark: { width: MARK_SIZE },
  texts: { flex: 1, gap: 4 },
  line: { ...FLATTEN_STYLES.body1Text, lineHeight: 21, color: TEXT_BLACK_PRIMARY },
  activity: { color: TEXT_BLACK_SECONDARY },
  time: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
});
