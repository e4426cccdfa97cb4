import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { getUnseenMessageCount } from 'zelto-app-base/chat/conversations/model/unseenCounts';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { requestNotificationPermissionIfNeccessary } from 'zelto-app-base/permissions/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { isChoosing, selectConversationScreenIndex } from './selectors';
import { changeConversationScreenIndex } from './state';

/** When the user last selected a tab at the top, in ms. */
let lastChoiceTime = 0;

/** Called when the user selects a tab at the top. */
export function showTab(index: number): ThunkAction<void> {
  return (dispatch, getState) => {
    lastChoiceTime = Date.now();
    if (index === selectConversationScreenIndex(getState())) return;
    dispatch(changeConversationScreenIndex(index));
    if (index > 0) return;
    void dispatch(getConversationList());
    void dispatch(requestNotificationPermissionIfNeccessary());
  };
}

/**
 * Opens the first tab if there are unseen messages. Called when the user returns to the Messages tab. While the screen
 * above closes, they can already select a tab, which then stays open.
 */
export function showNewMessages(coveredSince: number): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    if (isChoosing(state) || lastChoiceTime > coveredSince) return;
    const { acceptedUnseenMessageCount } = getUnseenMessageCount(selectConversations(state), selectMessageThreads(state));
    if (acceptedUnseenMessageCount > 0) dispatch(changeConversationScreenIndex(0));
  };
}
