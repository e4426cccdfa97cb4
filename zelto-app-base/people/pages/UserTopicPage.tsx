/*
 * Shows a person's posts in swipeable pages, one for each topic, with a tab bar above. The topics
 * are loaded on mounting, read back from the store and sorted. The tab bar and the pager share one
 * index, which is derived from the id of the shown topic, and both report changes through the same
 * function. While there are no topics, an empty list tells a failed load from an empty result and
 * offers to load again.
 */
import { useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { EmptyList, type Outcome } from 'common-components/indicators/EmptyList';
import { TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FULL_FLEX, FULL_FLEX_CENTER_ALL, SHADOW_3 } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { Pager, TabBar } from 'platform/pager';
import { getTopicList } from 'zelto-app-base/feed/operations';
import { getSortedTopics, selectPages, selectUserTopics } from 'zelto-app-base/feed/selectors';
import { VerticalList } from 'zelto-app-base/feed/VerticalList';
import { FEED_TARGET_TYPE_TOPIC } from 'zelto-app-base/model/categories';
import { toInlineText } from 'zelto-app-base/model/text';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { UnlessBlocked } from './UnlessBlocked';

export interface UserTopicPageProps {
  id: string;
  /** The topic to show first. */
  topicId?: string;
}

interface UserTopicsProps extends UserTopicPageProps {
  componentId: string;
  active: boolean;
}

/**
 * Keeps the topics and the outcome of loading apart: the topics come from the store and may be
 * there before the request ends, while `outcome` stays undefined until the first answer.
 */
function useTopics(userId: string) {
  const dispatch = useDispatch<Dispatch>();
  const topicIdSet = useSelector((state: RootState) => selectPages(state)?.get(userId)?.topicIdSet);
  const topics = useSelector(selectUserTopics);
  const [outcome, setOutcome] = useState<Outcome>();
  // A load without a page counts as failed. The callback changes with the person, which makes the
  // effect below load again.
  const load = useCallback(
    () => dispatch(getTopicList({ userId, refresh: true })).then((page) => setOutcome(page ? 'loaded' : 'failed')),
    [dispatch, userId],
  );
  useEffect(() => void load(), [load]);
  // Sorts again only when the set or the topics change, so other renders keep the same array.
  return { topics: useMemo(() => getSortedTopics(topicIdSet, topics), [topicIdSet, topics]), outcome, load };
}

function UserTopics({ id, topicId, componentId, active }: UserTopicsProps) {
  const { topics, outcome, load } = useTopics(id);
  // Remembers the id rather than the position, so the same topic stays in view when loading adds
  // topics or changes their order.
  const [shownId, setShownId] = useState(topicId);
  // With topics a, b and c, the id 'c' gives 2. An unknown or missing id gives -1, which becomes
  // 0, so the first topic is shown.
  const index = Math.max(
    0,
    topics.findIndex((topic) => topic.id === shownId),
  );
  const turnTo = (to: number) => setShownId(topics[to]?.id);

  const currentId = topics[index]?.id;
  // The page's key is the topic's id, taken from `tabs`. Only the page of the current topic is
  // active, so `currentId` must be a dependency: without it, a turned page would keep the old
  // `active` value.
  const renderPage = useCallback(
    ({ key }: { key: string }) => (
      <VerticalList
        pageId={key}
        targetType={FEED_TARGET_TYPE_TOPIC}
        topicHidden
        active={active && key === currentId}
        routeKey={componentId}
        componentId={componentId}
      />
    ),
    [active, componentId, currentId],
  );

  // Must come after all hooks, since their order may not change between renders.
  if (!topics.length) {
    return (
      <EmptyList outcome={outcome} load={load} style={FULL_FLEX}>
        <View style={FULL_FLEX_CENTER_ALL}>
          <Text style={styles.nothing}>{commonLabels.emptyList}</Text>
        </View>
      </EmptyList>
    );
  }
  // Serves as both the tabs and the pager's routes, which keeps their indexes aligned.
  const tabs = topics.map((topic) => ({ key: topic.id, label: toInlineText(topic.name) ?? '' }));
  return (
    <View style={FULL_FLEX}>
      <TabBar
        mode="SCROLL"
        tabs={tabs}
        index={index}
        onIndexChange={turnTo}
        color={TEXT_BLACK_SECONDARY}
        selectedColor={topics[index]?.color || TEXT_BLACK_PRIMARY}
        style={[styles.tabs, SHADOW_3]}
      />
      <Pager routes={tabs} index={index} renderPage={renderPage} onIndexChange={turnTo} />
    </View>
  );
}

/** A person's posts, with one tab for each topic. */
export class UserTopicPage extends BaseScreen<UserTopicPageProps> {
  static options = ({ id }: UserTopicPageProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'UserPageTitle', alignment: 'center', passProps: { id } } },
    },
  });

  override render() {
    const { id, topicId, componentId } = this.props;
    return (
      <UnlessBlocked id={id}>
        <UserTopics {...{ id, topicId, componentId }} active={this.isAppeared()} />
      </UnlessBlocked>
    );
  }
}

const styles = StyleSheet.create({
  tabs: { backgroundColor: 'white', zIndex: 1 },
  nothing: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
});
