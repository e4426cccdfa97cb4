import { deleteMessages } from 'zelto-app-base/chat/actions';
import { pinConversationAttachment } from 'zelto-app-base/chat/conversations/pins';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { selectChatcamRequests, selectLivecamPartyRequests } from 'zelto-app-base/live/selectors';
import { removeChatcamRequest, removeLivecamPartyRequest } from 'zelto-app-base/live/state';
import { MEDIA_TYPE_CHATCAM, TIME_SEC } from 'zelto-app-base/model/domain';
import type { RootState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { reportFailure } from './reporting';
import { acceptChatcamRequest, ignoreChatcamRequest } from './requests';

/** Resolves to whether the answer has reached the service. */
type Answer = ThunkAction<Promise<boolean>>;

/** How long the answer is shown before the request is removed. */
const READING_TIME = 3 * TIME_SEC;

/**
 * Sends an answer and then removes the request and its message. If the person asks again meanwhile, the new request has
 * the same id and is kept.
 */
function answer(id: string, send: Answer, selectTime: (state: RootState) => number | undefined, remove: StoreAction): Answer {
  return async (dispatch, getState) => {
    const selectSentTime = (state: RootState) => selectMessages(state).get(id)?.createdTimeMs;
    const askedAt = selectTime(getState());
    const sentAt = selectSentTime(getState());
    if (!(await dispatch(send))) return false;
    setTimeout(() => {
      if (selectTime(getState()) === askedAt) dispatch(remove);
      if (selectSentTime(getState()) === sentAt) dispatch(deleteMessages([id]));
    }, READING_TIME);
    return true;
  };
}

interface Request {
  id: string;
}

/** Allows or refuses a person to watch the user's stream. */
export function answerChatcamRequest({ id, senderId, isAccepted }: Request & { senderId: string; isAccepted: boolean }) {
  const send = isAccepted ? acceptChatcamRequest([senderId]) : ignoreChatcamRequest([senderId]);
  const selectTime = (state: RootState) => selectChatcamRequests(state)?.get(id)?.createdTimeMs;
  return answer(id, reportFailure(send), selectTime, removeChatcamRequest({ id }));
}

/** Shows a person's camera in the user's livecam room. */
export function acceptLivecamPartyRequest({
  id,
  conversationId,
  attachmentId,
}: Request & { conversationId: string; attachmentId: string }) {
  const pin = { conversationId, id: attachmentId, type: MEDIA_TYPE_CHATCAM, order: 1, audioEnabled: true } as const;
  const selectTime = (state: RootState) => selectLivecamPartyRequests(state)?.get(id)?.createdTimeMs;
  return answer(id, pinConversationAttachment(pin), selectTime, removeLivecamPartyRequest({ id }));
}
