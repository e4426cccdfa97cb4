import { omit, pick } from 'es-toolkit';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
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
import type { Attachment, ChatMessage } from 'zelto-app-base/model/records';
import { isBlank, isHttpLink } from 'zelto-app-base/model/text';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { GetState, RootState, ThunkAction } from 'zelto-app-base/store/types';
import type { ChatMessagePlace } from './unsent';

/** What the composer of a conversation remembers beside its text. */
export interface ChatForm {
  /** The message that is answered. */
  targetMessageId?: string | null;
  /** Whether an answer is being written. */
  isReplying?: boolean;
  /** The topic that messages from the conversation's main list go to. */
  discussingTopicId?: string | null;
}

export const readChatForm = (conversationId: string | null | undefined, getState: GetState) =>
  getForm(getChatFormId(conversationId), getState) as ChatForm;

/** A file as the media service has it now, or one from elsewhere. */
export function toUploadedAttachment(medium: Attachment): Attachment {
  if (medium.provider === MEDIA_PROVIDER_LOCAL || medium.provider === MEDIA_PROVIDER_ZELTO) {
    return pick(medium, ['type', 'mediaCode', 'ratio', 'url', 'order', 'playableDuration']);
  }
  const cover = isHttpLink(medium.coverUrl) ? (['coverUrl'] as const) : [];
  return pick(medium, ['type', 'ratio', 'url', 'order', 'playableDuration', ...cover]);
}

/** The service has another name for the length of what is played. */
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

/** Names whom a reply is for, unless it opens a thread or answers one's own message. */
function nameTarget(text: Composed['text'], target: ChatMessage, threadId: string, userId: string): Composed['text'] {
  if (!__APPEND_METIONED_PEOPLE_IN_REPLY__ || target.ownerId === userId || target.id === threadId) return text;
  const tag = encodePeopleTag({ id: target.ownerId });
  return isBlank(text) ? tag : `${tag} ${text}`;
}

/** Finds the thread and the topic that a new message belongs to: those of what it answers, else the one being discussed. */
function findPlace(message: Composed, form: ChatForm, state: RootState): Composed {
  const messages = selectMessages(state);
  let { topicId, repliedThreadId, text } = message;
  const target = messages.get(message.targetMessageId ?? '');
  if (target) {
    topicId = target.topicId;
    repliedThreadId ||= target.repliedThreadId || target.id;
    text = nameTarget(text, target, repliedThreadId, selectUserId(state) ?? '');
  }
  const root = messages.get(repliedThreadId ?? '');
  if (root) topicId = root.topicId;
  return { ...message, topicId: topicId || form.discussingTopicId, repliedThreadId, text };
}

/** Gives a new message its place, and leaves the composer at it: the next one goes to the same thread and topic. */
export function placeMessage<Message extends Composed>(message: Message): ThunkAction<Message> {
  return (dispatch, getState) => {
    const formId = getChatFormId(message.conversationId);
    const form = readChatForm(message.conversationId, getState);
    const placed = findPlace(message, form, getState());
    const { targetMessageId, repliedThreadId, topicId } = placed;
    if (form.targetMessageId && targetMessageId && repliedThreadId && targetMessageId !== repliedThreadId) {
      dispatch(changeValue(formId, 'targetMessageId', repliedThreadId));
    }
    if (topicId && topicId !== form.discussingTopicId) dispatch(changeValue(formId, 'discussingTopicId', topicId));
    return { ...message, ...placed };
  };
}
