import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { selectToken } from 'zelto-app-base/session/selectors';
import { AnimatedRing } from './AnimatedRing';

interface RingedAvatarProps {
  id: string;
  /** Size of the ring. */
  size: number;
  /** If given, the picture is a button labelled with the person's name. */
  onPress?(id: string | undefined): void;
}

const RING_WIDTH = 2;

/** A person who is live, without their video. */
export function RingedAvatar({ id, size, onPress }: RingedAvatarProps) {
  const token = useSelector(selectToken);
  return (
    <AnimatedRing style={[styles.ring, { width: size, height: size }]}>
      <UserAvatar userId={id} token={token} size={size - 2 * RING_WIDTH} onPress={onPress} />
    </AnimatedRing>
  );
}

const styles = StyleSheet.create({ ring: FLATTEN_STYLES.centerAllContainer });
