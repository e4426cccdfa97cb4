import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { selectToken } from 'zelto-app-base/session/selectors';
import { AnimatedRing } from './AnimatedRing';

interface RingedAvatarProps {
  id: string;
  /** Of the ring. */
  size: number;
  /** Makes it a button, called by their name. */
  onPress?(id: string | undefined): void;
}

const RING_WIDTH = 2;

/** Somebody who is live, where there is no picture of their camera. */
export function RingedAvatar({ id, size, onPress }: RingedAvatarProps) {
  const token = useSelector(selectToken);
  return (
    <AnimatedRing style={[styles.ring, { width: size, height: size }]}>
      <UserAvatar userId={id} token={token} size={size - 2 * RING_WIDTH} onPress={onPress} />
    </AnimatedRing>
  );
}

const styles = StyleSheet.create({ ring: FLATTEN_STYLES.centerAllContainer });
