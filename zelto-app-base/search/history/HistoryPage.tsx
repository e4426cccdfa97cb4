/*
 * Shows three histories as tabs above a pager. `index` in HistoryTabs is the state they share: a
 * press on the bar and a swipe of the pager both set it, and both are drawn from it. The screen
 * class adds its own id and whether it is in front, which decides whether bookmarked posts may
 * play.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { SHADOW_3 } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { Pager, TabBar } from 'platform/pager';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';
import { BookmarkedFeedList } from './BookmarkedFeedList';
import { HistoryPeopleList } from './HistoryPeopleList';
import { LinkHistoryList } from './LinkHistoryList';

interface HistoryTabsProps {
  componentId: string;
  isInFront: boolean;
}

function HistoryTabs({ componentId, isInFront }: HistoryTabsProps) {
  const [index, setIndex] = useState(0);
  // The bar and the pager get the same array, so a position means the same tab in both. The keys
  // choose the page in `renderPage`.
  const tabs = [
    { key: 'user-pages', label: commonLabels.people },
    { key: 'feeds', label: commonLabels.feeds },
    { key: 'links', label: commonLabels.links },
  ];
  function renderPage({ key }: { key: string }, at: number) {
    // `isInFront` is left out here on purpose of the steady order: a person's page opened above
    // this screen does not make the list inactive, so its rows stay in place.
    if (key === 'user-pages') return <HistoryPeopleList active={at === index} />;
    if (key === 'links') return <LinkHistoryList />;
    // Both conditions are needed. A list behind another tab or another screen would otherwise set
    // or clear the active player.
    return <BookmarkedFeedList routeKey={componentId} active={isInFront && at === index} />;
  }
  return (
    <>
      <TabBar
        mode="SCROLL"
        tabs={tabs}
        index={index}
        onIndexChange={setIndex}
        color={TEXT_BLACK_SECONDARY}
        selectedColor={TEXT_BLACK_PRIMARY}
        indicatorColor={PRIMARY}
        style={[SHADOW_3, styles.tabs]}
      />
      <Pager routes={tabs} index={index} renderPage={renderPage} onIndexChange={setIndex} />
    </>
  );
}

/** The people, posts and links that the user has opened or bookmarked. */
export class HistoryPage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.contentHistory } } },
    },
  });

  override render() {
    return <HistoryTabs componentId={this.props.componentId} isInFront={this.isAppeared()} />;
  }
}

/**
 * The pager comes after the bar and would be drawn over its shadow without the `zIndex`.
 */
const styles = StyleSheet.create({ tabs: { zIndex: 1, backgroundColor: 'white' } });
