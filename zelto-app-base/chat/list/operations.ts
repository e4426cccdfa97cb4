import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { getUnseenMessageCount } from 'zelto-app-base/chat/conversations/model/unseenCounts';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { requestNotificationPermissionIfNeccessary } from 'zelto-app-base/permissions/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { isChoosing, selectConversationScreenIndex } from './selectors';
import { changeConversationScreenIndex } from './state';

/** The user turns to one of the tabs at the top. */
export function showTab(index: number): ThunkAction<void> {
  return (dispatch, getState) => {
    if (index === selectConversationScreenIndex(getState())) return;
    dispatch(changeConversationScreenIndex(index));
    if (index > 0) return;
    void dispatch(getConversationList());
    void dispatch(requestNotificationPermissionIfNeccessary());
  };
}

/** The user comes to the Messages tab: what has come for them is what they want to see. */
export function showNewMessages(): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    if (isChoosing(state)) return;
    const { acceptedUnseenMessageCount } = getUnseenMessageCount(selectConversations(state), selectMessageThreads(state));
    if (acceptedUnseenMessageCount > 0) dispatch(changeConversationScreenIndex(0));
  };
}
