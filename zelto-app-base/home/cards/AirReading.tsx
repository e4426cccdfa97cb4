/*
 * Turns a reading into a picture, a coloured number and a caption. The code in mainus alone picks
 * all three looks from one table; the number in aqius is printed as it is and has no influence on
 * the colour.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Offer } from 'common-components/offers/Offer';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_700_STYLE } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import { Image } from 'platform/images';
import p1 from 'zelto-app-base/airQuality/pictures/p1.svg';
import p2 from 'zelto-app-base/airQuality/pictures/p2.svg';
import p3 from 'zelto-app-base/airQuality/pictures/p3.svg';
import p4 from 'zelto-app-base/airQuality/pictures/p4.svg';
import p5 from 'zelto-app-base/airQuality/pictures/p5.svg';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { AirInfo } from 'zelto-app-base/service-client/airQuality';
import { airVisualStrings } from 'zelto-app-base/strings/app';

/**
 * Kept apart from the table because it also serves as the fallback for codes the table lacks.
 */
const GOOD = { label: 'p1Label', color: '#388E3C', uri: p1 } as const;

/** By the `mainus` code of a reading. */
const LEVELS = {
  p1: GOOD,
  p2: { label: 'p2Label', color: '#FDD835', uri: p2 },
  p3: { label: 'p3Label', color: '#F57C00', uri: p3 },
  p4: { label: 'p4Label', color: '#D32F2F', uri: p4 },
  p5: { label: 'p5Label', color: '#6A1B9A', uri: p5 },
} as const;

/** The air quality of a place. */
export function AirReading({ city, aqius, mainus }: Required<AirInfo>) {
  // For example, p2 gives the yellow #FDD835, the picture p2 and the text under p2Label.
  const { label, color, uri } = lookUp(LEVELS, mainus) ?? GOOD;
  // A third of the screen's width: 130 on a screen 390 wide.
  const size = screenSize().width / 3;
  return (
    <Offer>
      <Image source={{ uri }} style={{ width: size, height: size }} />
      <View>
        <Text style={styles.city}>{city}</Text>
        <Text style={[styles.index, { color }]}>{aqius}</Text>
        <Text style={styles.level}>{airVisualStrings[label]}</Text>
      </View>
    </Offer>
  );
}

/**
 * The stroke is painted first and the fill covers its inner half, so about 1px of the 2px outline
 * remains visible around the digits.
 */
const styles = StyleSheet.create({
  city: { ...FLATTEN_STYLES.h6Text, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  index: {
    ...FLATTEN_STYLES.h1Text,
    lineHeight: 112,
    textAlign: 'center',
    // outlined, because pale colours are unreadable on white
    WebkitTextStroke: '2px rgba(0, 0, 0, 0.54)',
    paintOrder: 'stroke',
  },
  level: { ...FLATTEN_STYLES.h5Text, ...FONT_WEIGHT_700_STYLE, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
});
