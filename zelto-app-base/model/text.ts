import { escapeRegExp } from 'es-toolkit';
import type { Map as ContactMap } from 'immutable';
import type { Contact, PhoneBookEntry } from 'zelto-app-base/people/state';
import { REGEX_PHONE_NUMBER, VIETNAMESE_LETTERS } from './domain';
import { getYoutubeCode } from './mediaCodes';
import { getPhoneBookName } from './names';
import { decodePeopleTag, type PeopleTag } from './peopleTags';
import { remember } from './remember';

type Text = string | null | undefined;
/** Text results in text; null and undefined stay unchanged. */
type Changed<Given extends Text> = Given extends string ? string : Given;

/** A link ends at white space. Its host contains a dot, and it may start in the middle of a word. */
export const HTTP_REGEX = /(?:https?|ftps?):\/\/[\w-]+\.[\w-]\S*/gi;
/** Copied links often end with invisible characters, which break them. */
const UNSEEN_END_REGEX = /(?<![\u200b\u2066-\u2069])[\u200b\u2066-\u2069]+$/;
export const cutInvisibleEnd = (text: string) => text.replace(UNSEEN_END_REGEX, '');

export const PEOLE_TAG_REGEX = /\u0080[^\u0080\u0081]*\u0081/g;

/** Anything but white space and characters without a look, such as a zero-width space. */
const VISIBLE_REGEX = /[^\s\p{Default_Ignorable_Code_Point}\u2800]/u;

/** Data from other users may have any type; anything but a text counts as blank. */
export function isBlank(text: Text): text is null | undefined | '' {
  return typeof text !== 'string' || !VISIBLE_REGEX.test(text);
}

export function isBlankOrNull(text: Text): text is null | undefined | '' {
  return isBlank(text) || text.trim().toLowerCase() === 'null';
}

export function isHttpLink(text: Text): boolean {
  return /^(?:https?:\/\/|www\.)/i.test(text ?? '');
}

export function isYoutubeLink(text: Text): boolean {
  return Boolean(getYoutubeCode(text));
}

/** Right-to-left letters, and control characters that change the text direction. */
const TURNING_REGEX =
  /[\u0590-\u08ff\u200e\u200f\u202a-\u202e\u2066-\u2069\ufb1d-\ufdff\ufe70-\ufefc\u{10800}-\u{10fff}\u{1e800}-\u{1efff}]/u;
const DIRECTION_MARKS_REGEX = /[\u202a-\u202e\u2066-\u2069]/g;

/** Cuts a text without splitting letters from their marks or emoji into parts. */
function cutText(text: string, length: number): string {
  if (text.length <= length) return text;
  const start = text.slice(0, length + 1);
  const last = Array.from(new Intl.Segmenter().segment(start)).at(-1)!;
  return `${start.slice(0, last.index || length).trimEnd()}…`;
}

/**
 * Prepares user-written text, such as a name, to be shown next to texts of the app: puts it on one line, shortens very
 * long text and keeps it from changing the direction of the surrounding text. Use it for all such text.
 */
export function toInlineText<Given extends Text>(text: Given, longest?: number): Changed<Given>;
export function toInlineText(text: Text, longest = 60): Text {
  if (isBlank(text)) return text && '';
  // skip the rest of a very long text
  const line = cutText(
    text
      .slice(0, 20 * longest)
      .replace(/\s+/g, ' ')
      .trim(),
    longest,
  );
  // the first mark keeps a line that starts with this text from being right-aligned
  return TURNING_REGEX.test(line) ? `\u200e\u2068${line.replace(DIRECTION_MARKS_REGEX, '')}\u2069` : line;
}

