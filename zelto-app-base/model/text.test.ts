/*
 * Checks the text helpers with short inputs and exact results, mostly as pure calls from text to
 * value. Two tests look further: one compares object identity to observe the cache behind
 * `parseText`, the other measures processor time on very long texts. The mention test builds its
 * input with `encodePeopleTag`, so encoding and decoding have to agree for it to pass.
 */
import { Map } from 'immutable';
import type { Contact } from 'zelto-app-base/people/state';
import { describe, expect, it, test } from 'vitest';
import { EMOJI_REGEX, REGEX_HASH_TAG_NAME } from './domain';
import { getFacebookCode, getYoutubeCode } from './mediaCodes';
import { encodePeopleTag } from './peopleTags';
import {
  extractPeopleTags,
  filterLocalizedStrings,
  hashStringToNumber,
  isBlankOrNull,
  isEmoji,
  isVietnamese,
  parseText,
  smileyToEmoji,
  toInlineText,
  toVnNoSign,
} from './text';

describe('user-written text between texts of the app', () => {
  // The limit of 60 counts code units, but a cut falls before the letter or emoji that would cross
  // it. With 58 letters the family emoji starts at 58 and would pass 60, so it goes as a whole.
  // One letter with 5000 marks is a single segment from index 0, which leaves no earlier place to
  // cut, so it is cut at 60 regardless.
  test.each([
    ['Nguyễn Thị Lan', 'Nguyễn Thị Lan'],
    [' Lan\n\n\nVũ ', 'Lan Vũ'],
    ['نور', '\u200e\u2068نور\u2069'],
    ['Lan \u202eevol', '\u200e\u2068Lan evol\u2069'],
    ['Lan\u2069\u202e', '\u200e\u2068Lan\u2069'],
    ['A'.repeat(61), `${'A'.repeat(60)}…`],
    [`${'A'.repeat(58)}👨‍👩‍👧 Lan`, `${'A'.repeat(58)}…`],
    [`${'A'.repeat(59)}ê\u0323nh`, `${'A'.repeat(59)}…`],
    [`A${'\u0323'.repeat(5000)}`, `A${'\u0323'.repeat(59)}…`],
    [{ name: 'Lan' } as never, ''],
    ['\u200b \u3164\u2800', ''],
  ])('%j is shown as %j', (text, shown) => {
    expect(toInlineText(text)).toBe(shown);
  });
});

describe('parseText', () => {
  // Links are removed without closing the gap, hence the double spaces. Phone numbers are put back
  // with a space on both sides, hence the space before the line break.
  test.each([
    [
      'extracts links and phone numbers',
      'Xem https://vek.vn/a?b=1#c và https://www.youtube.com/watch?v=dQw4w9WgXcQ&t=4 rồi gọi 0912 345-678 nhé',
      {
        text: 'Xem  và  rồi gọi 0912 345-678 nhé',
        httpLinks: ['https://vek.vn/a?b=1#c'],
        youtubeLinks: ['https://www.youtube.com/watch?v=dQw4w9WgXcQ&t=4'],
        phoneNumbers: ['0912 345-678'],
      },
    ],
    [
      'ends a phone number at the line break',
      'Gọi +84912345678\nhoặc 0912345678\thay 12345',
      { text: 'Gọi +84912345678 \nhoặc 0912345678 \thay 12345', phoneNumbers: ['+84912345678', '0912345678'] },
    ],
    [
      'ignores a number at the start of the text or with 0 after the plus',
      '0912345678 +0912345678',
      {
        text: '0912345678 +0912345678',
      },
    ],
    ['needs a dot in the host of a link', 'http://localhost/a', { text: 'http://localhost/a' }],
    ['returns no text for a single link', ' ftp://a.b ', { text: null, httpLinks: ['ftp://a.b'] }],
    ['ends a copied link before invisible characters', 'https://a.vn/b\u200b', { text: null, httpLinks: ['https://a.vn/b'] }],
    ['finds nothing in white space', ' \t\u00a0', { text: null }],
  ])('%s', (_, content, parsed) => {
    // `toEqual` fails on an unexpected empty list, so a row that names no links or numbers also
    // asserts that the field is absent.
    expect(parseText(content)).toEqual({ content, ...parsed });
  });

  it('caches recently parsed texts, and drops old ones', () => {
    // The ranges must not overlap: a repeated text could come from the cache and would not push
    // out older ones.
    const readOthers = (from: number, to: number) => {
      for (let index = from; index < to; index += 1) parseText(`Chào ${index}`);
    };
    const parsed = parseText('Chào 0912345678');
    readOthers(0, 400);
    // `readText` builds a new object on each run, so the same object proves a cached result.
    expect(parseText('Chào 0912345678')).toBe(parsed);
    readOthers(400, 800);
    expect(parseText('Chào 0912345678')).toBe(parsed);
    readOthers(800, 1400);
    expect(parseText('Chào 0912345678')).not.toBe(parsed);
  });
});

test('replaces smileys by emoji unless they follow a letter or digit', () => {
  expect(smileyToEmoji(':)))')).toBe('🤣');
  // The second smiley follows a bracket, not a letter or digit, so it is replaced, while those
  // after "a" and "x" stay.
  expect(smileyToEmoji(':))):) a:) (:) >:D< <3 x^^ <\\3')).toBe('🤣😃 a:) (😃 😆 ❤️ x^^ 💔');
  expect(smileyToEmoji(null)).toBeNull();
});

