import type { AppIcon } from 'common-components/icons/AppIcon';
import type { IconName } from 'platform/icons';
import { __SHOW_MENTION_MESSAGE_TAB__ } from 'zelto-app-base/model/appConstants';

export type TabKey = 'conversations' | 'mentions' | 'requested-messages' | 'contacts' | 'blocked';

interface MessagesTab {
  key: TabKey;
  /** Key of the tab's name in `commonLabels`. */
  label: 'messages' | 'mentioned' | 'strangers' | 'contacts' | 'block';
  icon: IconName<typeof AppIcon>;
  /** Icon while the tab is not selected. */
  outlineIcon: IconName<typeof AppIcon>;
}

const ALL_TABS: readonly MessagesTab[] = [
  { key: 'conversations', label: 'messages', icon: 'talk', outlineIcon: 'talk-outline' },
  { key: 'mentions', label: 'mentioned', icon: 'mention', outlineIcon: 'mention' },
  { key: 'requested-messages', label: 'strangers', icon: 'incognito', outlineIcon: 'incognito-outline' },
  { key: 'contacts', label: 'contacts', icon: 'contacts', outlineIcon: 'contacts-outline' },
  { key: 'blocked', label: 'block', icon: 'blocks', outlineIcon: 'blocks-outline' },
];

/** The tabs inside Messages, in the order they are shown. */
export const TABS = ALL_TABS.filter(({ key }) => key !== 'mentions' || __SHOW_MENTION_MESSAGE_TAB__);

/** Falls back to the first tab if the index is out of range. */
export const tabAt = (index: number): MessagesTab => TABS[index] ?? TABS[0]!;
