/*
 * Tests a room's pins, permissions and permission requests by dispatching the operations to the
 * real store, with a test service behind them. The checks look at the stored state and, through
 * service.record, at the requests that were sent. service.fault makes the service answer a path
 * with a chosen status or body. Hoa is signed in before each test, and tests that need an ordinary
 * member switch to Nam.
 */
import { startServiceForLan } from 'service/testing';
import { omit } from 'es-toolkit';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { updateContacts } from 'zelto-app-base/people/state';
import * as client from 'zelto-app-base/service-client/rooms';
import { paths } from 'zelto-app-base/service-client/paths';
import { joinRoom } from 'zelto-app-base/rooms/operations';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { askConversationPermissions, getConversationManagers, getConversationPermissions } from './permissions';
import * as pins from './pins';
import { addPermissionRequestMessage, getConversationRequests, getRequestInfo, respondRequest } from './requests/operations';
import { selectRequestMap } from './requests/selectors';
import { selectConversations } from './selectors';

vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch, getState } = store;

const ROOM = 'sanh-chinh';
/**
 * Shared by signIn and the direct client calls, so both act as the same user.
 */
const token = (userId: string) => `${userId}.test`;
const signIn = (userId: string) => dispatch(openSession({ token: token(userId), userId }, false));
const room = () => selectConversations(getState())?.get(ROOM);

/** Hoa manages the room. */
beforeEach(() => {
  signIn('hoa');
  // Pinning does nothing for a room that isn't in the store, so the record has to be there first.
  dispatch(updateConversations([{ id: ROOM, roomType: 'room' }]));
});

describe('pinning', () => {
  const pin = (id: string, fields: object = {}) =>
    dispatch(pins.pinConversationAttachment({ conversationId: ROOM, id, ...fields }));
  // Cameras are named by their streamer and media by its code, in the stored order.
  const pinned = () => room()!.attachments?.map(({ streamerId, mediaCode }) => streamerId ?? mediaCode);
  // Replaces the local pins by those of the service. Comparing again after it proves that the
  // service holds the same list.
  const load = () => dispatch(pins.getConversationAttachments({ conversationId: ROOM }));

  it('shows at once and keeps each live camera only once, the last pinned at the end', async () => {
    const sent = service.record(paths.pinConversationAttachment);
    const pinning = pin('lan', { order: 1 });
    // Checked before the request is awaited, so the pin can only come from the local change.
    expect(pinned()).toEqual(['lan']);
    await pinning;
    await pin('minh');
    // The list is "lan", "minh" here. Pinning "lan" again takes out the first entry and appends
    // the new one, which gives "minh", "lan".
    await pin('lan', { order: 2, audioEnabled: true });
    await pin('pho', { type: 'image' });
    expect(pinned()).toEqual(['minh', 'lan', 'pho']);
    // The third request is the second pin of "lan". Its type wasn't passed, so it comes from the
    // default.
    expect(sent[2]).toMatchObject({ roomId: ROOM, id: 'lan', type: 'chatcam', order: 2, audioEnabled: true });
    await load();
    expect(pinned()).toEqual(['minh', 'lan', 'pho']);

    await dispatch(pins.unpinConversationAttachment({ conversationId: ROOM, id: 'minh' }));
    expect(pinned()).toEqual(['lan', 'pho']);
    await load();
    expect(pinned()).toEqual(['lan', 'pho']);
  });

  it('adds the cameras in the room to the known streams, with their types', async () => {
    const camera = { type: 'chatcam', streamerId: 'minh', order: 1, subscribeMode: 'passcode', metaData: '{"ratio": 0.5}' };
    // Only the camera is passed on as a stream; the image is filtered out by its type.
    service.fault({ path: paths.getConversationAttachments, body: [camera, { type: 'image', mediaCode: 'pho' }] });
    // Loading the pins also asks for the camera list, and the stream mode expected below comes
    // from this answer alone.
    service.fault({ path: paths.getChatCamList, body: [{ streamerId: 'minh', streamMode: 'livestream' }] });
    await load();
    expect(selectChatCamStreamMap(getState()).get('minh')).toMatchObject({
      alive: true,
      ratio: 0.5,
      subscribeMode: 'passcode',
      streamMode: 'livestream',
    });
  });

  it('does not make a camera look live that is off', async () => {
    await pin('minh');
    signIn('nam');
    await dispatch(joinRoom({ roomId: ROOM }));
    // A stream added from a pin counts as live until the camera list corrects it, so the test
    // waits for the change.
    await vi.waitFor(() => expect(selectChatCamStreamMap(getState()).get('minh')?.alive).toBe(false));
  });

  it('is undone when the service refuses it', async () => {
    expect(await pin('lan', { order: 3 })).toBe(true);
    // A fault is used up by one request, so it is set again before the next pin.
    service.fault({ path: paths.pinConversationAttachment, status: 403 });
    expect(await pin('minh')).toBe(false);
    service.fault({ path: paths.pinConversationAttachment, status: 403 });
    await pin('lan', { order: 4 });
    // The refused second pin had already replaced the item with order 3 by one with order 4.
    // Undoing it must bring the old item back, not just remove the new one.
    expect(room()!.attachments).toEqual([{ type: 'chatcam', streamerId: 'lan', order: 3, audioEnabled: false }]);
  });

  it('changes the sound of one pinned camera only', async () => {
    await pin('lan', { order: 3 });
    // Recording starts after the first pin, which therefore isn't counted.
    const sent = service.record(paths.pinConversationAttachment);
    const turn = (id: string, audioEnabled?: boolean) =>
      dispatch(pins.setConversationChatcamAudioAttachment({ conversationId: ROOM, id, audioEnabled }));
    // "minh" isn't pinned, so this sends nothing and the single request below belongs to "lan".
    await turn('minh', true);
    await turn('lan', true);
    expect(sent).toHaveLength(1);
    // The order stays 3, because changing the sound sends the type and order of the existing pin
    // again.
    const camera = { type: 'chatcam', streamerId: 'lan', order: 3, audioEnabled: true };
    expect(room()!.attachments).toEqual([camera]);
    await load();
    expect(room()!.attachments).toEqual([camera]);
  });

  it('sends no request for a room that is unknown or has no pins', async () => {
    const sent = [service.record(paths.pinConversationAttachment), service.record(paths.unpinConversationAttachment)];
    // This room isn't in the store, so the operation returns before it sends anything. The next
    // call returns early because the known room has no pins.
    await dispatch(pins.pinConversationAttachment({ conversationId: 'bong-da', id: 'lan' }));
    await dispatch(pins.unpinConversationAttachment({ conversationId: ROOM, id: 'lan' }));
    expect(sent).toEqual([[], []]);
  });
});

