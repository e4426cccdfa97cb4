import { __SHOW_MENTION_MESSAGE_TAB__ } from 'zelto-app-base/model/appConstants';

export type TabKey = 'conversations' | 'mentions' | 'requested-messages' | 'contacts' | 'blocked';

export interface MessagesTab {
  key: TabKey;
  /** Of its name among the labels. */
  label: 'messages' | 'mentioned' | 'strangers' | 'contacts' | 'block';
  icon: string;
  /** While it isn't chosen. */
  outlineIcon: string;
}

const ALL_TABS: readonly MessagesTab[] = [
  { key: 'conversations', label: 'messages', icon: 'talk', outlineIcon: 'talk-outline' },
  { key: 'mentions', label: 'mentioned', icon: 'mention', outlineIcon: 'mention' },
  { key: 'requested-messages', label: 'strangers', icon: 'incognito', outlineIcon: 'incognito-outline' },
  { key: 'contacts', label: 'contacts', icon: 'contacts', outlineIcon: 'contacts-outline' },
  { key: 'blocked', label: 'block', icon: 'blocks', outlineIcon: 'blocks-outline' },
];

/** What the Messages tab shows, in the order of its own tabs. */
export const TABS = ALL_TABS.filter(({ key }) => key !== 'mentions' || __SHOW_MENTION_MESSAGE_TAB__);

/** The first one for a place that there is none at. */
export const tabAt = (index: number): MessagesTab => TABS[index] ?? TABS[0]!;
