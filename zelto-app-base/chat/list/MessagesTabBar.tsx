/*
 * Draws the row of tabs in Messages, each with an icon and possibly a count. The counts are
 * selected from the store by tab key and turned into short texts for badge and label. The bar
 * keeps no state of its own: the index comes in as a prop, and a tap dispatches showTab with the
 * chosen position in TABS.
 */
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import {
  BADGE_COLOR,
  BORDER,
  PRIMARY_DARK,
  PRIMARY_LIGHT,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { Badge } from 'platform/kit';
import { TabBar } from 'platform/pager';
import { getUnseenMessageCount } from 'zelto-app-base/chat/conversations/model/unseenCounts';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { shortenNumberWithPlusIndicator } from 'zelto-app-base/model/numbers';
import { getOnlineChatContactCount, selectContacts } from 'zelto-app-base/people/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { TABS, type TabKey } from './model/tabs';
import { showTab } from './operations';

/**
 * Gives several counts at once. Each caller picks a single number from the result, because
 * useSelector compares by identity and a number stays equal even if the object around it is new.
 */
const selectUnseenCounts = (state: RootState) => getUnseenMessageCount(selectConversations(state), selectMessageThreads(state));

/** The numbers shown on the tabs. */
function useCounts(): Partial<Record<TabKey, number>> {
  // A tab without an entry, such as 'blocked', has no count. The hooks are called directly in the
  // literal, so none of them may be made conditional.
  return {
    conversations: useSelector((state: RootState) => selectUnseenCounts(state).acceptedUnseenMessageCount),
    mentions: useSelector((state: RootState) => selectUnseenCounts(state).mentionedUnseenMessageCount),
    'requested-messages': useSelector((state: RootState) => selectUnseenCounts(state).ignoredUnseenConversationCount),
    contacts: useSelector((state: RootState) => getOnlineChatContactCount(selectContacts(state))),
  };
}

/**
 * The strong color is kept for unseen messages and mentions. Message requests and online contacts
 * get the lighter pair.
 */
function CountBadge({ text, isUrgent }: { text: string; isUrgent: boolean }) {
  const colors = isUrgent ? { backgroundColor: BADGE_COLOR } : { backgroundColor: PRIMARY_LIGHT, labelColor: PRIMARY_DARK };
  return <Badge label={text} {...colors} size={16} />;
}

export function MessagesTabBar({ index }: { index: number }) {
  const dispatch = useDispatch<Dispatch>();
  const counts = useCounts();
  const tabs = TABS.map(({ key, label, icon, outlineIcon }) => {
    // An empty text means no badge and a label without a number. Otherwise the label holds both,
    // as in "Name, 3".
    const count = shortenNumberWithPlusIndicator(counts[key]);
    return {
      key,
      label: count ? `${commonLabels[label]}, ${count}` : commonLabels[label],
      // The bar says whether the tab is selected when it draws the icon, so the entries don't
      // depend on the index.
      renderIcon: (isSelected: boolean) => (
        <AppIcon
          name={isSelected ? icon : outlineIcon}
          size={20}
          color={isSelected ? TEXT_BLACK_PRIMARY : TEXT_BLACK_SECONDARY}
        />
      ),
      badge: count ? <CountBadge text={count} isUrgent={key === 'conversations' || key === 'mentions'} /> : undefined,
    };
  });
  return (
    <View style={styles.row}>
      <TabBar tabs={tabs} index={index} onIndexChange={(chosen) => dispatch(showTab(chosen))} style={styles.tabs} />
    </View>
  );
}

/**
 * The bar is as wide as its tabs need, for example 5 * 60 = 300 for five of them, and shrinks if
 * the row is narrower.
 */
const TAB_WIDTH = 60;

const styles = StyleSheet.create({
  row: { alignItems: 'center', height: 48, borderBottomWidth: StyleSheet.hairlineWidth, borderColor: BORDER },
  tabs: { width: TABS.length * TAB_WIDTH, maxWidth: '100%', height: '100%' },
});
