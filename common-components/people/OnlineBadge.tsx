/*
 * Draws the small status badge for a picture. The status chooses the form: a round chatcam icon, a
 * camera icon for a live cam, or a pill that is empty for people who are online and may hold the
 * time since they left. Checks run from the status to the age of the last visit, and several of
 * them end with no badge. While a person is away, a minute tick redraws the badge so that its text
 * ages and it finally disappears.
 */
import { memo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome } from 'common-components/icons/iconSets';
import { HOT_COLOR, PRIMARY, PRIMARY_LIGHT, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE } from 'common-components/theme/styles';
import { useMinuteTick } from 'common-components/time/minuteTicker';
import { currentTime } from 'platform/clock';
import { madeOnce } from 'platform/styles';
import { STATUS_CHAT_CAM, STATUS_LIVE_CAM, STATUS_OFFLINE, STATUS_ONLINE, TIME_HOUR } from 'zelto-app-base/model/domain';
import { getLastOnlineTimeInMs } from 'zelto-app-base/model/names';
import { getOnlineTimeInString } from './onlineTime';

export interface OnlineBadgeProps {
  status?: string;
  /** In milliseconds or ISO 8601. */
  lastOnline?: number | string;
  connect?: boolean;
  isFriend?: boolean;
  height?: number;
  borderThick?: number;
  /** How long to show the badge after the person has left, in ms. */
  limitOfflineTime?: number | null;
  borderColor?: string;
  onlineBackgroundColor?: string;
  offlineBackgroundColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** Smaller digits are unreadable. */
const LEAST_FONT_SIZE = 9;

/**
 * A time of 0 or NaN fails the first comparison, so an unknown time doesn't count as recent. With
 * a duration of 0 no past time passes either.
 */
const isSince = (time: number, duration: number) => time > 0 && currentTime() - time < duration;

/**
 * Badge on a picture that shows whether a person is live, online or has just left. For strangers it shows only
 * chatcams.
 */
export const OnlineBadge = memo(function OnlineBadge({
  status = STATUS_ONLINE,
  lastOnline,
  connect = true,
  isFriend = true,
  height = 15,
  borderThick = 2,
  limitOfflineTime = TIME_HOUR,
  borderColor = 'white',
  onlineBackgroundColor = PRIMARY,
  offlineBackgroundColor = PRIMARY_LIGHT,
  style,
}: OnlineBadgeProps) {
  // Every other status counts as absent, not just STATUS_OFFLINE.
  const isHere = status === STATUS_CHAT_CAM || status === STATUS_LIVE_CAM || status === STATUS_ONLINE;
  // Has to stay above the early returns, because React needs the same hooks in each render. The
  // tick is requested for absent people, whose badge depends on the clock.
  useMinuteTick(!isHere);
  // Omitted values default to true, so a stranger is recognised only if both are passed as false
  // or null.
  if (status !== STATUS_CHAT_CAM && !connect && !isFriend) return null;

  // Height inside the ring: 15 - 2 * 2 = 11 with the defaults.
  const innerHeight = height - 2 * borderThick;
  if (status === STATUS_CHAT_CAM) {
    return (
      <View style={[styles.badge, styles.chatcam, { width: height, height, borderRadius: height }, style]}>
        <AppIcon name="chatcam" size={innerHeight} color="white" />
      </View>
    );
  }
  if (status === STATUS_LIVE_CAM) {
    return (
      <View style={[styles.badge, style]}>
        <FontAwesome name="video-camera" size={height} color={HOT_COLOR} />
      </View>
    );
  }

  const leftAt = getLastOnlineTimeInMs({ onlineStatus: { lastOnline } });
  // A limit of null becomes 0 and hides the badge once the person has left, whereas an omitted
  // limit means TIME_HOUR.
  if (!isHere && !isSince(leftAt, limitOfflineTime ?? 0)) return null;
  // An empty string and null differ: the empty string gives a pill without text, null gives no
  // badge.
  const absence = status === STATUS_OFFLINE ? getOnlineTimeInString(leftAt) : '';
  if (absence === null) return null;
  const pill = madeOnce({
    height,
    minWidth: height,
    borderRadius: height,
    borderWidth: borderThick,
    borderColor,
    paddingHorizontal: innerHeight / 4,
    backgroundColor: isHere ? onlineBackgroundColor : offlineBackgroundColor,
  });
  // The text is 4 smaller than the inner height but at least 9: the default 11 would give 7 and is
  // raised to 9, while a height of 18 gives 14 - 4 = 10.
  return (
    <View style={[styles.badge, styles.pill, pill, style]}>
      {absence ? (
        <Text style={[styles.absence, madeOnce({ fontSize: Math.max(innerHeight - 4, LEAST_FONT_SIZE) })]} numberOfLines={1}>
          {absence}
        </Text>
      ) : null}
    </View>
  );
});

const styles = StyleSheet.create({
  badge: { ...FLATTEN_STYLES.centerAllContainer, pointerEvents: 'none' },
  chatcam: { backgroundColor: HOT_COLOR },
  // otherwise the colour would show around the ring
  pill: { backgroundClip: 'padding-box' },
  absence: { letterSpacing: 0.4, color: TEXT_BLACK_PRIMARY, ...FONT_WEIGHT_300_STYLE },
});
