/*
 * Draws one found post as a card: the owner, the title, the time and description beside the first
 * medium, then reactions and comments. Pressing the card opens the post's detail, while the owner
 * row is a touch target of its own that opens the user's page. The owner, a blank title, a missing
 * medium and a zero comment count are left out of the layout. The post comes in through props, and
 * the session token for the avatar from the store.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { MediaView } from 'common-components/media/MediaView';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { ReactionSummary } from 'common-components/reactions/ReactionSummary';
import { RichContentText } from 'common-components/richText/RichContentText';
import { TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FLATTEN_STYLES, FONT_WEIGHT_600_STYLE } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { Touchable } from 'common-components/touch/Touchable';
import { openFeedDetail } from 'zelto-app-base/comments/openers';
import { getMediaFromAttachments } from 'zelto-app-base/model/attachments';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { numberToDecimal } from 'zelto-app-base/model/numbers';
import type { PostInfo, UserSummary } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { openUserPage } from 'zelto-app-base/people/openers';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { Dispatch } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { FeedOwnerStatistic } from './FeedOwnerStatistic';

/** A post in the search results. */
export interface FoundPostInfo extends PostInfo {
  /** In ISO 8601. */
  createdTime?: string;
}

interface FoundPostProps {
  post: FoundPostInfo;
  /**
   * Id of the screen from which the detail or the user's page is opened.
   */
  componentId: string;
  /** Id of the screen, while the post may play there. */
  routeKey?: string;
}

/**
 * Needs an owner, so FoundPost renders it only for posts that have one. It lies inside the card's
 * touchable, and the inner one takes the press, so the post's detail doesn't open as well.
 */
function Owner({ owner: { id, name, revision }, componentId }: { owner: UserSummary; componentId: string }) {
  const token = useSelector(selectToken);
  const dispatch = useDispatch<Dispatch>();
  return (
    <Touchable hitSlop={0} style={styles.owner} onPress={() => dispatch(openUserPage({ componentId, id }))}>
      <UserAvatar userId={id} token={token} changeKey={revision} />
      <View style={styles.ownerTexts}>
        <UserName userId={id} name={name} numberOfLines={1} disabled style={styles.name} />
        <FeedOwnerStatistic ownerId={id} />
      </View>
    </Touchable>
  );
}

/**
 * Renders nothing for a missing, zero or negative count. A count of 1 gets the singular label, 2
 * or more the plural.
 */
function CommentCount({ count = 0 }: { count?: number }) {
  if (count <= 0) return null;
  const label = count > 1 ? commonLabels.comments : commonLabels.comment;
  return <Text style={styles.comments}>{`${numberToDecimal(count)} ${label}`}</Text>;
}

export function FoundPost({ post, componentId, routeKey }: FoundPostProps) {
  const { id, owner, title, description, attachments, createdTime, reactions, totalReplys } = post;
  const dispatch = useDispatch<Dispatch>();
  // Only the first medium is shown. If there is none, `medium` is undefined and the texts, which
  // have flex 1, take the full width.
  const medium = getMediaFromAttachments(attachments)?.[0];
  return (
    <Touchable
      role="article"
      activeOpacity={0.9}
      hitSlop={null}
      style={styles.card}
      onPress={() => dispatch(openFeedDetail({ componentId, id, contentType: 'feed' }))}
    >
      {owner ? <Owner owner={owner} componentId={componentId} /> : null}
      {isBlank(title) ? null : <RichContentText content={title} numberOfLines={3} style={styles.title} />}
      <View style={styles.content}>
        <View style={styles.texts}>
          <TimeText time={createdTime} appearance="HhMmDdMm" disabled />
          <RichContentText content={description} numberOfLines={5} peopleTagColor="black" style={styles.description} />
        </View>
        {medium ? (
          <MediaView source={medium} playerId={id} routeKey={routeKey} ratio={1} resizeMode="cover" style={styles.medium} />
        ) : null}
      </View>
      <View style={styles.numbers}>
        <ReactionSummary reactions={reactions} />
        <CommentCount count={totalReplys} />
      </View>
    </Touchable>
  );
}

/**
 * Edge of the square medium: 30 % of the screen width, so 117 on a screen 390 wide. It is computed
 * once, when the module loads.
 */
const MEDIUM_SIZE = 0.3 * DeviceInfo.screenWidth;

/**
 * The minimum height of `numbers` keeps that row from collapsing when a post has neither reactions
 * nor comments. `overflow: 'hidden'` clips the medium to its rounded corners.
 */
const styles = StyleSheet.create({
  card: { ...CARD_SHADOW_CONTAINER, gap: MARGIN_V, margin: MARGIN_H, padding: 12 },
  owner: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H },
  ownerTexts: { flex: 1 },
  name: { ...FLATTEN_STYLES.subtitle1Text, color: TEXT_BLACK_PRIMARY },
  title: { ...FLATTEN_STYLES.subtitle1Text, ...FONT_WEIGHT_600_STYLE, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  content: { flexDirection: 'row', gap: MARGIN_H },
  texts: { flex: 1, gap: MARGIN_V / 2 },
  description: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_PRIMARY },
  medium: { width: MEDIUM_SIZE, height: MEDIUM_SIZE, borderRadius: BORDER_RADIUS_MEDIUM, overflow: 'hidden' },
  numbers: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 24 },
  comments: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY },
});
