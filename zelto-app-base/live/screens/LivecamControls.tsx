/*
 * Provides the building blocks for the controls at the bottom of a livecam: a dark row, a white
 * icon button with an optional badge, and a button for the room's messages. The message button
 * builds on the icon button and decides from the store whether it appears and has a badge. Callers
 * supply what happens on a press.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { BadgeDot } from 'common-components/indicators/BadgeDot';
import { BLACK_30 } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { Touchable, type TouchableProps } from 'common-components/touch/Touchable';
import type { IconName } from 'platform/icons';
import { cssLength } from 'platform/styles';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { CHAT_CAM_STREAM_MODE_LIVECAM, type StreamMode } from 'zelto-app-base/model/streams';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Icons of 28 in buttons of 48 leave 10 on each side. Other buttons in the row can take this size
 * to match.
 */
export const CONTROL_SIZE = 28;

/** A row at the bottom of the screen. */
export function ControlRow({ children }: { children: ReactNode }) {
  return <View style={styles.row}>{children}</View>;
}

/**
 * Only these properties of Touchable can be passed, because the button sets its own style and
 * touch area.
 */
interface ControlButtonProps extends Pick<
  TouchableProps<never>,
  'accessibilityLabel' | 'accessibilityState' | 'disabled' | 'soundEnabled'
> {
  icon: IconName<typeof MaterialCommunityIcons>;
  hasBadge?: boolean;
  onPress?(): void;
}

export function ControlButton({ icon, hasBadge = false, ...touchable }: ControlButtonProps) {
  // The 48 by 48 style already makes the button large enough, so it gets no extra touch area that
  // could overlap its neighbours.
  return (
    <Touchable {...touchable} hitSlop={null} style={styles.button}>
      <MaterialCommunityIcons name={icon} size={CONTROL_SIZE} color="white" />
      {hasBadge ? <BadgeDot style={styles.badge} /> : null}
    </Touchable>
  );
}

interface RoomChatButtonProps {
  streamerId: string;
  streamMode: StreamMode;
  soundEnabled?: boolean;
  onPress?(): void;
}

/** Opens the messages of the streamer's room. Shown only to members of the room. */
export function RoomChatButton({ streamerId, streamMode, soundEnabled, onPress }: RoomChatButtonProps) {
  // The selector returns a boolean, so other changes to the conversation don't draw the button
  // again. A conversation that isn't loaded counts as not being in the room.
  const isInRoom = useSelector((state: RootState) => {
    const room = selectConversations(state)?.get(streamerId);
    return isRooms(room?.conversationType) && room?.attending === true;
  });
  // A missing thread counts as 0 unseen messages. This hook stays above the early return, because
  // React needs the same hooks in each render.
  const hasUnseen = useSelector((state: RootState) => (selectMessageThreads(state).get(streamerId)?.unseenCount ?? 0) > 0);
  if (!isInRoom || streamMode !== CHAT_CAM_STREAM_MODE_LIVECAM) return null;
  return (
    <ControlButton
      icon="message-text"
      hasBadge={hasUnseen}
      accessibilityLabel={commonLabels.message}
      soundEnabled={soundEnabled}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    ...FLATTEN_STYLES.rowContainer,
    alignItems: 'center',
    // the same with and without large buttons
    minHeight: cssLength(`calc(48px + ${SCREEN_END_HEIGHT})`),
    paddingHorizontal: MARGIN_H,
    paddingBottom: cssLength(SCREEN_END_HEIGHT),
    backgroundColor: BLACK_30,
  },
  button: { ...FLATTEN_STYLES.centerAllContainer, width: 48, height: 48 },
  badge: { position: 'absolute', top: 6, right: 6 },
});
