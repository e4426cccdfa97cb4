import { Text } from 'react-native';
import { unseen } from 'platform/readOut';

/** An invisible heading for screens without a title. */
export function SpokenHeading({ text }: { text: string }) {
  return (
    <Text role="heading" aria-level={1} style={unseen}>
      {text}
    </Text>
  );
}
