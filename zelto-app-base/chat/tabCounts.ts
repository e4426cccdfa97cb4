/*
 * Registers one counting function for each of two tabs with countUnseen. Both work on the state
 * they are given and take their share of the same result, which is computed from the conversations
 * and their message threads.
 */
import { CONVERSATION_PAGE, ROOM_LIST_PAGE } from 'zelto-app-base/model/screenNames';
import { countUnseen } from 'zelto-app-base/shell/badges';
import type { RootState } from 'zelto-app-base/store/types';
import { getUnseenMessageCount } from './conversations/model/unseenCounts';
import { selectConversations } from './conversations/selectors';
import { selectMessageThreads } from './messages/selectors';

const count = (state: RootState) => getUnseenMessageCount(selectConversations(state), selectMessageThreads(state));

/** Shows unseen messages as badges on the tabs. Chat requests that the user hasn't accepted don't count. */
export function countUnseenMessages(): void {
  countUnseen(CONVERSATION_PAGE, (state) => {
    // With 3 unseen messages in accepted chats and 1 mention, this gives 4.
    const { acceptedUnseenMessageCount, mentionedUnseenMessageCount } = count(state);
    return acceptedUnseenMessageCount + mentionedUnseenMessageCount;
  });
  countUnseen(ROOM_LIST_PAGE, (state) => count(state).roomUnseenMessageCount);
}
