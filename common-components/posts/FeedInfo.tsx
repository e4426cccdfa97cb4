/*
 * Draws one post, given its id, as a card with topic, owner, title, content and a bar for
 * reactions. FeedInfo reads the post from the Redux store and takes one of two paths: MissingPost,
 * which requests the post, or PostBody inside a FailureBoundary. MissingPost keeps only whether
 * loading failed; the card appears once the selector yields a valid post. PostBody holds the
 * expanded state and the measured width, and shares one function for turning between its title,
 * text and expand button. Both paths are keyed by post id, so their state isn't carried over to
 * another post.
 */
import { pick } from 'es-toolkit';
import { memo, useCallback, useEffect, useId, useState, type ReactNode } from 'react';
import { StyleSheet, Text, View, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { Feather } from 'common-components/icons/iconSets';
import { FailureBoundary } from 'common-components/indicators/FailureBoundary';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { fitReactionButtons, InteractionBar } from 'common-components/reactions/InteractionBar';
import { useOperation } from 'common-components/registries';
import { BORDER, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { LongText } from 'common-components/richText/LongText';
import { Touchable } from 'common-components/touch/Touchable';
import { currentTime } from 'platform/clock';
import { animateNextLayout } from 'platform/layout';
import { isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { isLoaded } from 'zelto-app-base/model/contents';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { FEED_DEFAULT_TOPIC_ID } from 'zelto-app-base/model/posts';
import type { PostInfo } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonHints, commonLabels } from 'zelto-app-base/strings/common';
import { PostContent } from './PostContent';
import { PostOwner } from './PostOwner';

export interface FeedInfoProps {
  id: string;
  /** Id of the media player on the screen `routeKey`; defaults to the post id. */
  playerId?: string;
  routeKey?: string;
  /** Whether the post is visible. Hidden posts skip expensive parts. */
  active?: boolean;
  /** Whether the user is on this post. Then all its media are loaded. */
  focused?: boolean;
  /**
   * Read only when the card is first drawn, and true if left out. Later changes don't turn a post
   * that is already shown.
   */
  initExpanded?: boolean;
  /** Whether to show media and link as small as possible. */
  collapseMedia?: boolean;
  /**
   * Limits media only while they are stacked; PostContent doesn't pass it on to a collage.
   */
  maxMediaHeight?: number;
  titleHidden?: boolean;
  descriptionHidden?: boolean;
  topicHidden?: boolean;
  /** Whether the post is on its owner's page, so that the name doesn't open that page again. */
  isOnOwnersPage?: boolean;
  followButtonHidden?: boolean;
  chatButtonHidden?: boolean;
  showReaction?: boolean;
  reactionDisabled?: boolean;
  shareButtonHidden?: boolean;
  writeCommentButtonHidden?: boolean;
  openFeedDetailOnPress?: boolean;
  /** By default a press on the owner's picture opens their page. */
  onShowAvatarOptions?(ownerId: string): void;
  /** If given, a button for options is shown. */
  onShowOptions?(postId: string): void;
  /** Drawn in place of the options button if there is none. */
  renderOptionButton?(props: FeedInfoProps): ReactNode;
  /** The screen that opens a chat. */
  componentId?: string;
  style?: StyleProp<ViewStyle>;
}

interface BodyProps extends FeedInfoProps {
  post: PostInfo;
}

function TopicTag({ post: { topic, owner } }: { post: PostInfo }) {
  const openUserTopicPage = useOperation('openUserTopicPage');
  // The default topic counts as no topic, so its posts get no tag. This check has to stay below
  // the hook, which must run on every render.
  if (!topic?.id || topic.id === FEED_DEFAULT_TOPIC_ID) return null;
  const color = topic.color || TEXT_BLACK_SECONDARY;
  const open = () => void openUserTopicPage({ userId: owner?.id, topicId: topic.id, analysisSource: 'feed-info' });
  return (
    <Touchable style={styles.topic} hitSlop={0} onPress={open}>
      <AppIcon name="tags" size={20} color={color} />
      <Text style={[styles.topicName, { color }, ONE_LINE_TEXT]} numberOfLines={1}>
        {toInlineText(topic.name)}
      </Text>
    </Touchable>
  );
}

interface TitleProps {
  id: string;
  title: string;
  isExpanded: boolean;
  /** Called when a post that can be collapsed is pressed. */
  onPress?(): void;
}

/**
 * The heading carries `id` whether or not it can be pressed, because the card refers to it in
 * `aria-labelledby`. Without `onPress` it is plain text, so no touch target is offered that does
 * nothing.
 */
function Title({ id, title, isExpanded, onPress }: TitleProps) {
  const text = (
    <LongText text={title} style={styles.title}>
      {(part, index) => (
        <Text key={index} style={styles.title}>
          {part}
        </Text>
      )}
    </LongText>
  );
  return (
    <View id={id} role="heading" aria-level={2}>
      {onPress ? (
        <Touchable aria-expanded={isExpanded} activeOpacity={0.8} onPress={onPress}>
          {text}
        </Touchable>
      ) : (
        text
      )}
    </View>
  );
}

/** Seen posts that have comments are collapsed, to leave space for newer ones. */
function canCollapse({ title, totalReplys, seen, createdTimeMs, progress }: PostInfo): boolean {
  // A missing creation time counts as 0, the start of the epoch, and so as old. The comparison is
  // strict: a post of 25 hours is old, one of exactly 24 isn't.
  const isOld = currentTime() - (createdTimeMs ?? 0) > TIME_DAY;
  // With no replies, or an unknown number of them, the post can't be collapsed. `progress == null`
  // matches null and undefined only, so a progress of 0 also rules it out.
  return !isBlank(title) && Boolean(totalReplys && seen) && isOld && progress == null;
}

function PostBody(props: BodyProps) {
  const { id, post, topicHidden, titleHidden, showReaction = true, openFeedDetailOnPress, style } = props;
  const [isExpanded, setExpanded] = useState(props.initExpanded ?? true);
  const openFeedDetail = useOperation('openFeedDetail');
  const ids = useId();
  /** Most posts are as wide as the screen, so this needs no measurement before the first frame. */
  const [width, setWidth] = useState(DeviceInfo.getCurrentScreenWidth() - 2 * MARGIN_H);

  // A title of spaces only becomes an empty string, which the checks below treat like a missing
  // title.
  const title = post.title?.trim();
  // Without a title the post is open even if `initExpanded` is false, since its collapsed form
  // would show neither title nor content.
  const isOpen = isExpanded || !title;
  // Serves both directions. The animation has to be requested before the state changes, because it
  // applies to the next layout.
  function turn() {
    animateNextLayout();
    setExpanded(!isOpen);
  }
  // This only offers collapsing; whether a post starts collapsed depends on `initExpanded`.
  // Opening isn't bound to `canCollapse`, so a collapsed post can be opened whatever its age or
  // replies.
  const collapse = isOpen && !titleHidden && canCollapse(post) ? turn : undefined;

  // The ids share one prefix from `useId`, so several cards on a screen don't clash. The endings
  // `name`, `title` and `text` must match those in `frame`, or screen readers lose the card's
  // label and description.
  const content = (
    <>
      {topicHidden ? null : <TopicTag post={post} />}
      <PostOwner {...props} nameId={`${ids}name`} />
      {title && !titleHidden ? (
        <Title id={`${ids}title`} title={title} isExpanded={isOpen} onPress={isOpen ? collapse : turn} />
      ) : null}
      {isOpen ? (
        <PostContent {...props} textId={`${ids}text`} onTextPress={collapse} />
      ) : (
        <Touchable accessibilityLabel={commonLabels.viewMore} style={styles.expand} onPress={turn}>
          <Feather name="chevrons-down" size={16} color={TEXT_BLACK_SECONDARY} />
        </Touchable>
      )}
      {showReaction ? (
        <InteractionBar
          {...pick(props, ['id', 'reactionDisabled', 'shareButtonHidden', 'writeCommentButtonHidden'])}
          reactionButtonSize={fitReactionButtons(width)}
          style={styles.reactions}
        />
      ) : null}
    </>
  );
  // Used for both kinds of outer element. The width measured here replaces the guess made from the
  // screen and decides the size of the reaction buttons, which matters where the card is narrower
  // than the screen.
  const frame = {
    onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => setWidth(layout.width),
    role: 'article' as const,
    'aria-labelledby': `${ids}name ${ids}title`,
    'aria-describedby': `${ids}text`,
    style: [style, !isOpen && styles.collapsed],
  };
  // Without this switch the outer element is a plain View, and only the parts inside it react to
  // presses.
  if (!openFeedDetailOnPress) return <View {...frame}>{content}</View>;
  return (
    <Touchable {...frame} hitSlop={null} activeOpacity={0.8} onPress={() => openFeedDetail({ id })}>
      {content}
    </Touchable>
  );
}

/**
 * Serves two cases: a loaded post that isn't valid, and the fallback of the boundary around
 * PostBody.
 */
function NotAvailable({ style }: Pick<FeedInfoProps, 'style'>) {
  return (
    <View style={[styles.missing, style]}>
      <Text style={styles.notice}>{commonHints.contentIsNotAvailable}</Text>
    </View>
  );
}

/** Shown for a missing or deleted post. Loads it once. */
function MissingPost({ id, post, style }: Pick<FeedInfoProps, 'id' | 'style'> & { post?: PostInfo }) {
  const getPostInfos = useOperation('getPostInfos');
  const [hasFailed, setFailed] = useState(false);
  // A result without posts counts as failure, and a later success through LoadFailure clears it
  // again. If the operation returns nothing, `?.` skips the update and the state stays as it was.
  const load = useCallback(async () => getPostInfos([id])?.then((posts) => setFailed(!posts)), [id, getPostInfos]);
  // `load` changes only with the id or the operation, so the render after a failure doesn't start
  // another request. `void` drops the promise, as an effect may return only a cleanup function.
  useEffect(() => void load(), [load]);
  // Checked before the failure, so a post that is loaded but unusable shows the notice instead of
  // an offer to load it again.
  if (isLoaded(post)) return <NotAvailable style={style} />;
  if (hasFailed) return <LoadFailure load={load} style={style} />;
  return <LoadingPlaceholder style={[styles.missing, style]} />;
}

/** A post without its comments. */
export const FeedInfo = memo(function FeedInfo(props: FeedInfoProps) {
  const { id, style } = props;
  const post = useSelector((state: RootState) => selectPostInfos(state)?.get(id));
  // A post that is in the store but isn't valid comes here too. It is handed on because
  // MissingPost needs it to tell an unusable post from one still to be fetched.
  if (!post || !isValidFeedInfo(post)) return <MissingPost key={id} id={id} post={post} style={style} />;
  return (
    <FailureBoundary key={id} of={post} fallback={<NotAvailable style={style} />}>
      <PostBody {...props} post={post} />
    </FailureBoundary>
  );
});

/**
 * `collapsed` is applied after the caller's style and overrides its background, while `missing` is
 * applied before it and can be overridden.
 */
const styles = StyleSheet.create({
  collapsed: { backgroundColor: '#fafafa' },
  missing: { ...FLATTEN_STYLES.centerAllContainer, minHeight: 120, padding: 2 * MARGIN_V },
  notice: { ...FLATTEN_STYLES.body2Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  topic: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H / 2,
    minHeight: 44,
    paddingHorizontal: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
  },
  topicName: { ...FLATTEN_STYLES.subtitle2Text, ...FONT_WEIGHT_500_STYLE, flex: 1 },
  title: {
    ...FLATTEN_STYLES.h6Text,
    lineHeight: 26,
    color: TEXT_BLACK_PRIMARY,
    textAlign: 'center',
    paddingHorizontal: 12,
    paddingBottom: MARGIN_V,
  },
  reactions: { paddingHorizontal: 12, paddingVertical: MARGIN_V },
  expand: { ...FLATTEN_STYLES.centerAllContainer, minHeight: 36 },
});
