import { omit, pick } from 'es-toolkit';
import { getThreadId } from 'zelto-app-base/chat/messages/model/place';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { __APPEND_METIONED_PEOPLE_IN_REPLY__ } from 'zelto-app-base/model/appConstants';
import {
  MEDIA_PROVIDER_LOCAL,
  MEDIA_PROVIDER_YOUTUBE,
  MEDIA_PROVIDER_ZELTO,
  MEDIA_TYPE_AUDIO,
  MEDIA_TYPE_VIDEO,
} from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { Attachment } from 'zelto-app-base/model/records';
import { isBlank, isHttpLink } from 'zelto-app-base/model/text';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { isDeleted, selectChatForm, selectDiscussedTopicId, selectTargetId } from './selectors';
import type { ChatMessagePlace } from './unsent';

/** The fields of an attachment to send. Files of the media service are referred to by their code. */
export function toUploadedAttachment(medium: Attachment): Attachment {
  if (medium.provider === MEDIA_PROVIDER_LOCAL || medium.provider === MEDIA_PROVIDER_ZELTO) {
    return pick(medium, ['type', 'mediaCode', 'ratio', 'url', 'order', 'playableDuration']);
  }
  const cover = isHttpLink(medium.coverUrl) ? (['coverUrl'] as const) : [];
  return pick(medium, ['type', 'ratio', 'url', 'order', 'playableDuration', ...cover]);
}

/** The service calls the duration of audio and video `timeMs`. */
export function toSentAttachment(attachment: Attachment): Attachment {
  const { type, mediaCode, provider, playableDuration } = attachment;
  const isLinked = provider === MEDIA_PROVIDER_YOUTUBE && mediaCode;
  if (!isLinked && type !== MEDIA_TYPE_VIDEO && type !== MEDIA_TYPE_AUDIO) return attachment;
  const fields = omit(attachment, isLinked ? ['mediaCode', 'playableDuration'] : ['playableDuration']);
  return playableDuration === undefined ? fields : { ...fields, timeMs: playableDuration };
}

interface Composed extends ChatMessagePlace {
  text?: string | null;
}

/**
 * Adds the thread and topic of the message that is replied to, if known. A reply to a deleted message becomes a normal
 * message.
 */
export function completePlace<Message extends ChatMessagePlace>(message: Message, state: RootState): Message {
  const messages = selectMessages(state);
  const leaveDeleted = (id: string | null | undefined) => (isDeleted(state, id) ? null : id);
  const targetMessageId = leaveDeleted(message.targetMessageId);
  const threadId = leaveDeleted(message.repliedThreadId);
  const answered = messages.get(threadId || targetMessageId || '');
  if (!answered) return { ...message, targetMessageId, repliedThreadId: threadId };
  const repliedThreadId = answered.repliedThreadId || answered.id;
  const { topicId, conversationId = message.conversationId } = messages.get(repliedThreadId) ?? answered;
  return { ...message, conversationId, topicId, targetMessageId, repliedThreadId };
}

/** Mentions the person that a reply is for, unless the reply starts a thread or answers the user's own message. */
function nameTarget({ text, targetMessageId, repliedThreadId }: Composed, state: RootState): Composed['text'] {
  const target = selectMessages(state).get(targetMessageId ?? '');
  const isNamed = target && target.ownerId !== selectUserId(state) && target.id !== repliedThreadId;
  if (!__APPEND_METIONED_PEOPLE_IN_REPLY__ || !isNamed) return text;
  const tag = encodePeopleTag({ id: target.ownerId });
  return isBlank(text) ? tag : `${tag} ${text}`;
}

/** Adds the thread and topic to a new message. The composer keeps them for the next message. */
export function placeMessage<Message extends Composed>(message: Message): ThunkAction<Message> {
  return (dispatch, getState) => {
    const state = getState();
    const composerId = getThreadId(message);
    const answer = completePlace(message, state);
    const { targetMessageId, repliedThreadId } = answer;
    // a reply takes the topic of its thread
    const topicId = answer.topicId || (repliedThreadId ? undefined : selectDiscussedTopicId(state, message.conversationId));
    if (selectTargetId(state, composerId) && targetMessageId && repliedThreadId && targetMessageId !== repliedThreadId) {
      dispatch(changeValue(getChatFormId(composerId), 'targetMessageId', repliedThreadId));
    }
    if (topicId && topicId !== selectChatForm(state, message.conversationId).discussingTopicId) {
      dispatch(changeValue(getChatFormId(message.conversationId), 'discussingTopicId', topicId));
    }
    return { ...answer, topicId, text: nameTarget(answer, state) };
  };
}
