import { expect, it } from 'vitest';
import { findPasted } from './pasting';

const PAGE = 'https://vnexpress.net/cho-hoa.html';
const OTHER = 'https://tuoitre.vn/a.htm';
const VIDEO = 'https://www.youtube.com/watch?v=aqz-KE-bpKQ';
const video = { type: 'video', provider: 'youtube', mediaCode: 'aqz-KE-bpKQ', url: VIDEO };

it.each([
  ['a page alone, whose address the text does without', '', PAGE, { link: PAGE, isAll: true }],
  ['a page among words', 'Xem ', `Xem ${PAGE}`, { link: PAGE, isAll: false }],
  ['two pages, of which only one can be attached', '', `${PAGE} ${OTHER}`, { link: PAGE, isAll: false }],
  ['a page beside a video', '', `${VIDEO} ${PAGE}`, { link: PAGE, isAll: false }],
  ['a video alone', '', VIDEO, { videos: [video], isAll: true }],
  ['a video below a page that was written', OTHER, `${OTHER} ${VIDEO}`, { videos: [video], isAll: false }],
  ['words after a page that was taken off again', `Xem ${PAGE}`, `Xem ${PAGE} thương`, {}],
  ['an address of files, which stays in the text', '', 'ftp://a.vn/b.zip', {}],
  ['an address typed by hand', PAGE.slice(0, -1), PAGE, {}],
  ['words and a phone number', '', 'Gọi 0912345678', {}],
])('knows %s', (_, before, text, found) => {
  expect(findPasted(text, before)).toEqual(found);
});
