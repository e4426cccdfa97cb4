import { LinkifyIt } from 'linkify-it';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { EMOJI_REGEX, REGEX_HASH_TAG_NAME, REGEX_PHONE_NUMBER } from 'zelto-app-base/model/domain';
import { decodePeopleTag, PEOPLE_TAG_CLOSE_CHAR, PEOPLE_TAG_OPEN_CHAR, type PeopleTag } from 'zelto-app-base/model/peopleTags';
import { remember } from 'zelto-app-base/model/remember';
import { ADDRESS, cutInvisibleEnd, smileyToEmoji } from 'zelto-app-base/model/text';

/** A part of a text that is drawn separately. */
export type RichTextSpan =
  | { type: 'tag'; tagInfo: Partial<PeopleTag> }
  | { type: 'phoneNumber'; phoneNumber: string }
  | { type: 'hashtag'; text: string }
  | { type: 'emoji'; emojiChar: string }
  | { type: 'link'; text: string; schema: string; url: string };

/** Plain text, or a part with a special look. */
export type RichTextPart = string | RichTextSpan;

// control characters, which users don't type
const PHONE = '\u0082';
const EMOJI = '\u0083';

/** Length from the position to the next `end`; 0 (no match) if there is none or nothing comes before it. */
const lengthTo = (text: string, position: number, end: string) => Math.max(text.indexOf(end, position) - position, 0);

const ONE_EMOJI = EMOJI_REGEX.source;
/** An emoji that is drawn as one, such as a flag, a hand with a skin tone or a family. */
const WHOLE_EMOJI = `\\p{RI}{2}|${ONE_EMOJI}(?:\\ufe0f|\\p{EMod}|\\u200d${ONE_EMOJI})*`;
const EVERY_EMOJI = new RegExp(`${ADDRESS}|(${WHOLE_EMOJI})`, 'gu');
const EMOJI_HERE = new RegExp(WHOLE_EMOJI, 'uy');

function lengthOfEmoji(text: string, position: number): number {
  EMOJI_HERE.lastIndex = position;
  return EMOJI_HERE.exec(text)?.[0].length ?? 0;
}

/**
 * Users can type the prefix themselves. Service codes such as *21*…#, which divert the reader's calls, must not become
 * phone numbers.
 */
const NUMBER_HERE = /\+?\d[\d-]*(?= )/y;

function lengthOfNumber(text: string, position: number): number {
  NUMBER_HERE.lastIndex = position;
  return NUMBER_HERE.exec(text)?.[0].length ?? 0;
}

const matcher = new LinkifyIt()
  .add(PEOPLE_TAG_OPEN_CHAR, {
    validate(text, position) {
      const length = lengthTo(text, position, PEOPLE_TAG_CLOSE_CHAR);
      return length && length + 1;
    },
  })
  .add(PHONE, { validate: lengthOfNumber })
  .add('#', { validate: (text, position) => text.slice(position).match(REGEX_HASH_TAG_NAME)?.[0].length ?? 0 });
if (!DeviceInfo.isIos) matcher.add(EMOJI, { validate: lengthOfEmoji });

/**
 * A part of everything that the matcher finds. Most texts have none, and its first search takes 10 ms of the app's
 * start.
 */
const SPECIAL = /[.:]\S|\/\/|[@#\u0080-\u0083]/;

const SHORTEST_PHONE_NUMBER = 10;
const LONGEST_PHONE_NUMBER = 12;

/** Marks emoji, phone numbers and mentions for the matcher. */
function prepare(content: string): string {
  const withEmoji = smileyToEmoji(content);
  const markEmoji = (found: string, emoji?: string) => (emoji ? ` ${EMOJI}${emoji}` : found);
  return (DeviceInfo.isIos ? withEmoji : withEmoji.replace(EVERY_EMOJI, markEmoji))
    .replace(REGEX_PHONE_NUMBER, (run) =>
      run.length < SHORTEST_PHONE_NUMBER || run.length > LONGEST_PHONE_NUMBER ? run : ` ${PHONE}${run.trim()} `,
    )
    .replace(/(?<=[^ ])\u0080/g, ` ${PEOPLE_TAG_OPEN_CHAR}`);
}

type Match = NonNullable<ReturnType<typeof matcher.match>>[number];

/** Undefined if the mention contains no valid data. */
function toSpan({ schema, text, url }: Match): RichTextSpan | undefined {
  switch (schema.toLowerCase()) {
    case PEOPLE_TAG_OPEN_CHAR: {
      const tagInfo = decodePeopleTag(text);
      return tagInfo ? { type: 'tag', tagInfo } : undefined;
    }
    case PHONE:
      return { type: 'phoneNumber', phoneNumber: text.slice(PHONE.length) };
    case '#':
      return { type: 'hashtag', text };
    case EMOJI:
      return { type: 'emoji', emojiChar: text.slice(EMOJI.length) };
    default:
      return { type: 'link', text, schema: schema.toLowerCase(), url: cutInvisibleEnd(url) };
  }
}

export const parseRichText = remember((content): readonly RichTextPart[] => {
  const text = prepare(content);
  if (text && !SPECIAL.test(text)) return [text];
  const parts: RichTextPart[] = [];
  let end = 0;
  for (const match of matcher.match(text) ?? []) {
    const span = toSpan(match);
    if (match.index > end) parts.push(text.slice(end, match.index));
    if (span) parts.push(span);
    end = match.lastIndex;
  }
  if (end < text.length) parts.push(text.slice(end));
  return parts;
});
