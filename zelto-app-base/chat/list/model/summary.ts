/*
 * Turns a message into one line of text. System messages go through a table that maps an event
 * code to a sentence and the data fields that fill it. Other messages are described by their
 * status, then by their most important attachment, and last by their own text. Whatever can't be
 * described becomes an empty string, so callers must expect one.
 */
import { EVENTS, fillIn, type SentenceName } from 'zelto-app-base/chat/messages/model/events';
import { mediaTypeOf } from 'zelto-app-base/model/attachments';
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
import type { Attachment, ChatMessage } from 'zelto-app-base/model/records';
import { commonSentences } from 'zelto-app-base/strings/common';

type Data = Record<string, unknown>;

/**
 * All of these must have a value before a topic change is described, even those that its sentence
 * doesn't mention.
 */
const TOPIC_FIELDS = ['owner', 'topicId', 'title', 'color', 'oldTitle', 'oldColor'];

/**
 * Passes the sentence through for every code except a topic change. There, equal titles with
 * different colors select the color sentence, such as "Ăn" staying "Ăn" while blue becomes red. If
 * the title changed too, the general sentence is used.
 */
function nameSentence(code: string, data: Data, sentence: SentenceName): SentenceName | undefined {
  if (code !== messages.MESSAGE_SYSTEM_CHANGE_TOPIC_TITLE) return sentence;
  if (!TOPIC_FIELDS.every((field) => data[field])) return undefined;
  return data.oldTitle === data.title && data.oldColor !== data.color ? 'someOneChangedTopicColor' : sentence;
}

/** Returns an empty string for an unknown event, or if someone named in its sentence is missing. */
function describeEvent({ code = '', data }: ChatMessage): string {
  // The first entry is the sentence name, the rest are field names in the order of the
  // placeholders. An unknown code gives an empty list, so the sentence is undefined and the result
  // is empty.
  const [sentence, ...fields] = lookUp(EVENTS, code) ?? [];
  const name = sentence && data && nameSentence(code, data, sentence);
  const values = fields.map((field) => data?.[field]);
  // Each field must be a non-empty string. This check is what makes the cast to string below
  // valid.
  if (!name || !values.every((value) => typeof value === 'string' && value)) return '';
  const { formatString } = commonSentences;
  return formatString(commonSentences[name], ...fields.map((field, at) => fillIn(field, values[at] as string)));
}

/**
 * The pair is indexed by status: 0 while sending, 1 otherwise. Links and stickers repeat one
 * sentence, so their text is the same in both states.
 */
const MEDIA_SENTENCES: Readonly<Record<string, readonly [sending: SentenceName, sent: SentenceName]>> = {
  [MEDIA_TYPE_AUDIO]: ['sendingVoiceMessage', 'sentVoiceMessage'],
  [MEDIA_TYPE_IMAGE]: ['sendingPhotos', 'sentPhotos'],
  [MEDIA_TYPE_GIF]: ['sendingPhotos', 'sentPhotos'],
  [MEDIA_TYPE_VIDEO]: ['sendingVideo', 'sentVideo'],
  [MEDIA_TYPE_WEB]: ['sentWeb', 'sentWeb'],
  [MEDIA_TYPE_STICKER]: ['sentSticker', 'sentSticker'],
};

/** A message is summarized by the first of these kinds that it contains. */
const KINDS: readonly (readonly string[])[] = [
  [MEDIA_TYPE_AUDIO],
  [MEDIA_TYPE_IMAGE, MEDIA_TYPE_GIF, MEDIA_TYPE_VIDEO],
  [MEDIA_TYPE_WEB],
  [MEDIA_TYPE_STICKER],
];

/** Links and stickers are never uploaded, so without an address they are empty. */
const isThere = (attachment: Attachment) =>
  Boolean(
    attachment.url ||
    (attachment.mediaCode && mediaTypeOf(attachment) !== MEDIA_TYPE_WEB && mediaTypeOf(attachment) !== MEDIA_TYPE_STICKER),
  );

/**
 * Goes through the kinds by priority and returns from the first that has a usable attachment. A
 * photo with order 1 therefore loses to a voice message with order 5.
 */
function findLeading(attachments: readonly Attachment[]): Attachment | undefined {
  for (const types of KINDS) {
    const [first, ...others] = attachments.filter((attachment) => types.includes(mediaTypeOf(attachment)) && isThere(attachment));
    // Picks the lowest order within the kind, counting a missing order as 0. The comparison is
    // strict, so on a tie the attachment listed first stays.
    if (first) return others.reduce((lowest, other) => ((other.order ?? 0) < (lowest.order ?? 0) ? other : lowest), first);
  }
  return undefined;
}

function describeMessage({ status, attachments, text }: ChatMessage): string {
  // Checked first, because a deleted message may still carry its text and attachments, which must
  // not appear in the list.
  if (status === messages.MESSAGE_STATUS_REVOKE) return commonSentences.messageDeleted;
  const leading = findLeading(attachments ?? []);
  // Each type listed in the kinds has an entry in the sentence table. A type added to one needs
  // adding to the other, or its messages fall back to their text.
  const sentences = leading && MEDIA_SENTENCES[mediaTypeOf(leading)];
  if (sentences) return commonSentences[sentences[status === messages.MESSAGE_STATUS_SENDING ? 0 : 1]];
  return text?.trim() ?? '';
}

/** One-line summary of a message for conversation lists, as rich text; empty if there is nothing to show. */
export const summarize = (message: ChatMessage): string =>
  message.type === messages.MESSAGE_TYPE_SYSTEM ? describeEvent(message) : describeMessage(message);
