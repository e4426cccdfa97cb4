// A long list of pictures with known ratios. `album` scrolls it.
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { List, type ListHandle } from 'platform/lists';
import { ImageView } from './ImageView';

declare global {
  var album: ListHandle | null;
}

/**
 * Ratios repeat after seven rows, from 0.6 to 1.8, so neighbours differ in height. Picture 200 has
 * 200 % 7 = 4 and thus 1.4. The test serves pictures of 400 by 900, which fit none of these
 * ratios.
 */
const PICTURES = Array.from({ length: 300 }, (_, index) => ({ id: String(index), ratio: 0.6 + (index % 7) / 5 }));
type Picture = (typeof PICTURES)[number];

const keyOf = ({ id }: Picture) => id;
const renderItem = ({ id, ratio }: Picture) => (
  <View testID={id}>
    <Text>Picture {id}</Text>
    <ImageView uri={`${location.origin}/pictures/${id}.svg`} ratio={ratio} />
  </View>
);

createRoot(document.getElementById('root')!).render(
  <List ref={(list) => void (globalThis.album = list)} data={PICTURES} keyOf={keyOf} renderItem={renderItem} />,
);
