/*
 * Draws one row above a post, choosing between a failed upload, a running upload and the latest
 * activity, in that order. The activity is derived from the post's activities, the contacts and
 * the phone book by a selector that each mounted row owns. `wordingOf` then turns its type into a
 * sentence, an icon and the decision whether a press leads to a comment. Names open the user's
 * page, and the buttons after a failed upload retry or discard the post.
 */
import { memo, useState, type ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { shallowEqual, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { MentionIcon } from 'common-components/icons/MentionIcon';
import { TalkIcon } from 'common-components/icons/TalkIcon';
import { ReactionButton } from 'common-components/reactions/ReactionButton';
import { useOperation } from 'common-components/registries';
import {
  ACCENT,
  ACCENT_LIGHT,
  PRIMARY_DARK,
  SHARE_COLOR,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_200_STYLE, FONT_WEIGHT_400_STYLE } from 'common-components/theme/styles';
import { TimeText } from 'common-components/time/TimeText';
import { PressableText } from 'common-components/touch/PressableText';
import { Touchable } from 'common-components/touch/Touchable';
import { ProgressBar } from 'platform/kit/progress';
import {
  ACTIVITY_COMMENT_MENTION,
  ACTIVITY_COMMENT_REPLY,
  ACTIVITY_COMMENT_REPLY_MENTION,
  ACTIVITY_FEED_MENTION,
  ACTIVITY_REACTION,
  REACTION_LIKE,
  REACTION_SHARE,
  type ReactionType,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences, spokenLabels } from 'zelto-app-base/strings/common';
import { type ActivityInfo, getActivityInfo } from './activityInfo';

/**
 * Leaves out the two keys that are functions of the strings object, so that looking up a sentence
 * gives a text to draw.
 */
type Sentence = Exclude<keyof typeof commonSentences, 'setLanguage' | 'formatString'>;

interface Wording {
  sentence: Sentence;
  icon: ReactNode;
  /**
   * Set for activities that happened in the comments. Without it the row can't be pressed, even if
   * the caller passes `onPress`.
   */
  opensComment?: boolean;
}

const ICON_SIZE = 18;
const mention = <MentionIcon iconSize={ICON_SIZE} />;

/**
 * Also the fallback for activity types that `WORDINGS` doesn't list, so an unknown type reads as a
 * comment.
 */
const COMMENT: Wording = {
  sentence: 'justCommentOnThis',
  icon: <AppIcon name="talk" size={ICON_SIZE} color={ACCENT} />,
  opensComment: true,
};
/**
 * The keys are plain strings and the values may be missing, because the type of an activity can be
 * one that this table doesn't know.
 */
const WORDINGS: Partial<Record<string, Wording>> = {
  [ACTIVITY_FEED_MENTION]: { sentence: 'justMentionOnThis', icon: mention },
  [ACTIVITY_COMMENT_MENTION]: { sentence: 'justMentionInComment', icon: mention, opensComment: true },
  [ACTIVITY_COMMENT_REPLY_MENTION]: { sentence: 'justMentionInReplyComment', icon: mention, opensComment: true },
  [ACTIVITY_COMMENT_REPLY]: { sentence: 'justReplyComment', icon: <TalkIcon iconSize={ICON_SIZE} />, opensComment: true },
};
const SHARE: Wording = {
  sentence: 'justShareThis',
  icon: <MaterialIcons name="share" size={ICON_SIZE} color={SHARE_COLOR} />,
};
/**
 * A reaction that isn't listed here gets the general sentence `justReactOnThis`.
 */
const REACTIONS: Partial<Record<ReactionType, Sentence>> = {
  LIKE: 'justLikeThis',
  LOVE: 'justLoveThis',
  HAHA: 'justHahaThis',
  WOW: 'justWowThis',
  SORROW: 'justSorrowThis',
  DISLIKE: 'justDislikeThis',
  HATE: 'justHateThis',
};

/**
 * Reactions are told apart by a second field, so they are handled after all other types. A share
 * arrives as a reaction too, but has its own icon and must be caught before the reaction button is
 * built. A reaction without a type shows the like icon with the general sentence.
 */
function wordingOf({ activityType, reactionType }: ActivityInfo): Wording {
  if (activityType !== ACTIVITY_REACTION) return lookUp(WORDINGS, activityType) ?? COMMENT;
  if (reactionType === REACTION_SHARE) return SHARE;
  const icon = <ReactionButton reaction={reactionType ?? REACTION_LIKE} size={ICON_SIZE} />;
  return { sentence: lookUp(REACTIONS, reactionType) ?? 'justReactOnThis', icon };
}

interface FeedActivityProps {
  /** Id of the post. */
  id: string;
  style?: StyleProp<ViewStyle>;
  /** Called for activities in the comments. */
  onPress?(comment: Pick<ActivityInfo, 'contentId' | 'threadId'>): void;
}

function LatestActivity({ activity, onPress, style }: Omit<FeedActivityProps, 'id'> & { activity: ActivityInfo }) {
  const openUserPage = useOperation('openUserPage');
  const { ownerId, name, otherCount, contentId, threadId, createdTimeMs } = activity;
  const { sentence, icon, opensComment } = wordingOf(activity);
  // Stays undefined unless both the kind of activity and the caller allow a press. This one value
  // decides both whether the sentence can be pressed and which container is used below.
  const press = opensComment && onPress ? () => onPress({ contentId, threadId }) : undefined;
  // Name, count, sentence and time are nested in one Text, so that they wrap as one paragraph and
  // share the limit of two lines. The spaces between them are written out because JSX drops line
  // breaks. An activity by Ha with `otherCount` 2 names Ha, then "and", then 2 with the label for
  // other people.
  const content = (
    <>
      {icon}
      <Text style={styles.line} numberOfLines={2}>
        <PressableText style={styles.name} onPress={ownerId ? () => void openUserPage({ id: ownerId }) : undefined}>
          {name}
        </PressableText>
        {otherCount > 0 ? (
          <>
            {` ${commonLabels.and} `}
            <Text style={styles.name}>
              {otherCount} {commonLabels.otherPeople}
            </Text>
          </>
        ) : null}{' '}
        <PressableText onPress={press}>{commonSentences[sentence]}</PressableText>
        {createdTimeMs ? ' ' : null}
        <TimeText time={createdTimeMs} style={null} numberOfLines={0} disabled />
      </Text>
    </>
  );
  if (!press) return <View style={[styles.row, style]}>{content}</View>;
  // Enlarges the touch area to the whole row. The sentence inside already has the same handler, so
  // the row takes no focus and has no role of its own.
  return (
    <Touchable accessibilityRole="none" focusable={false} style={[styles.row, style]} hitSlop={null} onPress={press}>
      {content}
    </Touchable>
  );
}

/**
 * Both operations need only the id of the post. This row doesn't change itself: it disappears when
 * the store no longer has `publishError` for the post.
 */
function FailedPublish({ id, style }: Pick<FeedActivityProps, 'id' | 'style'>) {
  const retryPublish = useOperation('retryPublish');
  const discardFailedFeed = useOperation('discardFailedFeed');
  return (
    <View style={[styles.row, style]}>
      <Touchable style={styles.retry} onPress={() => retryPublish(id)}>
        <MaterialCommunityIcons name="reload" size={24} color={PRIMARY_DARK} />
        <Text style={styles.retryText}>{commonSentences.retryPublish}</Text>
      </Touchable>
      <Touchable accessibilityLabel={commonLabels.delete} hitSlop={10} onPress={() => discardFailedFeed(id)}>
        <MaterialCommunityIcons name="delete" size={24} color={TEXT_BLACK_SECONDARY} />
      </Touchable>
    </View>
  );
}

/** Searches the activities again only if they or the people have changed. */
function createSelector() {
  // The last inputs and their result. An undefined result is remembered too, because `from` and
  // not `found` tells whether a search has run.
  let from: Parameters<typeof getActivityInfo> | undefined;
  let found: ActivityInfo | undefined;
  return (state: RootState, id: string) => {
    // Takes the id on each call, so the selector also works when the row is reused for another
    // post: the other activities are a different input.
    const values: typeof from = [selectPostInfos(state)?.get(id)?.activities, selectContacts(state), selectPhoneBook(state)];
    // Compares by reference, which relies on the store replacing these values when they change. An
    // update of only the upload progress, with the same activities array, reuses the result.
    if (!from || values.some((value, index) => value !== from![index])) found = getActivityInfo(...values);
    from = values;
    return found;
  };
}

/** Shown above a post: the upload progress, or the latest activity of other people. */
export const FeedActivity = memo(function FeedActivity({ id, style, onPress }: FeedActivityProps) {
  // `useState` calls the function once per mounted row. One selector shared by all rows would
  // forget its inputs whenever another post asked, and search again each time.
  const [selectActivity] = useState(createSelector);
  // A change to any contact builds a new object. `shallowEqual` prevents a redraw when its fields
  // are the same as before.
  const activity = useSelector((state: RootState) => selectActivity(state, id), shallowEqual);
  const progress = useSelector((state: RootState) => selectPostInfos(state)?.get(id)?.progress);
  const hasFailed = useSelector((state: RootState) => selectPostInfos(state)?.get(id)?.publishError);
  // Must come before the progress check, since a failed post may still have a progress value.
  if (hasFailed) return <FailedPublish id={id} style={style} />;
  // Tests the type and not the truth of the value, because an upload starts at 0.
  if (typeof progress === 'number') {
    return (
      <ProgressBar
        accessibilityLabel={spokenLabels.publishing}
        progress={progress}
        height={8}
        progressColor={ACCENT_LIGHT}
        backgroundColor={ACCENT}
        style={style}
      />
    );
  }
  return activity ? <LatestActivity activity={activity} onPress={onPress} style={style} /> : null;
});

/**
 * The row and the retry button have the same minimum height of 44. `flex: 1` gives the retry
 * button the remaining width and leaves the delete icon at the end.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H,
    minHeight: 44,
    paddingHorizontal: 12,
    paddingVertical: 4,
  },
  line: { ...FONT_WEIGHT_200_STYLE, flex: 1, fontSize: 12, lineHeight: 17, color: TEXT_BLACK_SECONDARY },
  name: { ...FONT_WEIGHT_400_STYLE, fontSize: 12, color: TEXT_BLACK_PRIMARY },
  retry: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, minHeight: 44 },
  retryText: { ...FLATTEN_STYLES.captionText, flex: 1, color: TEXT_BLACK_SECONDARY },
});
