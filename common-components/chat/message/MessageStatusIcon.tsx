/*
 * Turns a message status into a small labelled icon. The table holds functions, so lookUp finds
 * one and only that one creates an icon. A status without an entry gives an empty box of the same
 * height, which keeps the surrounding line from changing its height.
 */
import { memo } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { BADGE_COLOR, PRIMARY_DARK, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { CENTER_ALL_CONTAINER } from 'common-components/theme/styles';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { MESSAGE_STATUS_SENDING, type MessageStatus } from 'zelto-app-base/model/messages';
import { messageLabels } from 'zelto-app-base/strings/chat';

interface MessageStatusIconProps {
  /**
   * Undefined counts as sending through the default below; null doesn't trigger a default and goes
   * to the lookup as it is.
   */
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
  // Serves both the sent and the delivered status, which therefore look the same.
  const sent = () => <MaterialCommunityIcons name="check" size={size} color={sentColor} />;
  const draw = lookUp(
    {
      fail: () => <MaterialIcons name="error-outline" size={size} color={failColor} />,
      sending: () => <MaterialIcons name="access-time" size={size} color={sendingColor} />,
      sent,
      delivered: sent,
      seen: () => <MaterialCommunityIcons name="check-all" size={size} color={seenColor} />,
      deleted: () => <MaterialCommunityIcons name="delete-outline" size={size} color={revokeColor} />,
    },
    status,
  );
  // The height comes last, so style can't change it. A size of 18 gives 22, the minimum height of
  // the line in MessageActions.
  const frame = [CENTER_ALL_CONTAINER, style, { height: size + 4 }];
  if (!draw) return <View style={frame} />;
  return (
    <View role="img" aria-label={lookUp(messageLabels.status, status)} style={frame}>
      {draw()}
    </View>
  );
});
