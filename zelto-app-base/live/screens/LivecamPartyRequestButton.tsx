/*
 * Shows a button with a dot while people are asking to join the user's livecam with their cameras,
 * and opens the list of requests on a press. It reads the requests from the store, so it appears
 * and disappears by itself.
 */
import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Feather } from 'common-components/icons/iconSets';
import { BadgeDot } from 'common-components/indicators/BadgeDot';
import { Touchable } from 'common-components/touch/Touchable';
import { openLivecamPartyRequestList } from 'zelto-app-base/live/openers';
import { selectLivecamPartyRequests } from 'zelto-app-base/live/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

interface LivecamPartyRequestButtonProps {
  /**
   * Also scales the dot, which is 0.4 of the icon: 6.4 for the default 16, and about 11.2 for 28.
   */
  size?: number;
  tintColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** Opens the list of people who ask to show their cameras beside the user's. Hidden if there are none. */
export function LivecamPartyRequestButton({ size = 16, tintColor = 'white', style }: LivecamPartyRequestButtonProps) {
  const dispatch = useDispatch<Dispatch>();
  // Selecting the number instead of the collection avoids drawing again when a request changes but
  // the number doesn't.
  const count = useSelector((state: RootState) => selectLivecamPartyRequests(state)?.size ?? 0);
  if (!count) return null;
  return (
    <Touchable
      accessibilityLabel={`${commonLabels.livecamGroupRequestList}: ${count}`}
      style={style}
      onPress={() => dispatch(openLivecamPartyRequestList())}
    >
      <Feather name="git-merge" size={size} color={tintColor} />
      <BadgeDot size={0.4 * size} style={styles.dot} />
    </Touchable>
  );
}

const styles = StyleSheet.create({ dot: { position: 'absolute', top: 2, right: 0 } });
