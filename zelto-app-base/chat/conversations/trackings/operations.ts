import { touchChatTopic } from 'zelto-app-base/chat/conversations/topics';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { CHANGE_LAST_ACCESS_TOPIC } from './state';

/** Remembers which topic the user opened, or that they opened the conversation without one. */
export function changeLastAccessTopic(conversationId: string, topicId?: string | null): ThunkAction<void> {
  return (dispatch) => {
    if (topicId) void dispatch(touchChatTopic({ ids: [topicId] }));
    dispatch({ type: CHANGE_LAST_ACCESS_TOPIC, conversationId, topicId });
  };
}
