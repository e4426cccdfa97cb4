/*
 * Closes the row of cards with either a spinner or an end message, depending on the token for the
 * next page of posts. The card itself doesn't load further pages; it only reflects the store, and
 * its one request is the refresh button, which starts the feed over.
 */
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { MediaView } from 'common-components/media/MediaView';
import { Offer } from 'common-components/offers/Offer';
import { build } from 'platform/device';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { selectPages } from 'zelto-app-base/feed/selectors';
import { HOME_PAGE_ID } from 'zelto-app-base/feed/state';
import { MEDIA_PROVIDER_YOUTUBE, MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import { getYoutubeLink } from 'zelto-app-base/model/mediaCodes';
import type { Attachment } from 'zelto-app-base/model/records';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { scrollHomeToIndex, START_INDEX } from '../deckHandle';
import { CardPage, type HomeCardProps } from './CardPage';

/**
 * Comes from the build settings. Without a code TUTORIAL is undefined and the end message appears
 * without a video.
 */
const { TUTORIAL_VIDEO_ID: mediaCode } = build;

/** Video that explains the app. */
const TUTORIAL: Attachment | undefined = mediaCode
  ? { type: MEDIA_TYPE_VIDEO, provider: MEDIA_PROVIDER_YOUTUBE, mediaCode, url: getYoutubeLink(mediaCode)! }
  : undefined;

/** Whether the service has no more posts. Also true for a feed that was never loaded. */
const selectIsEnd = (state: RootState) => (selectPages(state)?.get(HOME_PAGE_ID) ?? { nextToken: null }).nextToken === null;

interface EndCardProps extends HomeCardProps {
  routeKey?: string;
}

/** The last card: shown while the next posts load, and at the end of the feed. */
export function EndCard({ id, style, routeKey }: EndCardProps) {
  // A null token means the end, any other token means more posts. Without an entry for the home
  // page the selector substitutes a null token, so the user sees the refresh button instead of an
  // endless spinner.
  const isEnd = useSelector(selectIsEnd);
  const dispatch = useDispatch<Dispatch>();

  // Goes back to the start first and doesn't wait for the posts, so the user isn't left on the
  // last card while they load.
  function refresh() {
    scrollHomeToIndex(START_INDEX);
    void dispatch(loadPosts({ refreshed: true }));
  }

  // The card's id doubles as the player's id.
  return (
    <CardPage style={style}>
      {isEnd ? (
        <Offer title={commonLabels.endOfContent}>
          {TUTORIAL ? (
            <View style={styles.video}>
              <MediaView source={TUTORIAL} playerId={id} routeKey={routeKey} repeat tutorialHidden showControls={false} />
            </View>
          ) : null}
          <BorderedButton soundEnabled text={commonLabels.refresh} onPress={refresh} />
        </Offer>
      ) : (
        <Offer>
          <LoadingIndicator type="primary" />
        </Offer>
      )}
    </CardPage>
  );
}

/**
 * Lets the video fill the width of the offer whatever alignment the offer gives its children.
 */
const styles = StyleSheet.create({ video: { alignSelf: 'stretch' } });
