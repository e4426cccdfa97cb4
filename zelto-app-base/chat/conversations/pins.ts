import { updateConversations } from 'zelto-app-base/chat/actions';
import { readPicture } from 'zelto-app-base/live/model/picture';
import { getChatCamList } from 'zelto-app-base/live/operations';
import { addStreams, type StreamChange } from 'zelto-app-base/live/state';
import { MEDIA_TYPE_CHATCAM, type MediaType } from 'zelto-app-base/model/domain';
import type { ConversationAttachment } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { selectConversations } from './selectors';

// Pinned items in rooms.

interface Pinned {
  /** Id of the room. */
  conversationId: string;
  /** The streamer's id for a live camera, otherwise a media code. */
  id: string;
  type?: MediaType;
}

interface Pin extends Pinned {
  order?: number;
  audioEnabled?: boolean;
  revokeall?: boolean;
}

const setPins = (id: string, attachments: ConversationAttachment[]) => updateConversations([{ id, attachments }]);

const selectPins = (state: RootState, conversationId: string) =>
  selectConversations(state)?.get(conversationId)?.attachments ?? [];

const isCameraOf = (id: string) => (item: ConversationAttachment) => item.type === MEDIA_TYPE_CHATCAM && item.streamerId === id;

const toStream = ({ streamerId, subscribeMode, metaData }: ConversationAttachment): StreamChange => ({
  ...readPicture(metaData),
  streamerId,
  alive: true,
  ...(subscribeMode && { subscribeMode }),
});

/** Adds the pinned cameras to the known streams. */
export function addPinnedCameras(pins: ConversationAttachment[] = []): Operation {
  return async (dispatch) => {
    const cameras = pins.filter(({ type, streamerId }) => type === MEDIA_TYPE_CHATCAM && streamerId);
    if (!cameras.length) return;
    dispatch(addStreams(cameras.map(toStream)));
    // a pin doesn't tell whether the camera is still on, or belongs to a livestream
    await dispatch(getChatCamList({ ids: cameras.map(({ streamerId }) => streamerId!) }));
  };
}

/** Also adds the pinned cameras to the known streams. */
export function getConversationAttachments({ conversationId }: Pick<Pinned, 'conversationId'>): Operation<boolean> {
  return inSession(async ({ token, dispatch, load }) => {
    const pins = await load(service.getConversationAttachments(token, conversationId), (attachments) => {
      dispatch(setPins(conversationId, attachments ?? []));
    });
    await dispatch(addPinnedCameras(pins ?? []));
    return true;
  });
}

/**
 * Pins a live camera or media. A streamer's camera is pinned only once; pinning it again moves it to the end. Returns
 * whether the service accepted the pin; if not, it is removed again.
 */
export function pinConversationAttachment(pin: Pin): ThunkAction<Promise<boolean>> {
  const { conversationId, id, type = MEDIA_TYPE_CHATCAM, order, audioEnabled = false, revokeall } = pin;
  return async (dispatch) => {
    const run = inSession(async ({ token, dispatch, getState, change }) => {
      if (!selectConversations(getState())?.has(conversationId)) return false;
      const pins = selectPins(getState(), conversationId);
      const isCamera = type === MEDIA_TYPE_CHATCAM;
      const earlier = isCamera ? pins.filter(isCameraOf(id)) : [];
      const item = isCamera ? { type, streamerId: id, order, audioEnabled } : { type, mediaCode: id, order };
      const show = () => dispatch(setPins(conversationId, [...pins.filter((other) => !earlier.includes(other)), item]));
      const request = { roomId: conversationId, id, type, order, revokeall, audioEnabled };
      const send = () => service.pinConversationAttachment(token, request);
      await change(show, send, getConversationAttachments({ conversationId }));
      return true;
    });
    return Boolean(await dispatch(run));
  };
}

export function unpinConversationAttachment({ conversationId, id, type = MEDIA_TYPE_CHATCAM }: Pinned): Operation {
  return inSession(async ({ token, dispatch, getState, change }) => {
    const pins = selectPins(getState(), conversationId);
    if (!pins.length) return;
    const left = type === MEDIA_TYPE_CHATCAM ? pins.filter((item) => !isCameraOf(id)(item)) : pins;
    const show = () => dispatch(setPins(conversationId, left));
    const send = () => service.unpinConversationAttachment(token, { roomId: conversationId, id, type });
    await change(show, send, getConversationAttachments({ conversationId }));
  });
}

/** Turns the sound of a pinned live camera on or off for everyone in the room. */
export function setConversationChatcamAudioAttachment({
  conversationId,
  id,
  audioEnabled = false,
}: Omit<Pin, 'type' | 'order' | 'revokeall'>): Operation {
  return inSession(async ({ token, dispatch, getState, change }) => {
    const pins = selectPins(getState(), conversationId);
    const pinned = pins.findLast(isCameraOf(id));
    if (!pinned) return;
    const changed = pins.map((item) => (isCameraOf(id)(item) ? { ...item, audioEnabled } : item));
    const show = () => dispatch(setPins(conversationId, changed));
    const { type, order } = pinned;
    const send = () => service.pinConversationAttachment(token, { roomId: conversationId, id, type, order, audioEnabled });
    await change(show, send, getConversationAttachments({ conversationId }));
  });
}
