/*
 * Shows three lists of one person as tabs above a pager. The tab bar and the pager are both
 * controlled by the one index in the state, and both report changes through the same handler, so
 * they can't disagree. Which tabs exist depends on whether the person is the signed-in user, and
 * the index counts positions in that array.
 */
import { StyleSheet, View } from 'react-native';
import { PeopleList } from 'common-components/people/PeopleList';
import { type ListType, ListTypes } from 'common-components/people/usePeoplePages';
import { BORDER, PRIMARY, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_300_STYLE, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { Pager, TabBar } from 'platform/pager';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { selectUserId } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';

interface PeopleTabsPageProps {
  /** The person whose lists are shown. */
  id: string;
  /** The list to show first. */
  type?: ListType;
}

interface Tab {
  key: ListType;
  label: string;
}

/** The user's own page has no list of mutual friends. */
function listTabs(isOwn: boolean): Tab[] {
  // Both variants have three tabs, and only the middle one differs, so an index stays within range
  // whoever the person is.
  const { friends, followings, mutualFriends, followers } = commonLabels;
  return [
    { key: ListTypes.FRIENDS, label: friends },
    isOwn ? { key: ListTypes.FOLLOWINGS, label: followings } : { key: ListTypes.MUTUALS, label: mutualFriends },
    { key: ListTypes.FOLLOWERS, label: followers },
  ];
}

/**
 * Positions in the result of listTabs, so a change of the order there must be repeated here. A
 * type without an entry opens the first tab.
 */
const FIRST_TABS: { [Type in ListType]?: number } = { mutuals: 1, followers: 2 };

/** A person's friends, followers and followed people, each on its own tab. */
export class PeopleTabsPage extends BaseScreen<PeopleTabsPageProps, { index: number }> {
  static options = ({ id }: PeopleTabsPageProps): Options => ({
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'UserPageTitle', alignment: 'center', passProps: { id } } },
    },
  });

  /**
   * Without a type the left side is undefined and the index becomes 0; with `followers` it is 2.
   */
  override state = { index: (this.props.type && FIRST_TABS[this.props.type]) ?? 0 };

  /**
   * Worked out once per page, so the tab bar and the pager get the same array at every render. A
   * later change of user doesn't alter the tabs of an open page.
   */
  private readonly tabs = listTabs(selectUserId(store.getState()) === this.props.id);

  private readonly turnTo = (index: number) => this.setState({ index });

  /**
   * A field rather than a method, so that `this` stays bound when the pager calls it, and the
   * function keeps its identity between renders.
   */
  private readonly renderList = ({ key }: Tab) => (
    <PeopleList
      userId={this.props.id}
      type={key}
      searchable
      componentId={this.props.componentId}
      contentContainerStyle={styles.content}
    />
  );

  override render() {
    const { index } = this.state;
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <TabBar
          tabs={this.tabs}
          index={index}
          onIndexChange={this.turnTo}
          color={TEXT_BLACK_SECONDARY}
          selectedColor={TEXT_BLACK_PRIMARY}
          indicatorColor={PRIMARY}
          labelStyle={styles.label}
          style={styles.tabs}
        />
        <Pager pages="visited" routes={this.tabs} index={index} renderPage={this.renderList} onIndexChange={this.turnTo} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  tabs: { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  label: { fontSize: 11, ...FONT_WEIGHT_300_STYLE },
  content: { paddingBottom: BOTTOM_SAFE_SPACE_HEIGHT },
});
