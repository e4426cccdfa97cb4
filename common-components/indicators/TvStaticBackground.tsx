/*
 * Puts a GIF behind optional children. The picture is positioned absolutely and takes no space, so
 * the size must come from the caller's style or the children.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import tvStatic from 'common-components/res/tv_static_effect.gif';
import { Image } from 'platform/images';

interface TvStaticBackgroundProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Shown by a video without a picture. */
export const TvStaticBackground = memo(function TvStaticBackground({ style, children }: TvStaticBackgroundProps) {
  // The picture stands before the children, so that they are drawn over it.
  return (
    <View style={style}>
      <Image source={{ uri: tvStatic }} resizeMode="cover" style={styles.picture} />
      {children}
    </View>
  );
});

const styles = StyleSheet.create({
  picture: { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0, width: '100%', height: '100%' },
});
