/*
 * Shows camera roll photos that the user has not posted yet, with a button that takes them to the
 * post editor. The photos come from the store, cut to a limit, and the collage and the button get
 * the same array, so the editor receives what the card shows. Without photos the page falls back
 * to a plain reminder to post. Closing the card only dispatches a new access time, and the card
 * itself keeps no record of it.
 */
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
import { Touchable } from 'common-components/touch/Touchable';
import { screenSize } from 'platform/device';
import { logEvent } from 'platform/events';
import { ScrollView } from 'platform/lists';
import { selectCameraRollNewPhotos } from 'zelto-app-base/cameraRoll/selectors';
import { type CameraRollPhoto, changeLastAccessCameraRollTime } from 'zelto-app-base/cameraRoll/state';
import { EVENT_LOG_NEW_POST_FROM_SUGGESTION } from 'zelto-app-base/model/analytics';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { feature } from 'zelto-app-base/shell/features';
import type { Dispatch } from 'zelto-app-base/store/types';
import { appStrings, hints, titleStrings } from 'zelto-app-base/strings/app';
import { CardHeader, CardPage, type HomeCardProps } from './CardPage';
import { useFocused } from './useFocused';

/**
 * The editor's module is named only in a dynamic import, so this card does not pull it in through
 * a static one.
 */
const editThenPost = feature(() => import('zelto-app-base/postEditor/openers'))('editThenPost');

/**
 * Limits the collage and the editor alike: of 14 new photos the first 10 are used, of 3 all 3.
 */
const MOST_PHOTOS = 10;

interface NewPhotosCardProps extends HomeCardProps {
  /**
   * Passed on to the collage only while this card is the focused one.
   */
  routeKey?: string;
}

function EditButton({ photos }: { photos: readonly CameraRollPhoto[] }) {
  const dispatch = useDispatch<Dispatch>();
  return (
    <Touchable
      soundEnabled
      hitSlop={null}
      intervalPress={2 * TIME_SEC}
      style={styles.edit}
      onPress={() => {
        // Not awaited: the event below is logged once the editor has been asked for, whether or
        // not a post comes of it.
        void dispatch(editThenPost(photos));
        logEvent(EVENT_LOG_NEW_POST_FROM_SUGGESTION);
      }}
    >
      <Text style={styles.editTitle}>{appStrings.editThenPost}</Text>
      <Text style={styles.editHint}>{hints.editThenPostExplaination}</Text>
    </Touchable>
  );
}

/** Suggests posting recent photos. */
export function NewPhotosCard({ id, style, routeKey }: NewPhotosCardProps) {
  const newPhotos = useSelector(selectCameraRollNewPhotos);
  // Keeps the same array while the selector returns the same list, and turns an absent list into
  // an empty one for the length check below.
  const photos = useMemo(() => newPhotos?.slice(0, MOST_PHOTOS) ?? [], [newPhotos]);
  const isFocused = useFocused(id);
  const dispatch = useDispatch<Dispatch>();
  // This return has to stay below the hooks, because photos can come and go between renders and
  // React needs the same hooks in the same order each time.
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
  // The edit button stands outside the scroll view, so it stays in place while a tall collage
  // scrolls.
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
      <EditButton photos={photos} />
    </CardPage>
  );
}

const styles = StyleSheet.create({
  top: { alignItems: 'flex-end', padding: MARGIN_H_MEDIUM },
  caption: { ...FLATTEN_STYLES.body2Text, padding: MARGIN_H_MEDIUM, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  edit: { padding: MARGIN_H_MEDIUM, backgroundColor: ACCENT },
  editTitle: { ...FLATTEN_STYLES.h6Text, color: 'white', textAlign: 'center' },
  editHint: { ...FLATTEN_STYLES.body2Text, color: 'white', textAlign: 'center' },
});
