import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectStream } from 'zelto-app-base/live/selectors';
import { updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CHAT_CAM_STREAM_MODE_LIVECAM } from 'zelto-app-base/model/streams';
import { getRoomMembers, joinRoom } from 'zelto-app-base/rooms/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';

/**
 * Joins the room of a livecam, so that the viewer can chat there. They leave with the stream, unless they were a member
 * before.
 */
export function enterStreamRoom(streamerId: string): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const { attempt, streamMode } = selectStream(getState(), streamerId) ?? {};
    if (!attempt || streamMode !== CHAT_CAM_STREAM_MODE_LIVECAM) return;
    const isMember = () => selectConversations(getState())?.get(streamerId)?.attending;
    // the user may be a member without this phone knowing
    if (isMember() === undefined) await dispatch(getRoomMembers({ roomId: streamerId }));
    if (selectStream(getState(), streamerId)?.attempt !== attempt) return;
    if (!isMember()) dispatch(updateChatCamStreamInfo({ streamerId, isRoomGuest: true }));
    await dispatch(joinRoom({ roomId: streamerId }));
  };
}