test('a single emoji has at most two code units', () => {
  expect(['👍', '❤️', '☀', '#⃣'].map(isEmoji)).toEqual([true, true, true, true]);
  // The flag and the two thumbs have four code units each. The two suns have only two, but match
  // twice.
  expect(['🇻🇳', '👍👍', '☀☀', 'a', ''].map(isEmoji)).toEqual([false, false, false, false, false]);
  expect('🇻🇳👍🏻❤️😀'.match(EMOJI_REGEX)).toHaveLength(6);
});

test('accents are removed in every way that keyboards write them', () => {
  const text = ' Đường phố Huế, ỹ ộ Ặ ñ ';
  for (const form of ['NFC', 'NFD'] as const) {
    expect(toVnNoSign(text.normalize(form)).normalize('NFC')).toBe('Duong pho Hue, y o A ñ');
  }
  expect(toVnNoSign('ê\u0301 ẹ\u0302')).toBe('e e');
  const tones = ['', '\u0300', '\u0301', '\u0309', '\u0303', '\u0323'];
  // Gives 12 groups of six, each vowel without a tone and then with the five tone marks.
  const vowels = Array.from('aăâeêioôơuưy', (vowel) => tones.map((tone) => vowel + tone).join(''));
  expect(toVnNoSign(vowels.join(' '))).toBe(Array.from('aaaeeiooouuy', (vowel) => vowel.repeat(6)).join(' '));
  expect([isVietnamese('hue\u0302'), isVietnamese('hue ñ')]).toEqual([true, false]);
});

test('a hash tag name contains only letters, digits and "_"', () => {
  expect('Hà_Nội_ý1! x'.match(REGEX_HASH_TAG_NAME)).toEqual(['Hà_Nội_ý1']);
  expect('!a'.match(REGEX_HASH_TAG_NAME)).toBeNull();
});

test('shows mentions by name, and drops those without a name', () => {
  const contacts = Map<string, Contact>({ lan: { id: 'lan', phoneNumber: '+841', name: 'Lan', isFriend: true } });
  const phoneBook = Map([['+841', { phoneNumber: '+841', firstName: 'Chị', lastName: 'Lan' }]]);
  // The tag for "x" has no name and "!" is no valid tag, so both vanish and must still shift the
  // display positions of what follows.
  const content = `a${encodePeopleTag({ id: 'x' })} b${encodePeopleTag({ id: 'lan', name: 'L' })}${encodePeopleTag({ id: 'minh', name: 'Trần Minh' })}\u0080!\u0081.`;

  const { text, tagInfos } = extractPeopleTags(content, contacts, phoneBook);

  expect(text).toBe('a bChị LanTrần Minh.');
  expect(tagInfos?.map(({ id, name, isFriend }) => ({ id, name, isFriend }))).toEqual([
    { id: 'lan', name: 'Chị Lan', isFriend: true },
    { id: 'minh', name: 'Trần Minh', isFriend: false },
  ]);
  for (const { name, tagText, start, end, displayStart, displayEnd } of tagInfos!) {
    expect(content.slice(start, end)).toBe(tagText);
    expect(text?.slice(displayStart, displayEnd)).toBe(name);
  }
});

test('the number of a text never changes, because colours depend on it', () => {
  // Only the shift wraps to 32 bits, the additions don't, so results can lie below -2^31. Forcing
  // the sum to 32 bits would change the second number.
  expect(['abc', 'Hà Nội mùa thu', ''].map(hashStringToNumber)).toEqual([193485963, -4465593995, 0]);
});

test('keeps only the languages of the build, the primary one first', () => {
  const table = { en: 1, km: 2, vi: 3 };
  expect(Object.entries(filterLocalizedStrings(table, 'vi', ['en']))).toEqual([
    ['vi', 3],
    ['en', 1],
  ]);
  // Without a list of other languages, none is dropped.
  expect(Object.keys(filterLocalizedStrings(table, 'vi'))).toEqual(['vi', 'en', 'km']);
  expect(filterLocalizedStrings(table, 'fr', ['en'])).toBe(table);
});

test('treats the text "null" as blank where the service may send it', () => {
  expect([' NULL ', ' ', undefined, {} as never, 'nullable'].map(isBlankOrNull)).toEqual([true, true, true, true, false]);
});

test('hostile texts are processed in linear time', () => {
  const texts = [' ', ' +1', 'http://', 'a\u0301\u0323\u0301', '\u0080', ':-', 'facebook.com/aa/', 'a&v=aaaaaaaaaaa'];
  const start = process.cpuUsage();
  for (const part of texts) {
    // Each text has about 300,000 code units, where quadratic matching would far exceed the limit
    // shared by all the calls.
    const text = `watch?${part.repeat(300_000 / part.length)} `;
    parseText(text);
    smileyToEmoji(text);
    toVnNoSign(text);
    extractPeopleTags(text, null, null);
    getYoutubeCode(text);
    getFacebookCode(text);
  }
  getFacebookCode(`${'facebook.com/posts/'.repeat(3000)}\n`);
  // in µs, without the time that other processes take
  expect(process.cpuUsage(start).user).toBeLessThan(3_000_000);
});
