import { deleteMessages } from 'zelto-app-base/chat/actions';
import { pinConversationAttachment } from 'zelto-app-base/chat/conversations/pins';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { selectChatcamRequests, selectLivecamPartyRequests } from 'zelto-app-base/live/selectors';
import { removeChatcamRequest, removeLivecamPartyRequest } from 'zelto-app-base/live/state';
import { MEDIA_TYPE_CHATCAM, TIME_SEC } from 'zelto-app-base/model/domain';
import type { RootState, StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { reportFailure } from './reporting';
import { acceptChatcamRequest, ignoreChatcamRequest } from './requests';

/** Tells whether it has arrived. */
type Answer = ThunkAction<Promise<boolean>>;

/** How long the answer can be read before the request goes. */
const READING_TIME = 3 * TIME_SEC;

/**
 * Sends an answer, and takes the request and its message away once it has arrived. Who asks again meanwhile does so by the
 * same id, and still waits for an answer.
 */
function answer(id: string, send: Answer, selectTime: (state: RootState) => number | undefined, remove: StoreAction): Answer {
  return async (dispatch, getState) => {
    const selectSentTime = (state: RootState) => selectMessages(state).get(id)?.createdTimeMs;
    const askedAt = selectTime(getState());
    const sentAt = selectSentTime(getState());
    if (!(await dispatch(reportFailure(send)))) return false;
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

/** Lets somebody watch the own stream, or not. */
export function answerChatcamRequest({ id, senderId, isAccepted }: Request & { senderId: string; isAccepted: boolean }) {
  const send = isAccepted ? acceptChatcamRequest([senderId]) : ignoreChatcamRequest([senderId]);
  const selectTime = (state: RootState) => selectChatcamRequests(state)?.get(id)?.createdTimeMs;
  return answer(id, send, selectTime, removeChatcamRequest({ id }));
}

/** Shows somebody's camera in the room of the own livecam. */
export function acceptLivecamPartyRequest({
  id,
  conversationId,
  attachmentId,
}: Request & { conversationId: string; attachmentId: string }) {
  const pin = { conversationId, id: attachmentId, type: MEDIA_TYPE_CHATCAM, order: 1, audioEnabled: true } as const;
  const selectTime = (state: RootState) => selectLivecamPartyRequests(state)?.get(id)?.createdTimeMs;
  return answer(id, pinConversationAttachment(pin), selectTime, removeLivecamPartyRequest({ id }));
}