it('loads managers and permissions, and marks requested permissions until they are answered', async () => {
  await dispatch(getConversationManagers({ conversationId: ROOM }));
  expect(room()!.managerMap).toEqual({ quan: { admin: true }, hoa: { mod: true } });

  signIn('nam');
  // Requested permissions can be marked only in a stored room, so the record is put in again after
  // the change of user.
  dispatch(updateConversations([{ id: ROOM, roomType: 'room' }]));
  await dispatch(getConversationPermissions({ conversationId: ROOM }));
  const { permissions } = room()!;
  expect(permissions).toMatchObject({ room_send_text: 'authorized', room_send_photo: 'denied' });
  await dispatch(askConversationPermissions({ conversationId: ROOM, permissions: ['room_send_photo'] }));
  // Just the permission asked for changes, from "denied" to "requesting".
  expect(room()!.permissions).toEqual({ ...permissions, room_send_photo: 'requesting' });
  await dispatch(getConversationPermissions({ conversationId: ROOM }));
  // The mark exists only in the store. Nobody has answered yet, so loading again brings back
  // "denied".
  expect(room()!.permissions).toEqual(permissions);
});

it('shows a request in the room, says who asks for what, and stores the answer', async () => {
  const asked = service.record(paths.getUserProfile);
  // Asks the client directly, which leaves the store untouched, to learn the id of the waiting
  // request.
  const [request] = await client.getConversationRequestList(token('hoa'), { id: ROOM });
  const { id, userId, permissions } = request!;
  dispatch(addPermissionRequestMessage({ conversationId: ROOM, userId, requestId: id }));
  expect(selectMessages(getState()).toList().toArray()).toMatchObject([
    { type: 'system', code: 'request-permission', data: { owner: userId, requestId: id } },
  ]);

  // Makes the asker a valid contact, so getRequestInfo has no reason to load the profile. The
  // empty recording near the end confirms it.
  dispatch(updateContacts([{ id: userId, auditLevel: 'good' }]));
  await dispatch(getRequestInfo({ requestId: id }));
  const read = () => selectRequestMap(getState()).get(id);
  expect(read()).toMatchObject({ userId, permissions, status: 'undetermined', createdTimeMs: expect.any(Number) });
  service.fault({ path: paths.respondConversationPermissionRequest, status: 500 });
  // Not awaited yet, so the next check sees the answer while the request is still under way.
  const answering = dispatch(respondRequest({ requestId: id, permission: 'authorized' }));
  expect(read()).toMatchObject({ status: 'authorized' });
  await answering;
  // Status 500 isn't the code for an answered request, so the request is open again.
  expect(read()).toMatchObject({ status: 'undetermined' });
  await dispatch(respondRequest({ requestId: id, permission: 'authorized' }));
  // The answer was a partial record; the asker's id is still there because records are merged.
  expect(read()).toMatchObject({ userId, status: 'authorized' });
  expect(await client.getConversationRequestList(token('hoa'), { id: ROOM })).toEqual([]);
  expect(asked).toEqual([]);
  // like on the phone of another manager, where it is still open
  await dispatch(respondRequest({ requestId: id, permission: 'denied' }));
  // The service has already dropped this request and rejects the second answer, so "denied" gives
  // way to "unavailable".
  expect(read()).toMatchObject({ status: 'unavailable' });
});

it('lists the requests in a room and loads the profiles of the members who ask', async () => {
  const [request] = await client.getConversationRequestList(token('hoa'), { id: ROOM });
  const asked = service.record(paths.getUserProfile);
  expect(await dispatch(getConversationRequests(ROOM))).toEqual([request!.id]);
  // The asked time is left out because the stored record keeps it as createdTimeMs instead.
  expect(selectRequestMap(getState()).get(request!.id)).toMatchObject({
    ...omit(request!, ['askedTime']),
    status: 'undetermined',
  });
  // The profiles are loaded without being awaited, so their request may come after the ids are
  // returned.
  await vi.waitFor(() => expect(asked).toEqual([{ ids: [request!.userId] }]));

  await dispatch(respondRequest({ requestId: request!.id, permission: 'denied' }));
  // No open requests give an empty list, while the failure below gives undefined; callers can tell
  // the two apart.
  expect(await dispatch(getConversationRequests(ROOM))).toEqual([]);
  service.fault({ path: paths.getConversationRequestList, status: 500 });
  expect(await dispatch(getConversationRequests(ROOM))).toBeUndefined();
});
