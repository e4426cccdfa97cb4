// Icons of a real font, of one that can't be loaded, and one that is missing in the font.
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import glyphs from 'react-native-vector-icons/glyphmaps/Feather.json';
import { type IconName, iconSet, type ImageSource } from './icons';

const FONTS = '/node_modules/react-native-vector-icons/Fonts';
const Feather = iconSet({ family: 'Feather', glyphs }, `${FONTS}/Feather.ttf`);
/**
 * The cast lets a name through that isn't in the glyph map, which the types would otherwise
 * reject.
 */
const MISSING = 'no-such-glyph' as IconName<typeof Feather>;
/**
 * The glyph has to be in the map, because for an unknown name the empty picture is returned before
 * the font is even requested.
 */
const Lost = iconSet({ family: 'Lost', glyphs: { lost: 0xe800 } }, `${FONTS}/Lost.ttf`);

function Pictures() {
  const [pictures, setPictures] = useState<ImageSource[]>([]);
  useEffect(() => {
    const wanted = [
      Feather.getImageSource('camera', 25, '#00A08A'),
      Feather.getImageSource(MISSING, 25, 'red'),
      Lost.getImageSource('lost', 25, 'red'),
    ];
    // The pictures keep the order of the calls and appear together, so the failing font delays the
    // others too. No rejection needs handling, since a failed font resolves to an empty picture.
    void Promise.all(wanted).then(setPictures);
  }, []);
  // Reading the address and the size here is what makes a loaded glyph draw itself, as these are
  // getters that draw on first use.
  return pictures.map(({ uri, width, height }, index) => <img key={index} alt="" src={uri} width={width} height={height} />);
}

createRoot(document.getElementById('root')!).render(
  <View style={{ padding: 20, gap: 20, alignItems: 'flex-start' }}>
    <View style={{ flexDirection: 'row', gap: 12, alignItems: 'center' }}>
      {(['camera', 'heart', 'message-circle', MISSING, 'bell'] as const).map((name) => (
        <View key={name} testID={name} style={{ backgroundColor: '#eee' }}>
          <Feather name={name} size={32} color="#00A08A" />
        </View>
      ))}
      <Text>text</Text>
    </View>
    <View style={{ flexDirection: 'row', gap: 12 }}>
      <Pictures />
    </View>
  </View>,
);
