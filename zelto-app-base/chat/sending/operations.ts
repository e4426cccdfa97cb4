import { partition } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { runInPage, whenEnded } from 'platform/otherPages';
import { updateMessages } from 'zelto-app-base/chat/actions';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import { MEDIA_TYPE_GIF, MEDIA_TYPE_STICKER, TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_SENDING, START_UPLOADING_ACTION, STOP_TYPING_ACTION } from 'zelto-app-base/model/messages';
import type { Attachment } from 'zelto-app-base/model/records';
import { notifyConversationTyping } from 'zelto-app-base/service-client/chat';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { Operation, RootState } from 'zelto-app-base/store/types';
import { placeMessage, toSentAttachment, toUploadedAttachment } from './composing';
import { beginAttempt, deleteRecordings, deliver, markFailed, showUnsent, takeTurn, watchUser } from './delivery';
import {
  type ChatMessagePlace,
  findFailedWith,
  findUnsent,
  newLocalMessageId,
  selectUnsentMessages,
  type UnsentMessage,
} from './unsent';

/** Content and place of a message that the user sends. */
export interface ChatSendPayload extends ChatMessagePlace {
  /** The id, if the message is already shown. */
  messageId?: string;
  text?: string | null;
  attachments?: readonly Attachment[] | null;
}

const canSend = (state: RootState) => Boolean(selectUserId(state) && selectToken(state));

/** Sends a text or attachments that need no upload. The message shows at once with its status. */
export function sendMessage({ messageId, attachments, ...payload }: ChatSendPayload): Operation {
  return async (dispatch, getState) => {
    if (!canSend(getState())) return;
    const message = {
      ...payload,
      id: messageId || newLocalMessageId(),
      attachments: attachments?.map(toSentAttachment),
      createdTimeMs: currentTime(),
    };
    await dispatch(send(dispatch(placeMessage(message))));
  };
}

/** Shows the other members that the user is uploading a file. */
const notifyUploading = (conversationId: string, uploading: boolean): Operation<unknown> =>
  inSession(({ token }) =>
    notifyConversationTyping(token, {
      id: conversationId,
      status: uploading ? START_UPLOADING_ACTION : STOP_TYPING_ACTION,
    }),
  );

const NOTICE_INTERVAL = 3 * TIME_SEC;

/** Uploads the files of a message. Returns undefined if that failed or the user took the message back. */
function upload({ id, conversationId, medias = [] }: UnsentMessage, signal: AbortSignal): Operation<Attachment[]> {
  return async (dispatch, getState) => {
    let noticeTime = 0;
    const onProgress = (uploadProgress: number) => {
      if (signal.aborted) return;
      if (currentTime() - noticeTime > NOTICE_INTERVAL) {
        noticeTime = currentTime();
        void dispatch(notifyUploading(conversationId, true));
      }
      const isShown = selectMessages(getState()).get(id)?.status === MESSAGE_STATUS_SENDING;
      if (isShown) dispatch(updateMessages([{ id, uploadProgress }]));
    };
    const uploaded = await dispatch(uploadMultiple(medias, { signal, onProgress }));
    if (noticeTime) void dispatch(notifyUploading(conversationId, false));
    return uploaded?.map(toUploadedAttachment);
  };
}

/** Uploads the files of a message and sends it. Messages with files arrive in the order they were picked. */
function uploadAndSend(message: UnsentMessage): Operation {
  return async (dispatch, getState) => {
    const { id, conversationId, medias } = message;
    const isOtherUser = watchUser(getState);
    const { signal, end } = beginAttempt(id);
    dispatch(showUnsent(message));
    const uploading = dispatch(upload(message, signal));
    let sending: Promise<void> | undefined;
    const goOn = async () => {
      const attachments = (await uploading)?.map(toSentAttachment);
      // the message it replies to may have a new id or may be gone
      const { medias: _medias, ...waiting } = findUnsent(getState(), id) ?? message;
      if (isOtherUser()) return;
      end();
      if (attachments) sending = dispatch(deliver({ ...waiting, attachments, createdTimeMs: currentTime() }));
      else dispatch(markFailed(id));
    };
    await takeTurn(`${conversationId} files`, signal, goOn, uploading);
    await sending;
    if (sending) await deleteRecordings(medias);
  };
}

