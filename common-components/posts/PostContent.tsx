/*
 * Draws what a post consists of below its title: a livecam or media, then the text, then a link.
 * PostContent sorts the attachments into these kinds and leaves out the parts that have nothing to
 * show. PostMedia chooses between a stack and a collage, and PostLink between a button and a
 * preview. What else the post contains decides how a part looks, so a change to one kind of
 * attachment can alter the others.
 */
import { Suspense, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { LinkPreview } from 'common-components/links/LinkPreview';
import { WebLinkButton } from 'common-components/links/WebLinkButton';
import { useOperation } from 'common-components/registries';
import { RichContentText } from 'common-components/richText/RichContentText';
import { BORDER, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { lazyPart } from 'platform/scripts';
import { toWebAddress } from 'zelto-app-base/model/addresses';
import { getLivecamFromAttachments, getMediaFromAttachments, getWebFromAttachments } from 'zelto-app-base/model/attachments';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { Attachment, PostInfo } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { FeedInfoProps } from './FeedInfo';
import { HibernateView } from './HibernateView';
import { MediaCollage } from './MediaCollage';
import { MediaStack } from './MediaStack';
import { LONGEST_PICTURE_TEXT, PictureText } from './PictureText';

interface PostContentProps extends FeedInfoProps {
  post: PostInfo;
  /** Id of the element with the text. */
  textId: string;
  /**
   * Reaches only text drawn plainly; PictureText isn't given it.
   */
  onTextPress?(): void;
}

/** Posts with more media show them as a collage. */
const LONGEST_STACK = DeviceInfo.isIos ? 10 : 3;

/** How many media an inactive post loads: those that are visible first. */
const PRELOADED = 2;

function PostMedia({ medias, ...props }: FeedInfoProps & { medias: Attachment[] }) {
  // The defaults matter: without `active` a collage hibernates, and without `focused` a stack
  // loads all its items.
  const { id, playerId = id, routeKey, active = false, focused = true, collapseMedia, maxMediaHeight } = props;
  const player = { playerId, routeKey, showLoading: true };
  // Four media make a collage where the limit is 3, but stay a stack on iOS, where a collage
  // starts at 11.
  if (collapseMedia || medias.length > LONGEST_STACK) {
    return (
      <HibernateView hibernate={!active}>
        <MediaCollage {...player} medias={medias} />
      </HibernateView>
    );
  }
  // `active` isn't passed on, so the stack uses its own default of true and only `preLoadCount`
  // makes items hibernate. That way an unfocused post still draws its first two; 0 stands for no
  // limit.
  return <MediaStack {...player} medias={medias} maxMediaHeight={maxMediaHeight} preLoadCount={focused ? 0 : PRELOADED} />;
}

interface PostLinkProps extends Pick<FeedInfoProps, 'id' | 'collapseMedia'> {
  link: string;
  /** Whether the post has pictures or videos of its own. */
  hasMedia: boolean;
}

function PostLink({ id, link, hasMedia, collapseMedia }: PostLinkProps) {
  const openWebScreen = useOperation('openWebScreen');
  const press = { link, activeOpacity: 0.8, onPress: () => openWebScreen(id, link) };
  // Beside media of its own, a post gets just a button for the link; the larger preview is for
  // posts without them.
  if (hasMedia) return <WebLinkButton {...press} style={styles.linkButton} />;
  return <LinkPreview {...press} layoutType={collapseMedia ? 'row' : 'card'} style={styles.link} />;
}

/**
 * The module is requested through a dynamic import, and `then` picks the named export that is to
 * be drawn. The Suspense in PostLivecam covers the wait.
 */
const LivecamPreview = lazyPart(() => import('common-components/live/LivecamPreview').then((module) => module.LivecamPreview));

/**
 * Two ids are in play: the preview is looked up by streamer, while the player falls back to the id
 * of the post.
 */
function PostLivecam({ id, playerId = id, routeKey, streamerId }: FeedInfoProps & { streamerId: string }) {
  return (
    <View style={styles.livecam}>
      <Suspense fallback={<View style={styles.square} />}>
        <LivecamPreview
          id={streamerId}
          {...{ playerId, routeKey }}
          preferStreamMode="livestream"
          autoPlay="always"
          initAudioEnable={false}
        />
      </Suspense>
    </View>
  );
}

/** Text, media and links of a post. */
export function PostContent(props: PostContentProps) {
  const { post, descriptionHidden, active, textId, onTextPress } = props;
  const { description, attachments } = post;
  const streamerId = getLivecamFromAttachments(attachments)?.streamerId;
  // A livecam takes the place of other media. The memo keeps the same array between renders;
  // otherwise the memoized MediaStack and MediaCollage would be drawn again each time.
  const medias = useMemo(() => (streamerId ? null : getMediaFromAttachments(attachments)), [streamerId, attachments]);
  const link = toWebAddress(getWebFromAttachments(attachments)?.url);

  // Hidden and blank descriptions both become undefined, so no empty padded box is left behind.
  const text = descriptionHidden || isBlank(description) ? undefined : description;
  // The limit itself is excluded: 159 characters can go on a picture, 160 can't. Media or a link
  // also lead to plain text.
  const isPicture = text && text.length < LONGEST_PICTURE_TEXT && !medias && !link;
  return (
    <>
      {streamerId ? <PostLivecam {...props} streamerId={streamerId} /> : null}
      {medias ? <PostMedia {...props} medias={medias} /> : null}
      {text ? (
        <View id={textId} style={isPicture ? undefined : styles.text}>
          {isPicture ? (
            <PictureText text={text} active={active} />
          ) : (
            <RichContentText content={text} style={styles.plain} onPress={onTextPress} />
          )}
        </View>
      ) : null}
      {link ? <PostLink {...props} link={link} hasMedia={Boolean(medias)} /> : null}
    </>
  );
}

/**
 * `square` holds a place as high as it is wide while the livecam's code loads.
 */
const styles = StyleSheet.create({
  livecam: { marginVertical: MARGIN_V, backgroundColor: 'black' },
  square: { aspectRatio: 1 },
  text: { paddingHorizontal: 12, paddingVertical: MARGIN_V },
  link: {
    marginHorizontal: 12,
    marginVertical: MARGIN_V,
    borderWidth: 1,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
    overflow: 'hidden',
  },
  linkButton: { alignSelf: 'center', marginVertical: MARGIN_V },
  plain: { color: TEXT_BLACK_SECONDARY, lineHeight: 24 },
});
