import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { mediaTypeOf } from 'zelto-app-base/model/attachments';
import {
  CONVERSATION_TYPE_PM,
  MEDIA_TYPE_AUDIO,
  MEDIA_TYPE_GIF,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_STICKER,
  MEDIA_TYPE_VIDEO,
  MEDIA_TYPE_WEB,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { NOTIFICATION_ACTION_CHAT } from 'zelto-app-base/model/notifications';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectShownName } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { notificationStrings } from 'zelto-app-base/strings/app';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import type { TopNotificationFields } from './operations';

export type ChatMessage = TopNotificationFields[typeof NOTIFICATION_ACTION_CHAT];

/** These words are the same in every language. */
const KIND_WORDS: Partial<Record<string, string>> = {
  [MEDIA_TYPE_IMAGE]: 'ảnh',
  [MEDIA_TYPE_STICKER]: 'sticker',
  [MEDIA_TYPE_GIF]: 'ảnh động',
  [MEDIA_TYPE_VIDEO]: 'video',
  [MEDIA_TYPE_WEB]: 'đường dẫn web',
};

/** The text of a message, or a description of its attachments. */
function textOf({ text, attachments = [] }: ChatMessage): string | undefined {
  const type = attachments[0] && mediaTypeOf(attachments[0]);
  const kind = type && lookUp(KIND_WORDS, type);
  if (kind) return notificationStrings.formatString(notificationStrings.sentSomeAttachments, attachments.length, kind);
  return !text && type === MEDIA_TYPE_AUDIO ? commonSentences.sentVoiceMessage : text;
}

interface NewMessage {
  /** Undefined until the conversation is known. */
  title?: string;
  /** The sender, unless the title already names them. */
  sender?: string;
  text?: string;
}

/** Title, sender and text of a new message, for use outside its conversation. */
export function describeMessage(state: RootState, message: ChatMessage): NewMessage {
  const { ownerId, ownerName, conversationId = '' } = message;
  const name = selectShownName(state, ownerId, ownerName);
  const text = textOf(message);
  const conversation = selectConversations(state)?.get(conversationId);
  if (!conversation) return { sender: name, text };
  if (conversation.conversationType === CONVERSATION_TYPE_PM) return { title: name, text };
  return { title: toInlineText(conversation.title) || commonLabels.chatGroup, sender: name, text };
}