const nameSending = (id: string) => `message ${id}`;

/** Sends a message. Meanwhile, the app's other open pages don't send it. */
function send(message: UnsentMessage): Operation {
  return async (dispatch) => {
    const sent = dispatch(message.medias ? uploadAndSend(message) : deliver(message));
    await runInPage(nameSending(message.id), () => sent);
  };
}

interface MediasPayload extends ChatMessagePlace {
  messageId?: string;
  medias?: readonly Attachment[] | null;
}

/** Sends picked files or a voice note. They show at once and are uploaded first. */
export function sendMedias({ messageId, medias, ...place }: MediasPayload): Operation {
  return async (dispatch, getState) => {
    if (!canSend(getState()) || !medias?.length) return;
    const message = { ...place, id: messageId || newLocalMessageId(), medias, createdTimeMs: currentTime() };
    await dispatch(send(dispatch(placeMessage(message))));
  };
}

interface Picture {
  url?: string | null;
  stillUrl?: string | null;
  ratio?: number;
}

function sendPicture(place: ChatMessagePlace, type: Attachment['type'], picture: Picture | null | undefined): Operation {
  return async (dispatch) => {
    const { url, stillUrl, ratio } = picture ?? {};
    if (!url && !stillUrl) return;
    const attachment = { type, ratio, url: url ?? undefined, coverUrl: stillUrl ?? undefined };
    await dispatch(sendMessage({ ...place, attachments: [attachment] }));
  };
}

export const sendSticker = ({ sticker, ...place }: ChatMessagePlace & { sticker?: Picture | null }): Operation =>
  sendPicture(place, MEDIA_TYPE_STICKER, sticker);

export const sendGif = ({ gif, ...place }: ChatMessagePlace & { gif?: Picture | null }): Operation =>
  sendPicture(place, MEDIA_TYPE_GIF, gif);

/** Creates the unsent message from the one on screen, in case its original was lost when the user signed out. */
function readShown(state: RootState, id: string): UnsentMessage | undefined {
  const message = selectMessages(state).get(id);
  if (!message?.conversationId) return undefined;
  const { conversationId, topicId, targetMessageId, repliedThreadId, source, text, attachments, uploadProgress } = message;
  const place = { conversationId, topicId, targetMessageId, repliedThreadId, source };
  const content =
    uploadProgress === undefined ? { text, attachments: attachments?.map(toSentAttachment) } : { medias: attachments };
  return { id, ...place, ...content, createdTimeMs: 0 };
}

/** Sends a failed message again, together with other failed messages that it replies to or that reply to it. */
export function resendMessage({ messageId }: { messageId: string }): Operation {
  return async (dispatch, getState) => {
    const state = getState();
    if (!canSend(state) || !selectMessages(state).has(messageId)) return;
    const message = findUnsent(state, messageId) ?? readShown(state, messageId);
    const messages = message ? [message, ...findFailedWith(state, messageId)] : [];
    messages.sort((one, other) => one.createdTimeMs - other.createdTimeMs);
    await Promise.all(messages.map((each) => dispatch(send({ ...each, hasFailed: false, createdTimeMs: currentTime() }))));
  };
}

/**
 * Messages older than this are not sent automatically after a restart, because they may be outdated. The user decides.
 */
const RESUME_TIME = 5 * TIME_MIN;

/** Shows the unsent messages of the last run of the app again, and continues sending the recent ones. */
export function resumeUnsentMessages(): Operation {
  return async (dispatch, getState) => {
    if (!canSend(getState())) return;
    const lost = selectUnsentMessages(getState()).filter(({ id }) => !selectMessages(getState()).has(id));
    const isGoingOn = ({ hasFailed, createdTimeMs }: UnsentMessage) => !hasFailed && currentTime() - createdTimeMs < RESUME_TIME;
    const [current, failed] = partition(lost, isGoingOn);
    for (const message of failed) dispatch(showUnsent({ ...message, hasFailed: true }));
    for (const message of current) dispatch(showUnsent(message));
    const goOn = async ({ id }: UnsentMessage) => {
      await whenEnded(nameSending(id));
      const message = findUnsent(getState(), id);
      if (message && !message.hasFailed) await dispatch(send(message));
    };
    await Promise.all(current.map(goOn));
  };
}
