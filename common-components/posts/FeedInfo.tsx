import { pick } from 'es-toolkit';
import { memo, useCallback, useEffect, useId, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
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
import { animateNextLayout, widthOf } from 'platform/layout';
import { isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { isLoaded } from 'zelto-app-base/model/contents';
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
  /** Of the post's media, on the screen that `routeKey` names; the post's id without one. */
  playerId?: string;
  routeKey?: string;
  /** Whether the post is in sight: otherwise it saves what others cost that nobody looks at. */
  active?: boolean;
  /** Whether it is the post that the user is on, whose media are all loaded. */
  focused?: boolean;
  initExpanded?: boolean;
  /** Media and link as small as they come. */
  collapseMedia?: boolean;
  maxMediaHeight?: number;
  titleHidden?: boolean;
  descriptionHidden?: boolean;
  topicHidden?: boolean;
  /** It stands on the page of its owner, to which their name can't lead then. */
  isOnOwnersPage?: boolean;
  followButtonHidden?: boolean;
  chatButtonHidden?: boolean;
  showReaction?: boolean;
  reactionDisabled?: boolean;
  shareButtonHidden?: boolean;
  writeCommentButtonHidden?: boolean;
  openFeedDetailOnPress?: boolean;
  /** When the owner's picture is pressed, in place of their page. */
  onShowAvatarOptions?(ownerId: string): void;
  /** Draws the options button. */
  onShowOptions?(postId: string): void;
  /** What stands in that button's place when there is none. */
  renderOptionButton?(props: FeedInfoProps): ReactNode;
  /** The screen that a chat is opened from. */
  componentId?: string;
  style?: StyleProp<ViewStyle>;
}

interface BodyProps extends FeedInfoProps {
  post: PostInfo;
}

function TopicTag({ post: { topic, owner } }: { post: PostInfo }) {
  const openUserTopicPage = useOperation('openUserTopicPage');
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
  /** Where the post can be collapsed or expanded. */
  onPress?(): void;
}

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

/** What the user has seen and others have talked about may make room for newer posts. */
function canCollapse({ title, totalReplys, seen, createdTimeMs, progress }: PostInfo): boolean {
  const isOld = Date.now() - (createdTimeMs ?? 0) > TIME_DAY;
  return !isBlank(title) && Boolean(totalReplys && seen) && isOld && progress == null;
}

function PostBody(props: BodyProps) {
  const { id, post, topicHidden, titleHidden, showReaction = true, openFeedDetailOnPress, style } = props;
  const [isExpanded, setExpanded] = useState(props.initExpanded ?? true);
  const openFeedDetail = useOperation('openFeedDetail');
  const ids = useId();
  const body = useRef<View>(null);
  const [width, setWidth] = useState(0);
  useLayoutEffect(() => setWidth(widthOf(body.current)), []);

  const title = post.title?.trim();
  const isOpen = isExpanded || !title;
  function turn() {
    animateNextLayout();
    setExpanded(!isOpen);
  }
  const collapse = isOpen && !titleHidden && canCollapse(post) ? turn : undefined;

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
      {showReaction && width > 0 ? (
        <InteractionBar
          {...pick(props, ['id', 'reactionDisabled', 'shareButtonHidden', 'writeCommentButtonHidden'])}
          reactionButtonSize={fitReactionButtons(width)}
          style={styles.reactions}
        />
      ) : null}
    </>
  );
  const frame = {
    ref: body,
    onLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => setWidth(layout.width),
    role: 'article' as const,
    'aria-labelledby': `${ids}name ${ids}title`,
    'aria-describedby': `${ids}text`,
    style: [style, !isOpen && styles.collapsed],
  };
  if (!openFeedDetailOnPress) return <View {...frame}>{content}</View>;
  return (
    <Touchable {...frame} hitSlop={null} activeOpacity={0.8} onPress={() => openFeedDetail({ id })}>
      {content}
    </Touchable>
  );
}

function NotAvailable({ style }: Pick<FeedInfoProps, 'style'>) {
  return (
    <View style={[styles.missing, style]}>
      <Text style={styles.notice}>{commonHints.contentIsNotAvailable}</Text>
    </View>
  );
}

/** In place of a post that isn't held, or that is gone. Asks for it once. */
function MissingPost({ id, post, style }: Pick<FeedInfoProps, 'id' | 'style'> & { post?: PostInfo }) {
  const getPostInfos = useOperation('getPostInfos');
  const [hasFailed, setFailed] = useState(false);
  const load = useCallback(async () => getPostInfos([id], undefined, () => setFailed(true)), [id, getPostInfos]);
  useEffect(() => void load(), [load]);
  if (isLoaded(post)) return <NotAvailable style={style} />;
  if (hasFailed) return <LoadFailure load={load} style={style} />;
  return <LoadingPlaceholder style={[styles.missing, style]} />;
}

/** One post, without its comments. */
export const FeedInfo = memo(function FeedInfo(props: FeedInfoProps) {
  const { id, style } = props;
  const post = useSelector((state: RootState) => selectPostInfos(state)?.get(id));
  if (!post || !isValidFeedInfo(post)) return <MissingPost key={id} id={id} post={post} style={style} />;
  return (
    <FailureBoundary key={id} of={post} fallback={<NotAvailable style={style} />}>
      <PostBody {...props} post={post} />
    </FailureBoundary>
  );
});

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
