/*
 * Checks how texts are split into plain strings and special parts, one text per case, including
 * input that looks special but must stay plain. A last test loads the parser again as on an
 * iPhone, where emoji aren't split off.
 */
import { expect, it, vi } from 'vitest';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { parseRichText, type RichTextPart } from './parse';

/**
 * Encoded into the texts and expected back from them, so the cases also cover the way through
 * encoding and decoding.
 */
const MINH = { id: 'minh', name: 'Minh', type: 'people' } as const;
const minh = encodePeopleTag(MINH);
const tag: RichTextPart = { type: 'tag', tagInfo: MINH };
const phone = (phoneNumber: string): RichTextPart => ({ type: 'phoneNumber', phoneNumber });
const link = (url: string, text = url): RichTextPart => ({
  type: 'link',
  text,
  url,
  schema: /^\w+:/.exec(url)![0].toLowerCase(),
});

// Each row is a text followed by its expected parts. Double spaces are intended: in `vui :)` one
// is typed and one is added before the emoji. A mention without its closing character stays text,
// one that holds `null` disappears, and one with fields of the wrong type yields empty data.
it.each<[string, ...RichTextPart[]]>([
  ['chỉ có chữ', 'chỉ có chữ'],
  [`chào${minh}${minh}!`, 'chào ', tag, ' ', tag, '!'],
  ['gọi 0901234567 nhé', 'gọi ', phone('0901234567'), ' nhé'],
  ['gọi 0901234567\nnhé', 'gọi ', phone('0901234567'), ' \nnhé'],
  ['phone:*21*0900000009# phone:tí nữa', 'phone:*21*0900000009# phone:tí nữa'],
  ['năm 2027, 123 456', 'năm 2027, 123 456'],
  ['#ĐàLạt! # #ý', { type: 'hashtag', text: '#ĐàLạt' }, '! # ', { type: 'hashtag', text: '#ý' }],
  ['HTTPS://a.vn/x?y=1, lan@a.vn', link('HTTPS://a.vn/x?y=1'), ', ', link('mailto:lan@a.vn', 'lan@a.vn')],
  ['https://a.vn/x\u200b', link('https://a.vn/x', 'https://a.vn/x\u200b')],
  ...['https://a.vn/x:3/(Y)', 'https://a.vn/🌸/b'].map((url): [string, ...RichTextPart[]] => [url, link(url)]),
  ['phone:tí nữa emj:c', 'phone:tí nữa emj:c'],
  ['mai đi.la cà javascript:alert(1)', 'mai đi.la cà javascript:alert(1)'],
  ['vui :) :))', 'vui  ', { type: 'emoji', emojiChar: '😃' }, '  ', { type: 'emoji', emojiChar: '😂' }],
  ...['🇻🇳', '👍🏻', '❤️', '👨‍👩‍👧', '👩🏽‍❤️‍👨🏻', '☀'].map((emojiChar): [string, ...RichTextPart[]] => [
    `a${emojiChar}5`,
    'a ',
    { type: 'emoji', emojiChar },
    '5',
  ]),
  [`${encodePeopleTag({ id: 'a' }).slice(0, -1)} b`, `${encodePeopleTag({ id: 'a' }).slice(0, -1)} b`],
  [`\u0080${btoa('null')}\u0081 b`, ' b'],
  [`\u0080${btoa('{"id":5,"name":{}}')}\u0081`, { type: 'tag', tagInfo: {} }],
])('%j', (content, ...parts) => {
  expect(parseRichText(content)).toEqual(parts);
});

it('leaves emoji in the text on iPhones, which draw them correctly', async () => {
  // The parser decides while it loads whether its matcher knows emoji. So the modules are reset
  // and the device is set before the import; the `parseRichText` imported at the top wouldn't
  // notice.
  vi.resetModules();
  vi.stubGlobal('phoneTest', { device: { os: 'ios' } });
  const { parseRichText: parseOnIos } = await import('./parse');
  vi.unstubAllGlobals();
  expect(parseOnIos('a 😀 b')).toEqual(['a 😀 b']);
});