const SINGLE_EMOJI_REGEX =
  /[\u{10000}-\u{10ffff}]|[#-9]\u20e3|[\u00a9\u00ae\u203c\u2049\u2122\u2139\u2190-\u21ff\u231a\u231b\u2328\u23cf\u23e9-\u23f3\u23f8-\u23fa\u24c2\u25aa\u25ab\u25b6\u25c0\u25fb-\u25fe\u2600-\u27bf\u2934\u2935\u2b05-\u2b07\u2b1b\u2b1c\u2b50\u2b55\u3030\u303d\u3297\u3299]/gu;

/** Whether the text is a single emoji of at most two code units. Longer ones, such as flags, don't count. */
export function isEmoji(text: Text): boolean {
  return Boolean(text && text.length <= 2 && text.match(SINGLE_EMOJI_REGEX)?.length === 1);
}

/** The first match wins, so longer smileys of the same kind come first. */
const SMILEYS: readonly (readonly [emoji: string, ...smileys: string[]])[] = [
  ['🤣', ':)))', ':-)))'],
  ['😂', ':))', ':-))'],
  ['😃', ':)'],
  ['😀', ':-)'],
  ['😁', ':-d', ':-D', ':d', ':D'],
  ['😛', ':-P', ':-p'],
  ['😝', ':P', ':p'],
  ['😆', '>:D<'],
  ['😭', ':((', ':-(('],
  ['😔', ':-(', ':('],
  ['😘', ':*', ':-*'],
  ['🇻🇳', '<vn>', '<VN>', '<Vn>', '<vN>'],
  ['❤️', '<3'],
  ['💔', '</3', '<\\3'],
  ['👍', '(Y)'],
  ['👍🏻', '(y)'],
  ['😺', ':3'],
  ['🦈', '(^^^)'],
  ['🐧', '<(")'],
  ['🤖', ':|]'],
  ['😊', '^_^', '^^'],
  ['😐', '-.-'],
  ['😑', '-_-'],
];
const emojiBySmiley = new Map(SMILEYS.flatMap(([emoji, ...smileys]) => smileys.map((smiley) => [smiley, emoji])));
/** Matches a web address in a text. Smileys and emoji inside it must be ignored. */
export const ADDRESS = '(?<!\\w)(?:\\w+:\\/\\/|www\\.)\\S+';
const SMILEY_REGEX = new RegExp(`${ADDRESS}|(?<!\\w)(?:${Array.from(emojiBySmiley.keys(), escapeRegExp).join('|')})`, 'g');

export function isSmiley(text: Text): boolean {
  return emojiBySmiley.has(text ?? '');
}

/** Ignores smileys directly after a letter or digit, and inside addresses. */
export function smileyToEmoji<Given extends Text>(text: Given): Changed<Given>;
export function smileyToEmoji(text: Text): Text {
  return text && text.replace(SMILEY_REGEX, (found) => emojiBySmiley.get(found) ?? found);
}

const UNMARKED: Partial<Record<string, string>> = { đ: 'd', Đ: 'D' };
const baseLetters = new Map(
  Array.from(VIETNAMESE_LETTERS, (letter) => [letter, UNMARKED[letter] ?? letter.normalize('NFD').charAt(0)]),
);
const VIETNAMESE_REGEX = new RegExp(`[${VIETNAMESE_LETTERS}]`, 'g');
const MARKED_LETTER_REGEX = /[^\u0300-\u036f][\u0300-\u036f]{1,2}/g;

/**
 * Some keyboards write accents as separate characters. Normalizes letter by letter, because a whole text full of them
 * would take seconds.
 */
export const composeLetters = (text: string) => text.replace(MARKED_LETTER_REGEX, (letter) => letter.normalize('NFC'));

export function isVietnamese(text: Text): boolean {
  return Boolean(text && composeLetters(text).search(VIETNAMESE_REGEX) >= 0);
}

/** Removes accents for searching: "Đường" becomes "Duong". */
export function toVnNoSign<Given extends Text>(text: Given): Changed<Given>;
export function toVnNoSign(text: Text): Text {
  return (
    text &&
    composeLetters(text)
      .replace(VIETNAMESE_REGEX, (letter) => baseLetters.get(letter)!)
      .trim()
  );
}

export const fromCodePoint = String.fromCodePoint;

export function getHttpLinks(content: Text): { content?: Text; text?: string; httpLinks?: string[] } {
  if (isBlank(content)) return { content };
  return { httpLinks: content.match(HTTP_REGEX) ?? [], text: content.replace(HTTP_REGEX, '').trim() };
}

/** The links and phone numbers in a text. Empty lists are left out. */
export interface ParsedText {
  readonly content: Text;
  /** The text without links; null if nothing else is left. */
  readonly text: string | null;
  readonly phoneNumbers?: readonly string[];
  readonly youtubeLinks?: readonly string[];
  readonly httpLinks?: readonly string[];
}

const SHORTEST_PHONE_NUMBER = 10;

function readText(content: string): ParsedText {
  const phoneNumbers: string[] = [];
  const youtubeLinks: string[] = [];
  const httpLinks: string[] = [];
  const text = content
    .replace(HTTP_REGEX, (match) => {
      const link = cutInvisibleEnd(match);
      (isYoutubeLink(link) ? youtubeLinks : httpLinks).push(link);
      return '';
    })
    .replace(REGEX_PHONE_NUMBER, (match) => {
      if (match.length < SHORTEST_PHONE_NUMBER) return match;
      const phoneNumber = match.trim();
      phoneNumbers.push(phoneNumber);
      return ` ${phoneNumber} `;
    })
    .trim();
  return {
    content,
    text: text || null,
    ...(phoneNumbers.length && { phoneNumbers }),
    ...(youtubeLinks.length && { youtubeLinks }),
    ...(httpLinks.length && { httpLinks }),
  };
}

const parseWritten = remember(readText);

export function parseText(content: Text): ParsedText {
  return isBlank(content) ? { content, text: null } : parseWritten(content);
}

/** The link to show below the text. Only web pages are shown; other links stay in the text. */
export function findPageLink({ httpLinks }: ParsedText, isLeftOut?: (link: string) => boolean): string | undefined {
  return httpLinks?.find((link) => isHttpLink(link) && !isLeftOut?.(link));
}

/** Removes a link that is shown below the text. Returns null if nothing else is left. */
export function cutLink(content: string, link = ''): string | null {
  return cutInvisibleEnd(content.replace(link, '').trim()) || null;
}

/** A mention with its positions in the original and the displayed text. End positions are exclusive. */
export interface TagInfo extends PeopleTag {
  isFriend: boolean;
  tagText: string;
  start: number;
  end: number;
  displayStart: number;
  displayEnd: number;
}

/** Replaces the mentions in a text by names. Mentions without a name are removed. */
export function extractPeopleTags(
  content: Text,
  contacts: ContactMap<string, Contact> | null | undefined,
  phoneBook: ContactMap<string, PhoneBookEntry> | null | undefined,
): { content: Text; text: Text; tagInfos?: TagInfo[] } {
  if (isBlank(content)) return { content, text: content };
  const tagInfos: TagInfo[] = [];
  let shift = 0;
  const text = content.replace(PEOLE_TAG_REGEX, (tagText, start: number) => {
    const tag = decodePeopleTag(tagText);
    if (!tag?.id || !tag.name) {
      shift += tagText.length;
      return '';
    }
    const name = toInlineText(getPhoneBookName(tag.id, contacts, phoneBook) || tag.name);
    const displayStart = start - shift;
    tagInfos.push({
      ...(tag as PeopleTag),
      name,
      isFriend: contacts?.get(tag.id)?.isFriend ?? false,
      tagText,
      start,
      end: start + tagText.length,
      displayStart,
      displayEnd: displayStart + name.length,
    });
    shift += tagText.length - name.length;
    return name;
  });
  return { content, text, tagInfos };
}

/** Returns the same number for a text on every device, used to choose its colour. May be negative. */
export function hashStringToNumber(text: Text): number {
  if (!text) return 0;
  let hash = 5381;
  for (let index = 0; index < text.length; index += 1) hash = (hash << 5) + hash + text.charCodeAt(index);
  return hash;
}

/** The font size decreases from `largest` to `smallest` as the text gets longer. */
export function getFontSize(text: Text, largest: number, smallest: number, referenceLength = 160): number {
  return largest - ((largest - smallest) / referenceLength) * (text?.length ?? 0);
}

/**
 * Keeps only the languages that the build supports, the primary one first. Returns the whole table if the primary one
 * is missing.
 */
export function filterLocalizedStrings<Strings>(
  table: Readonly<Record<string, Strings>>,
  primaryCode: string,
  otherCodes?: readonly string[] | null,
): Readonly<Record<string, Strings>> {
  const primary = table[primaryCode];
  if (!primary) return table;
  const others = Object.entries(table).filter(([code]) => code !== primaryCode && (otherCodes?.includes(code) ?? true));
  return { [primaryCode]: primary, ...Object.fromEntries(others) };
}
