/*
 * Shows the results for one text in two tabs, people and posts, below a top bar that repeats the
 * text. Results keeps the index of the selected tab and reports each change to the header, found
 * by `searchId`, so that a search started from there opens on the same tab. The text in the bar
 * can't be edited in place; pressing it opens the search screen.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { BORDER, PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import type { Options } from 'platform/navigation';
import { Pager, TabBar } from 'platform/pager';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';
import { FeedSearchResults } from './FeedSearchResults';
import type { SearchedText, SearchScope } from './openers';
import { PeopleSearchResults } from './PeopleSearchResults';
import { getSearchHeaderRef } from './SearchHeader';

interface SearchResultModalProps extends SearchedText {
  /** Id that connects the screen with its header. */
  searchId?: string;
}

interface Tab {
  key: SearchScope;
  label: string;
}

function Results({ searchId, initTab, componentId, ...searched }: SearchResultModalProps & { componentId: string }) {
  // An `initTab` other than 'feed', or none, selects people. The numbers are positions in `tabs`
  // below, so both must change together.
  const [index, setIndex] = useState(initTab === 'feed' ? 1 : 0);
  const tabs: Tab[] = [
    { key: 'user', label: commonLabels.people },
    { key: 'feed', label: commonLabels.feeds },
  ];
  function show(at: number) {
    setIndex(at);
    // If the header isn't mounted, the call is skipped and only the page changes.
    getSearchHeaderRef(searchId)?.setScope(tabs[at]!.key);
  }
  function renderPage({ key }: Tab, at: number) {
    if (key === 'user') return <PeopleSearchResults {...searched} componentId={componentId} />;
    // The posts page is told whether it is the selected one, because its videos may play only
    // then.
    return <FeedSearchResults searchText={searched.searchText} componentId={componentId} active={at === index} />;
  }
  return (
    <>
      <TabBar
        tabs={tabs}
        index={index}
        onIndexChange={show}
        color={TEXT_BLACK_SECONDARY}
        selectedColor={TEXT_BLACK_PRIMARY}
        indicatorColor={PRIMARY}
        style={styles.tabs}
      />
      <Pager pages="visited" swipeEnabled={false} routes={tabs} index={index} renderPage={renderPage} onIndexChange={show} />
    </>
  );
}

export class SearchResultModal extends BaseScreen<SearchResultModalProps> {
  /**
   * The header gets `searchId` here and Results gets it through the screen's props; both must be
   * the same for the tab to reach the header.
   */
  static options = ({ searchText, searchId }: SearchResultModalProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    popGesture: true,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: {
        component: { name: 'SearchHeader', alignment: 'fill', passProps: { editable: false, searchText, searchId } },
      },
    },
  });

  override render() {
    return <Results {...this.props} />;
  }
}

const styles = StyleSheet.create({
  tabs: { minHeight: 48, borderBottomWidth: StyleSheet.hairlineWidth, borderColor: BORDER, backgroundColor: 'white' },
});
