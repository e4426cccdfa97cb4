import { escapeRegExp } from 'es-toolkit';
import type { Map as ContactMap } from 'immutable';
import type { Contact, PhoneBookEntry } from 'zelto-app-base/people/state';
import { REGEX_PHONE_NUMBER, VIETNAMESE_LETTERS } from './domain';
import { getYoutubeCode } from './mediaCodes';
import { getPhoneBookName } from './names';
import { decodePeopleTag, type PeopleTag } from './peopleTags';
import { remember } from './remember';

type Text = string | null | undefined;
/** A text changes into a text; none stays what it was. */
type Changed<Given extends Text> = Given extends string ? string : Given;

/** A link ends at the next white space. Its host has a dot, and it may begin in the middle of a word. */
export const HTTP_REGEX = /(?:https?|ftps?):\/\/[\w-]+\.[\w-]\S*/gi;
/** Characters that nobody sees hang on to the end of many a copied link, which then leads nowhere. */
const UNSEEN_END_REGEX = /(?<![\u200b\u2066-\u2069])[\u200b\u2066-\u2069]+$/;
export const cutUnseenEnd = (text: string) => text.replace(UNSEEN_END_REGEX, '');

export const PEOLE_TAG_REGEX = /\u0080[^\u0080\u0081]*\u0081/g;

/** What others have written may have come as anything but a text: then there is nothing to read. */
export function isBlank(text: Text): text is null | undefined | '' {
  return typeof text !== 'string' || !text.trim();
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

/** Letters that run from right to left, and the marks that turn or end a direction. */
const TURNING_REGEX =
  /[\u0590-\u08ff\u200e\u200f\u202a-\u202e\u2066-\u2069\ufb1d-\ufdff\ufe70-\ufefc\u{10800}-\u{10fff}\u{1e800}-\u{1efff}]/u;
const DIRECTION_MARKS_REGEX = /[\u202a-\u202e\u2066-\u2069]/g;

/** Leaves a letter with its marks, and an emoji of several units, whole or out. */
function cutText(text: string, length: number): string {
  if (text.length <= length) return text;
  const start = text.slice(0, length + 1);
  const last = Array.from(new Intl.Segmenter().segment(start)).at(-1)!;
  return `${start.slice(0, last.index || length).trimEnd()}…`;
}

/**
 * What a person has written, such as a name, as it stands beside words of ours: on one line, cut when it is very long,
 * and without a way to turn our words around. Whatever is shown so goes through here.
 */
export function toInlineText<Given extends Text>(text: Given, longest?: number): Changed<Given>;
export function toInlineText(text: Text, longest = 60): Text {
  if (!text) return text;
  if (typeof text !== 'string') return '';
  // of what is much longer the beginning will do
  const line = cutText(text.slice(0, 20 * longest).replace(/\s+/g, ' ').trim(), longest);
  // the first mark keeps a line that begins with the text from being laid out from the right
  return TURNING_REGEX.test(line) ? `\u200e\u2068${line.replace(DIRECTION_MARKS_REGEX, '')}\u2069` : line;
}

const SINGLE_EMOJI_REGEX =
  /[\u{10000}-\u{10ffff}]|[#-9]\u20e3|[\u00a9\u00ae\u203c\u2049\u2122\u2139\u2190-\u21ff\u231a\u231b\u2328\u23cf\u23e9-\u23f3\u23f8-\u23fa\u24c2\u25aa\u25ab\u25b6\u25c0\u25fb-\u25fe\u2600-\u27bf\u2934\u2935\u2b05-\u2b07\u2b1b\u2b1c\u2b50\u2b55\u3030\u303d\u3297\u3299]/gu;

/** Whether the text is one emoji of at most two units: longer ones, such as flags, don't count. */
export function isEmoji(text: Text): boolean {
  return Boolean(text && text.length <= 2 && text.match(SINGLE_EMOJI_REGEX)?.length === 1);
}

/** The first that fits wins, so the longer ones of a family come first. */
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
/** A web address as it stands in a text. No part of it is a smiley or an emoji of the text. */
export const ADDRESS = '(?<!\\w)(?:\\w+:\\/\\/|www\\.)\\S+';
const SMILEY_REGEX = new RegExp(
  `${ADDRESS}|(?<!\\w)(?:${Array.from(emojiBySmiley.keys(), escapeRegExp).join('|')})`,
  'g',
);

export function isSmiley(text: Text): boolean {
  return emojiBySmiley.has(text ?? '');
}

/** Leaves alone what directly follows a letter or a digit, and addresses. */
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

/** Some keyboards write marks as characters of their own. Normalizing a whole text that is full of them takes seconds. */
const composeLetters = (text: string) => text.replace(MARKED_LETTER_REGEX, (letter) => letter.normalize('NFC'));

export function isVietnamese(text: Text): boolean {
  return Boolean(text && composeLetters(text).search(VIETNAMESE_REGEX) >= 0);
}

/** The text as it is searched for, without accents: "Đường" becomes "Duong". */
export function toVnNoSign<Given extends Text>(text: Given): Changed<Given>;
export function toVnNoSign(text: Text): Text {
  return text && composeLetters(text).replace(VIETNAMESE_REGEX, (letter) => baseLetters.get(letter)!).trim();
}

export const fromCodePoint = String.fromCodePoint;

export function getHttpLinks(content: Text): { content?: Text; text?: string; httpLinks?: string[] } {
  if (isBlank(content)) return { content };
  return { httpLinks: content.match(HTTP_REGEX) ?? [], text: content.replace(HTTP_REGEX, '').trim() };
}

/** What a written text holds beside its words. A list is absent when it would be empty. */
export interface ParsedText {
  readonly content: Text;
  /** Without the links; null when nothing else was written. */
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
      const link = cutUnseenEnd(match);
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

/** The link that is shown beside the text. Only pages are: an address of files stays among the words. */
export function findPageLink({ httpLinks }: ParsedText, isLeftOut?: (link: string) => boolean): string | undefined {
  return httpLinks?.find((link) => isHttpLink(link) && !isLeftOut?.(link));
}

/** The text without a link that is shown beside it; null when nothing else was written. */
export function cutLink(content: string, link = ''): string | null {
  return cutUnseenEnd(content.replace(link, '').trim()) || null;
}

/** A mention, and where it stands in the written and in the shown text. The ends are exclusive. */
export interface TagInfo extends PeopleTag {
  isFriend: boolean;
  tagText: string;
  start: number;
  end: number;
  displayStart: number;
  displayEnd: number;
}

/** The text with names in place of its mentions. A mention that names nobody is left out. */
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

/** The same number for a text on every device, for choosing its colour. It may be negative. */
export function hashStringToNumber(text: Text): number {
  if (!text) return 0;
  let hash = 5381;
  for (let index = 0; index < text.length; index += 1) hash = (hash << 5) + hash + text.charCodeAt(index);
  return hash;
}

/** Shrinks from the largest size towards the smallest as the text grows towards the reference length. */
export function getFontSize(text: Text, largest: number, smallest: number, referenceLength = 160): number {
  return largest - ((largest - smallest) / referenceLength) * (text?.length ?? 0);
}

/** The languages of a table that the build speaks, its primary one first. A table without that one stays whole. */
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
