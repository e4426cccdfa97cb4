/*
 * Shows a post as the header of its comment list. `FeedCard` reduces the post to a status and
 * picks a placeholder, a notice or the full card; a rendering error also leads to the notice.
 * `DrawnCard` joins the parts: a press on the activity row scrolls the comments through a ref, and
 * the comments load their input only if the post is on the service and the user is on the card.
 * Details of the post are left to the components inside, which receive its id.
 */
import { memo, useRef } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { CommentSection, type CommentSectionHandle, type CommentSectionProps } from 'common-components/comments/CommentSection';
import { UnsentCommentInput } from 'common-components/comments/UnsentCommentInput';
import { FailureBoundary } from 'common-components/indicators/FailureBoundary';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { useOperation } from 'common-components/registries';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER, FLATTEN_STYLES, FULL_FLEX, POST_COLUMN } from 'common-components/theme/styles';
import { FORM_HOME_PAGE, getForm } from 'zelto-app-base/forms/selectors';
import { isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { isLoaded } from 'zelto-app-base/model/contents';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isDraft, isPublished } from 'zelto-app-base/model/posts';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { FeedActivity } from './FeedActivity';
import { FeedInfo } from './FeedInfo';
import { GrowingView } from './GrowingView';

/**
 * Settings that the card hands on to the comment section. `commentInputHidden` is the exception:
 * it is combined with the card's own conditions first.
 */
type SectionSettings = Pick<
  CommentSectionProps,
  | 'targetCommentId'
  | 'autoFocusHighlightComment'
  | 'keyboardDismissMode'
  | 'commentInputHidden'
  | 'dismissKeyboardOnTouch'
  | 'onToolbarHeightChange'
  | 'onEditing'
  | 'onEndEditing'
>;

export interface FeedCardProps extends SectionSettings {
  /** Id of the post. */
  id: string;
  /** Whether the screen is in front. */
  active?: boolean;
  /** Whether the user is on this card. On the home screen it is the card that has stopped moving. */
  focused?: boolean;
  /** Id of the screen, for the players in the post. */
  routeKey?: string;
  /**
   * Goes to the post as `componentId`, and to the comments as their `routeKey`.
   */
  componentId?: string;
  activityHidden?: boolean;
  titleHidden?: boolean;
  optionHidden?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * `missing` is not loaded yet, `gone` is loaded but has no valid content, and `unpublished` can be
 * shown but has no reactions.
 */
type Status = 'missing' | 'gone' | 'unpublished' | 'public';

/** The status of the post. Selected separately, because other fields change far more often. */
function selectStatus(state: RootState, id: string): Status {
  const post = selectPostInfos(state)?.get(id);
  // Has to be tested first, otherwise a post that is still loading would be reported as gone.
  if (!isLoaded(post)) return 'missing';
  if (!isValidFeedInfo(post)) return 'gone';
  return isPublished(post) ? 'public' : 'unpublished';
}

/**
 * Keeps the input for an unsent comment below the notice, so that a text the user has begun isn't
 * lost with the post.
 */
function NotFound({ id, style }: Pick<FeedCardProps, 'id' | 'style'>) {
  return (
    <View style={[FULL_FLEX, style]}>
      <View style={[styles.post, styles.notFound]}>
        <Text style={styles.notice}>{commonLabels.contentNotFound}</Text>
      </View>
      <UnsentCommentInput id={id} />
    </View>
  );
}

function DrawnCard(props: FeedCardProps & { status: Status }) {
  const { id, status, active = true, focused = false, componentId, routeKey, optionHidden, style, ...section } = props;
  const showFeedOptions = useOperation('showFeedOptions');
  const comments = useRef<CommentSectionHandle>(null);
  /** Comments and edits are possible only after the post has reached the service. */
  const isOnService = !isDraft(id);
  // A draft has no comments even when focused. An unfocused card gets none either, so scrolling
  // past it doesn't activate its comment section.
  const hasComments = isOnService && focused;

  // The ref is read when the row is pressed, not while drawing, and is null until the comment
  // section has mounted. Only the focused card passes its `routeKey` to the post, and drafts never
  // offer options.
  const head = (
    <View style={styles.head}>
      {props.activityHidden ? null : (
        <View {...PASSING}>
          <GrowingView>
            <FeedActivity id={id} onPress={({ contentId, threadId }) => comments.current?.scrollToComment(contentId, threadId)} />
          </GrowingView>
        </View>
      )}
      <FeedInfo
        id={id}
        active={active}
        focused={focused}
        routeKey={focused ? routeKey : undefined}
        componentId={componentId}
        titleHidden={props.titleHidden}
        followButtonHidden={false}
        showReaction={status === 'public'}
        maxMediaHeight={MAX_MEDIA_HEIGHT}
        onShowOptions={optionHidden || !isOnService ? undefined : showFeedOptions}
        style={styles.post}
      />
    </View>
  );
  // The spread has to come first. `commentInputHidden` is also in `section`, and the stricter
  // value below must replace it: an inactive card hides the input even if the caller didn't ask
  // for it.
  return (
    <View style={[FULL_FLEX, style]}>
      <CommentSection
        {...section}
        ref={comments}
        threadId={id}
        routeKey={componentId}
        active={active}
        focused={hasComments}
        commentInputHidden={props.commentInputHidden || !active || !hasComments}
        ListHeaderComponent={head}
        contentContainerStyle={POST_COLUMN}
      />
    </View>
  );
}

/** A post with its comments. Fills the available space. */
export const FeedCard = memo(function FeedCard(props: FeedCardProps) {
  const { id, style } = props;
  // The result is one of four strings, so a new title or progress value in the post doesn't redraw
  // the card.
  const status = useSelector((state: RootState) => selectStatus(state, id));
  // Compares inside the selector. When the user moves to another card, only the card that was left
  // and the one that was reached get a new value.
  const focused = useSelector((state: RootState) => props.focused || getForm(FORM_HOME_PAGE, null, state).pageId === id);
  if (status === 'missing') return <LoadingPlaceholder style={[FULL_FLEX, style]} />;
  const notFound = <NotFound id={id} style={style} />;
  if (status === 'gone') return notFound;
  // The key gives each post a new boundary and a new card, so neither an error nor local state
  // carries over when the id changes.
  return (
    <FailureBoundary key={id} of={id} fallback={notFound}>
      <DrawnCard {...props} status={status} focused={focused} />
    </FailureBoundary>
  );
});

/** Marks content that the next start doesn't show, because activities aren't stored. */
const PASSING = { dataSet: { passing: '' } };

/**
 * Calculated once when the module loads. On a screen 900 high, media may take up 600.
 */
const MAX_MEDIA_HEIGHT = (2 / 3) * DeviceInfo.screenHeight;

const styles = StyleSheet.create({
  head: { marginVertical: MARGIN_V },
  post: { ...CARD_SHADOW_CONTAINER, marginHorizontal: MARGIN_H },
  notFound: { ...FLATTEN_STYLES.centerAllContainer, marginVertical: MARGIN_V, minHeight: 120 },
  notice: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
});
