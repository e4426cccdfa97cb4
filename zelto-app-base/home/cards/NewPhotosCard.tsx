import { useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { AntDesign } from 'common-components/icons/iconSets';
import { Offer } from 'common-components/offers/Offer';
import { MediaCollage } from 'common-components/posts/MediaCollage';
import { ACCENT, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import { ScrollView } from 'platform/lists';
import { selectCameraRollNewPhotos } from 'zelto-app-base/cameraRoll/selectors';
import { changeLastAccessCameraRollTime } from 'zelto-app-base/cameraRoll/state';
import type { Dispatch } from 'zelto-app-base/store/types';
import { hints, titleStrings } from 'zelto-app-base/strings/app';
import { CardHeader, CardPage, type HomeCardProps } from './CardPage';
import { useFocused } from './useFocused';

const MOST_PHOTOS = 10;

interface NewPhotosCardProps extends HomeCardProps {
  routeKey?: string;
}

/** Suggests to post what the user has taken or picked of late. */
export function NewPhotosCard({ id, style, routeKey }: NewPhotosCardProps) {
  const newPhotos = useSelector(selectCameraRollNewPhotos);
  const photos = useMemo(() => newPhotos?.slice(0, MOST_PHOTOS) ?? [], [newPhotos]);
  const isFocused = useFocused(id);
  const dispatch = useDispatch<Dispatch>();
  if (!photos.length) {
    return (
      <CardPage style={style}>
        <Offer
          picture={<AntDesign name="form" size={screenSize().width / 3} color={ACCENT} />}
          message={hints.keepPostZeltoFrequently}
        />
      </CardPage>
    );
  }
  return (
    <CardPage style={style}>
      <ScrollView showsVerticalScrollIndicator={false}>
        <View style={styles.top}>
          <CloseButton
            appearanceType="icon"
            tintColor={TEXT_BLACK_SECONDARY}
            onPress={() => dispatch(changeLastAccessCameraRollTime())}
          />
        </View>
        <CardHeader text={titleStrings.unpostedPhotos} />
        <MediaCollage medias={photos} playerId={id} routeKey={isFocused ? routeKey : undefined} />
        <Text style={styles.caption}>{hints.suggestionPhotoOnlyYouCanSee}</Text>
      </ScrollView>
    </CardPage>
  );
}

const styles = StyleSheet.create({
  top: { alignItems: 'flex-end', padding: MARGIN_H_MEDIUM },
  caption: { ...FLATTEN_STYLES.body2Text, padding: MARGIN_H_MEDIUM, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
