/*
 * Checks which links `findPasted` reports when a text changes from `before` to `text`, and whether
 * they make up the whole text.
 */
import { expect, it } from 'vitest';
import { findPasted } from './pasting';

const PAGE = 'https://vnexpress.net/cho-hoa.html';
const OTHER = 'https://tuoitre.vn/a.htm';
const VIDEO = 'https://www.youtube.com/watch?v=aqz-KE-bpKQ';
const video = { type: 'video', provider: 'youtube', mediaCode: 'aqz-KE-bpKQ', url: VIDEO };

// Each row holds a name, the text before, the text after and the expected result. The typed
// address grows by one character, fewer than the five that count as a paste. The removed page is
// ignored for another reason: it already occurs in the text before.
it.each([
  ['a single page, whose address can be removed from the text', '', PAGE, { link: PAGE, isAll: true }],
  ['a page within a text', 'Xem ', `Xem ${PAGE}`, { link: PAGE, isAll: false }],
  ['two pages, of which only one can be attached', '', `${PAGE} ${OTHER}`, { link: PAGE, isAll: false }],
  ['a page beside a video', '', `${VIDEO} ${PAGE}`, { link: PAGE, isAll: false }],
  ['a video alone', '', VIDEO, { videos: [video], isAll: true }],
  ['a video pasted after a page that was typed before', OTHER, `${OTHER} ${VIDEO}`, { videos: [video], isAll: false }],
  ['text after a page that was removed again', `Xem ${PAGE}`, `Xem ${PAGE} thương`, {}],
  ['a link to a file, which stays in the text', '', 'ftp://a.vn/b.zip', {}],
  ['a typed address', PAGE.slice(0, -1), PAGE, {}],
  ['text and a phone number', '', 'Gọi 0912345678', {}],
])('detects %s', (_, before, text, found) => {
  expect(findPasted(text, before)).toEqual(found);
});
