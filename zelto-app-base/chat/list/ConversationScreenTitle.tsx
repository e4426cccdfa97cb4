/*
 * Shows the label of the tab whose index is in the store, so the page title changes together with
 * the tab.
 */
import { useSelector } from 'react-redux';
import { TextTitle } from 'zelto-app-base/navigation/TextTitle';
import { commonLabels } from 'zelto-app-base/strings/common';
import { tabAt } from './model/tabs';
import { selectConversationScreenIndex } from './selectors';

/** The name of the current tab in Messages. */
export function ConversationScreenTitle() {
  const { label } = tabAt(useSelector(selectConversationScreenIndex));
  return <TextTitle text={commonLabels[label]} />;
}
