import { useSelector } from 'react-redux';
import { TextTitle } from 'zelto-app-base/navigation/TextTitle';
import { commonLabels } from 'zelto-app-base/strings/common';
import { selectConversationScreenIndex } from './selectors';

/** Names what the Messages tab shows. */
export function ConversationScreenTitle() {
  const index = useSelector(selectConversationScreenIndex);
  const { messages, mentioned, strangers, contacts, block } = commonLabels;
  return <TextTitle text={[messages, mentioned, strangers, contacts, block][index] ?? messages} />;
}
