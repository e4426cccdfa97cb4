/*
 * Draws a horizontal strip with a camera button, followed by one tile for each photo the selector
 * returns. Every tile is wrapped in a MediaPickerButton with the same onPickMedias, so whatever is
 * picked goes straight to the parent and nothing is stored here. One animated value drives both
 * the fading in and the sliding up.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { MediaPickerButton, type MediaPickerButtonProps } from 'common-components/composer/MediaPickerButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { MediaView } from 'common-components/media/MediaView';
import { PRIMARY } from 'common-components/theme/colors';
import {
  ATTACHMENT_ICON_SIZE,
  BORDER_RADIUS_SMALL,
  MARGIN_H,
  PADDING_V,
  RATIO_SQUARE,
  RECENT_PHOTO_SIZE,
} from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import { selectCameraRollPhotos } from 'zelto-app-base/cameraRoll/selectors';
import { MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';

/**
 * The callback's type is taken from the button, so the two stay in step.
 */
interface RecentPhotosProps extends Pick<MediaPickerButtonProps, 'onPickMedias'> {
  routeKey: string;
}

/**
 * One tile plus the padding above and below it, which is PADDING_V / 2 each. It is also the
 * distance the strip slides.
 */
const HEIGHT = RECENT_PHOTO_SIZE + PADDING_V;

/** Offers the latest photos, to be added with one press. Slides in after the editor has opened. */
export function RecentPhotos({ routeKey, onPickMedias }: RecentPhotosProps) {
  const photos = useSelector(selectCameraRollPhotos);
  // The initializer runs once, so new renders keep the value instead of starting again at 0.
  const [appearance] = useState(() => new Animated.Value(0));
  useEffect(() => {
    // Finished 800 ms after mounting: 300 ms of waiting and 500 ms of movement. It runs even while
    // there are no photos, so photos that arrive later than that appear without any movement.
    const rise = Animated.timing(appearance, { toValue: 1, delay: 300, duration: 500, useNativeDriver: false });
    rise.start();
    return () => rise.stop();
  }, [appearance]);
  // Must stay below the hooks, which have to run in the same order on each render. Without photos
  // the camera button is left out as well.
  if (!photos?.length) return null;
  // At 0 the strip is transparent and one full height too low; at 0.25 it is still three quarters
  // of HEIGHT too low. A transform doesn't affect layout, so the space is taken from the start.
  const translateY = appearance.interpolate({ inputRange: [0, 1], outputRange: [HEIGHT, 0] });
  // Player ids count positions, so the third photo gets FeedEditorPageThumb:2, while its React key
  // is the photo's own id.
  return (
    <Animated.View style={[styles.strip, { opacity: appearance, transform: [{ translateY }] }]}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="always"
        contentContainerStyle={styles.photos}
      >
        <MediaPickerButton fromCamera onPickMedias={onPickMedias}>
          <View style={[styles.tile, styles.camera]}>
            <AppIcon name="camera" size={ATTACHMENT_ICON_SIZE} color={PRIMARY} />
          </View>
        </MediaPickerButton>
        {photos.map((photo, index) => (
          <MediaPickerButton key={photo.id} photo={photo} onPickMedias={onPickMedias}>
            <View style={styles.tile}>
              <MediaView
                source={photo}
                ratio={RATIO_SQUARE}
                resizeMode="cover"
                showControls={false}
                routeKey={routeKey}
                playerId={`FeedEditorPageThumb:${index}`}
                style={styles.photo}
              />
              {photo.type === MEDIA_TYPE_VIDEO ? (
                <MaterialIcons name="videocam" size={16} color="white" style={styles.video} />
              ) : null}
            </View>
          </MediaPickerButton>
        ))}
      </ScrollView>
    </Animated.View>
  );
}

/**
 * The tile hides its overflow so that the square photo is cut to the rounded corners.
 */
const styles = StyleSheet.create({
  strip: { height: HEIGHT, backgroundColor: 'white' },
  photos: { gap: MARGIN_H / 2, paddingHorizontal: MARGIN_H, paddingVertical: PADDING_V / 2 },
  tile: { width: RECENT_PHOTO_SIZE, height: RECENT_PHOTO_SIZE, borderRadius: BORDER_RADIUS_SMALL, overflow: 'hidden' },
  camera: { ...FLATTEN_STYLES.centerAllContainer, borderWidth: 1, borderColor: PRIMARY },
  photo: { width: RECENT_PHOTO_SIZE, height: RECENT_PHOTO_SIZE },
  video: { position: 'absolute', right: 2, bottom: 2 },
});
