/*
 * Draws a 30-point disc over the lower right corner of its parent, with an icon chosen by the
 * badge. A reaction shows the icon of its own reaction type on the grey default disc. The other
 * badges take a ready-made icon and a colour from a table, and the camera colour can be replaced
 * according to the subscribe mode.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { FontAwesome, MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { ReactionIcon } from 'common-components/reactions/ReactionIcon';
import {
  ACCENT_DARK,
  FOLLOW_COLOR,
  HOT_COLOR,
  MENTION_COLOR,
  PRIMARY,
  SHARE_COLOR,
  TEMPERATURE_65,
} from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { Notification } from 'zelto-app-base/model/notifications';
import type { ActivityBadge } from './activity';

const WHITE_ICON = { size: 20, color: 'white' };

/**
 * The icon elements are created once, when the module loads, and shared by the rows. Because the
 * type is a full Record, adding a badge to ActivityBadge without an entry here fails type
 * checking.
 */
const MARKS: Record<Exclude<ActivityBadge, 'reaction'>, { icon: ReactNode; color: string }> = {
  share: { icon: <MaterialIcons name="share" {...WHITE_ICON} />, color: SHARE_COLOR },
  reply: { icon: <AppIcon name="talk" {...WHITE_ICON} />, color: ACCENT_DARK },
  mention: { icon: <AppIcon name="mention" {...WHITE_ICON} />, color: MENTION_COLOR },
  follow: { icon: <AppIcon name="follow" {...WHITE_ICON} />, color: FOLLOW_COLOR },
  camera: { icon: <FontAwesome name="video-camera" {...WHITE_ICON} />, color: PRIMARY },
  unknown: { icon: <MaterialCommunityIcons name="close-octagon-outline" {...WHITE_ICON} />, color: HOT_COLOR },
};

/** Colours for cameras that are not public. */
const CAMERA_COLORS: Partial<Record<string, string>> = { request: TEMPERATURE_65, whitelist: SHARE_COLOR };

interface ActivityMarkProps {
  badge: ActivityBadge;
  notification: Notification;
}

/** Small icon on the sender's picture that shows the type of activity. */
export function ActivityMark({ badge, notification: { reactionType, subscribeMode } }: ActivityMarkProps) {
  // Reactions have no fixed icon, so they are handled first. This also narrows the badge to the
  // keys of MARKS.
  if (badge === 'reaction') {
    return (
      <View style={styles.disc}>
        <ReactionIcon name={reactionType} size={20} />
      </View>
    );
  }
  const { icon, color } = MARKS[badge];
  // A camera with mode "request" gets TEMPERATURE_65. A mode that is not in CAMERA_COLORS finds
  // nothing and falls back to the colour from MARKS, as do the other badges.
  const backgroundColor = (badge === 'camera' && lookUp(CAMERA_COLORS, subscribeMode)) || color;
  return <View style={[styles.disc, { backgroundColor }]}>{icon}</View>;
}

const styles = StyleSheet.create({
  disc: {
    ...FLATTEN_STYLES.centerAllContainer,
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 30,
    height: 30,
    borderRadius: 15,
    backgroundColor: '#e2e2e2',
  },
});
