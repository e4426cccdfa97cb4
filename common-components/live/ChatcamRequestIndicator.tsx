/*
 * Shows an eye icon with a dot while the store holds requests to watch the user's stream, and
 * renders nothing otherwise. A press starts the operation that opens the request list and then
 * tells the parent through onOpen.
 */
import { memo } from 'react';
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { BadgeDot } from 'common-components/indicators/BadgeDot';
import { useOperation } from 'common-components/registries';
import { Touchable } from 'common-components/touch/Touchable';
import { selectChatcamRequests } from 'zelto-app-base/live/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

interface ChatcamRequestIndicatorProps {
  size?: number;
  tintColor?: string;
  style?: StyleProp<ViewStyle>;
  onOpen?(): void;
}

/** Opens the requests to watch the user's stream. Hidden if there are none. */
export const ChatcamRequestIndicator = memo(function ChatcamRequestIndicator({
  size = 16,
  tintColor = 'white',
  style,
  onOpen,
}: ChatcamRequestIndicatorProps) {
  // Selecting the number instead of the collection avoids a new render when requests change but
  // their count doesn't. A missing collection counts as 0.
  const requestCount = useSelector((state: RootState) => selectChatcamRequests(state)?.size ?? 0);
  const openRequests = useOperation('openChatcamRequestList');
  // Must stay below the hooks, which have to run in the same order whether or not there are
  // requests.
  if (requestCount === 0) return null;
  function open() {
    void openRequests();
    onOpen?.();
  }
  return (
    <Touchable accessibilityLabel={`${commonLabels.requests}: ${requestCount}`} style={style} onPress={open}>
      <MaterialCommunityIcons name="eye-plus" size={size} color={tintColor} />
      <BadgeDot size={0.4 * size} style={styles.dot} />
    </Touchable>
  );
});

const styles = StyleSheet.create({ dot: { position: 'absolute', top: 2, right: 0 } });
