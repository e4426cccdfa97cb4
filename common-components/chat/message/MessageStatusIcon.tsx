import { memo } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { BADGE_COLOR, PRIMARY_DARK, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { MESSAGE_STATUS_SENDING, type MessageStatus } from 'zelto-app-base/model/messages';
import { messageLabels } from 'zelto-app-base/strings/chat';

export interface MessageStatusIconProps {
  status?: MessageStatus | null;
  size?: number;
  failColor?: string;
  sendingColor?: string;
  /** Colour for delivered messages that no one has seen yet. */
  sentColor?: string;
  seenColor?: string;
  revokeColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** Icon for the status of a message. */
export const MessageStatusIcon = memo(function MessageStatusIcon({
  status = MESSAGE_STATUS_SENDING,
  size = 16,
  failColor = BADGE_COLOR,
  sendingColor = TEXT_BLACK_HINT_DISABLE,
  sentColor = TEXT_BLACK_HINT_DISABLE,
  seenColor = PRIMARY_DARK,
  revokeColor = TEXT_BLACK_HINT_DISABLE,
  style,
}: MessageStatusIconProps) {
  const sent = { Icons: MaterialCommunityIcons, name: 'check', color: sentColor };
  const look = lookUp(
    {
      fail: { Icons: MaterialIcons, name: 'error-outline', color: failColor },
      sending: { Icons: MaterialIcons, name: 'access-time', color: sendingColor },
      sent,
      delivered: sent,
      seen: { Icons: MaterialCommunityIcons, name: 'check-all', color: seenColor },
      deleted: { Icons: MaterialCommunityIcons, name: 'delete-outline', color: revokeColor },
    },
    status,
  );
  const frame = [CENTER_ALL_CONTAINER, style, { height: size + 4 }];
  if (!look) return <View style={frame} />;
  return (
    <View role="img" aria-label={lookUp(messageLabels.status, status)} style={frame}>
      <look.Icons name={look.name} size={size} color={look.color} />
    </View>
  );
});
