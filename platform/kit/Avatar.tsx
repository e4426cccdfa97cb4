/*
 * Draws a round picture of a person or group, with initials as the fallback. The initials are laid
 * out first and the image is placed absolutely over them, so they stay visible until a picture
 * covers them. A ribbon is a sibling of the clipped circle rather than its child, which lets it
 * stick out below the edge.
 */
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { Image, type PictureSource } from 'platform/images';
import { TouchableOpacity } from 'platform/touch';

export interface AvatarProps {
  source?: PictureSource;
  size?: number;
  /** Shown while there is no picture. */
  initials?: string;
  labelColor?: string;
  backgroundColor?: string;
  /** A small label across the lower edge, for example the number of members. */
  ribbonLabel?: string;
  ribbonStyle?: StyleProp<ViewStyle>;
  ribbonLabelStyle?: StyleProp<TextStyle>;
  onPress?(): void;
  /** For screen readers if it can be pressed. By default its initials and label. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

export function Avatar(props: AvatarProps) {
  const { source, size = 50, initials, labelColor = '#455A64', backgroundColor = '#DDE3E6', ribbonLabel, onPress } = props;
  // The radius is half the size, so 50 gives a circle with radius 25. The image gets the same
  // shape as the view behind it.
  const circle = { width: size, height: size, borderRadius: size / 2 };
  const content = (
    <>
      <View style={[styles.circle, circle, { backgroundColor }]}>
        {initials ? (
          <Text aria-hidden style={[styles.initials, { color: labelColor, fontSize: size * 0.4 }]}>
            {initials}
          </Text>
        ) : null}
        {source?.uri ? <Image source={source} style={[StyleSheet.absoluteFill, circle]} /> : null}
      </View>
      {ribbonLabel ? (
        <View style={[styles.ribbon, props.ribbonStyle]}>
          <Text numberOfLines={1} style={[styles.ribbonLabel, props.ribbonLabelStyle]}>
            {ribbonLabel}
          </Text>
        </View>
      ) : null}
    </>
  );
  // The caller's style comes last and can override the outer box, while the circle inside still
  // follows `size`.
  const style = [{ width: size, height: size }, props.style];
  if (!onPress) return <View style={style}>{content}</View>;
  return (
    <TouchableOpacity accessibilityLabel={props.accessibilityLabel} onPress={onPress} style={style}>
      {content}
    </TouchableOpacity>
  );
}

/**
 * `overflow: 'hidden'` belongs to the circle alone. On the outer view it would cut off the ribbon,
 * which hangs 2 pixels below it.
 */
const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  initials: { fontWeight: '500' },
  ribbon: {
    position: 'absolute',
    bottom: -2,
    alignSelf: 'center',
    maxWidth: '100%',
    paddingHorizontal: 5,
    borderRadius: 8,
    backgroundColor: '#263238',
  },
  ribbonLabel: { color: 'white', fontSize: 10, lineHeight: 15, fontWeight: '600' },
});
