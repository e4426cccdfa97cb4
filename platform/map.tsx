/*
 * Draws titled pins on a plain background with fixed grid lines. Degrees become percentages of the
 * view, so nothing is measured, and pins outside the region are clipped.
 */
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

interface Coordinate {
  latitude: number;
  longitude: number;
}

/**
 * The inherited coordinate is the centre; both deltas are divisors, so they must not be 0.
 */
interface Region extends Coordinate {
  /** How many degrees are shown. */
  latitudeDelta: number;
  longitudeDelta: number;
}

interface MapProps {
  /** The initial region. */
  region: Region;
  /**
   * Titles are also the React keys, so they must be unique.
   */
  markers: readonly { title: string; coordinate: Coordinate }[];
  /**
   * Has to provide the height unless the parent does, since the absolutely positioned children add
   * none.
   */
  style?: StyleProp<ViewStyle>;
}

const LINES = [20, 40, 60, 80];

/** Browsers have no built-in map, so this draws the places at their positions on an empty one. */
export function MapView({ region, markers, style }: MapProps) {
  const { latitude, longitude, latitudeDelta, longitudeDelta } = region;
  // Latitude is subtracted because `top` grows southwards. With a `longitudeDelta` of 0.2, a place
  // 0.05 east of the centre gets 50 + 25 = 75%.
  const placeOf = (coordinate: Coordinate) =>
    ({
      left: `${50 + (100 * (coordinate.longitude - longitude)) / longitudeDelta}%`,
      top: `${50 - (100 * (coordinate.latitude - latitude)) / latitudeDelta}%`,
    }) as const;
  return (
    <View role="img" aria-label={markers.map(({ title }) => title).join(', ')} style={[styles.map, style]}>
      {LINES.map((percent) => (
        <View key={percent} style={[styles.column, { left: `${percent}%` }]} />
      ))}
      {LINES.map((percent) => (
        <View key={percent} style={[styles.row, { top: `${percent}%` }]} />
      ))}
      {markers.map(({ title, coordinate }) => (
        <View key={title} style={[styles.place, placeOf(coordinate)]}>
          <View style={styles.pin} />
          <Text style={styles.title}>{title}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The negative margins of `place` are half its width and half the pin's height, so they must
 * change together.
 */
const styles = StyleSheet.create({
  map: { overflow: 'hidden', backgroundColor: '#e8eee6' },
  column: { position: 'absolute', top: 0, bottom: 0, width: 3, backgroundColor: 'white' },
  row: { position: 'absolute', left: 0, right: 0, height: 3, backgroundColor: 'white' },
  // its upper end is at the position
  place: { position: 'absolute', alignItems: 'center', width: 200, marginLeft: -100, marginTop: -8 },
  pin: { width: 16, height: 16, borderRadius: 8, borderWidth: 3, borderColor: 'white', backgroundColor: '#d32f2f' },
  title: { marginTop: 2, fontSize: 13, textAlign: 'center', color: '#1f1f1f' },
});
