import {
  MEDIA_TYPE_AUDIO,
  MEDIA_TYPE_GIF,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_STICKER,
  MEDIA_TYPE_VIDEO,
  MEDIA_TYPE_WEB,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import * as messages from 'zelto-app-base/model/messages';
import { encodePeopleTag, PEOPLE_TAG_CLOSE_CHAR, PEOPLE_TAG_OPEN_CHAR } from 'zelto-app-base/model/peopleTags';
import type { Attachment, ChatMessage } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { commonSentences } from 'zelto-app-base/strings/common';

type SentenceName = { [Name in keyof typeof commonSentences]: (typeof commonSentences)[Name] extends string ? Name : never }[keyof typeof commonSentences];

type Data = Record<string, unknown>;

/** The sentence of an event, and the fields that fill its places. */
const EVENTS: Readonly<Record<string, readonly [sentence: SentenceName, ...fields: string[]]>> = {
  [messages.MESSAGE_SYSTEM_REMOVE_MEMBER]: ['someOneRemoveSomeOneFromGroup', 'removedMember', 'owner'],
  [messages.MESSAGE_SYSTEM_MEMBER_QUIT]: ['someOneQuitChatGroup', 'owner'],
  [messages.MESSAGE_SYSTEM_PROMOTE_ADMIN]: ['someOneMakeSomeOneAsAdmin', 'otherMember', 'owner'],
  [messages.MESSAGE_SYSTEM_DEMOTE_ADMIN]: ['someOneDemoteSomeOne', 'otherMember', 'owner'],
  [messages.MESSAGE_SYSTEM_ADD_MEMBER]: ['someOneAddSomeOneToGroup', 'addedMember', 'owner'],
  [messages.MESSAGE_SYSTEM_CHANGE_CONVERSATION_BACKGROUND]: ['someOneChangedChatBackground', 'owner'],
  [messages.MESSAGE_SYSTEM_CHANGE_CONVERSATION_AVATAR]: ['someOneChangedChatAvatar', 'owner'],
  [messages.MESSAGE_SYSTEM_CHANGE_CONVERSATION_TITLE]: ['someOneChangedChatGroupName', 'owner', 'title'],
  [messages.MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE]: ['someOneChangedTopicTitle', 'owner'],
  [messages.MESSAGE_SYSTEM_CREATED_TOPIC]: ['someOneCreateTopic', 'owner'],
  [messages.MESSAGE_SYSTEM_DELETED_TOPIC]: ['someOneDeleteTopic', 'owner'],
};

const TOPIC_FIELDS = ['owner', 'topicId', 'title', 'color', 'oldTitle', 'oldColor'];

/** A name that holds the marks of a mention stays a name. */
const toPlainText = (text: string) =>
  toInlineText(text.replaceAll(PEOPLE_TAG_OPEN_CHAR, '').replaceAll(PEOPLE_TAG_CLOSE_CHAR, ''));

const fillIn = (field: string, value: string) => (field === 'title' ? toPlainText(value) : encodePeopleTag({ id: value }));

function nameSentence(code: string, data: Data, sentence: SentenceName): SentenceName | undefined {
  if (code !== messages.MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE) return sentence;
  if (!TOPIC_FIELDS.every((field) => data[field])) return undefined;
  return data.oldTitle === data.title && data.oldColor !== data.color ? 'someOneChangedTopicColor' : sentence;
}

/** Nothing for an event without a sentence, or without somebody whom its sentence names. */
function describeEvent({ code = '', data }: ChatMessage): string {
  const [sentence, ...fields] = lookUp(EVENTS, code) ?? [];
  const name = sentence && data && nameSentence(code, data, sentence);
  const values = fields.map((field) => data?.[field]);
  if (!name || !values.every((value) => typeof value === 'string' && value)) return '';
  const { formatString } = commonSentences;
  return formatString(commonSentences[name], ...fields.map((field, at) => fillIn(field, values[at] as string)));
}

const MEDIA_SENTENCES: Readonly<Record<string, readonly [sending: SentenceName, sent: SentenceName]>> = {
  [MEDIA_TYPE_AUDIO]: ['sendingVoiceMessage', 'sentVoiceMessage'],
  [MEDIA_TYPE_IMAGE]: ['sendingPhotos', 'sentPhotos'],
  [MEDIA_TYPE_GIF]: ['sendingPhotos', 'sentPhotos'],
  [MEDIA_TYPE_VIDEO]: ['sendingVideo', 'sentVideo'],
  [MEDIA_TYPE_WEB]: ['sentWeb', 'sentWeb'],
  [MEDIA_TYPE_STICKER]: ['sentSticker', 'sentSticker'],
};

/** The first kind that a message has anything of stands for it. */
const KINDS: readonly (readonly string[])[] = [
  [MEDIA_TYPE_AUDIO],
  [MEDIA_TYPE_IMAGE, MEDIA_TYPE_GIF, MEDIA_TYPE_VIDEO],
  [MEDIA_TYPE_WEB],
  [MEDIA_TYPE_STICKER],
];

const typeOf = ({ type = MEDIA_TYPE_IMAGE }: Attachment) => type;

/** Links and stickers are never uploaded: without an address there is nothing to them. */
const isThere = (attachment: Attachment) =>
  Boolean(
    attachment.url || (attachment.mediaCode && typeOf(attachment) !== MEDIA_TYPE_WEB && typeOf(attachment) !== MEDIA_TYPE_STICKER),
  );

function findLeading(attachments: readonly Attachment[]): Attachment | undefined {
  for (const types of KINDS) {
    const [first, ...others] = attachments.filter((attachment) => types.includes(typeOf(attachment)) && isThere(attachment));
    if (first) return others.reduce((lowest, other) => ((other.order ?? 0) < (lowest.order ?? 0) ? other : lowest), first);
  }
  return undefined;
}

function describeMessage({ status, attachments, text }: ChatMessage): string {
  if (status === messages.MESSAGE_STATUS_REVOKE) return commonSentences.messageDeleted;
  const leading = findLeading(attachments ?? []);
  const sentences = leading && MEDIA_SENTENCES[typeOf(leading)];
  if (sentences) return commonSentences[sentences[status === messages.MESSAGE_STATUS_SENDING ? 0 : 1]];
  return text?.trim() ?? '';
}

/** What a list of conversations says of a message, as rich text; empty when there is nothing to say. */
export const summarize = (message: ChatMessage): string =>
  message.type === messages.MESSAGE_TYPE_SYSTEM ? describeEvent(message) : describeMessage(message);
