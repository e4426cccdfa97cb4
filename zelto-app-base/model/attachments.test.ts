/*
 * Feeds raw attachments, links and posts through the attachment and media code helpers and
 * compares the results with literal values. The refining tests follow a list from its raw form to
 * what components draw: unreadable entries drop out, codes and providers are read from addresses,
 * and repeats go. The others cover selection by type, validity and link parsing.
 */
import { expect, test } from 'vitest';
import {
  getAudioFromAttachments,
  getFeedFromAttachments,
  getImageFromAttachments,
  getLivecamFromAttachments,
  getMediaFromAttachments,
  isValidAttachments,
  isValidFeedInfo,
  refineAttachments,
} from './attachments';
import { configs } from './configs';
import { getFileExtension, getMediaTypeFromMimeType, getMediaUri, getVideoCode, lengthenYoutubeLinks } from './mediaCodes';
import type { Attachment } from './records';

const YOUTUBE = 'https://www.youtube.com/watch?v=dQw4w9WgXcQ';

test('refined attachments have a type, a duration and a media code, without duplicates', () => {
  // The first three entries all lead to the code m1, so only the first stays. The last one names
  // m1 too, but it already has a provider, so its key is its url. It has none, and entries without
  // a key skip the duplicate check, as the two feeds do.
  const attachments: Attachment[] = [
    { mediaCode: 'm1', timeMs: 5000, type: 'video' },
    { mediaCode: 'm1' },
    { url: getMediaUri('m1')! },
    { url: getMediaUri('m2')! },
    { url: YOUTUBE, type: 'web' },
    { url: 'https://youtu.be/dQw4w9WgXcQ' },
    { url: 'https://vek.vn/a.jpg' },
    { url: 'https://vek.vn/a.jpg' },
    { feedId: 'p1', type: 'feed' },
    { feedId: 'p1', type: 'feed' },
    { mediaCode: 'm1', provider: 'zelto', playableDuration: 700, type: 'audio' },
  ];
  const post = { id: 'p', attachments };
  const refined = refineAttachments(post);

  // toEqual ignores undefined properties, so the ratio and playableDuration that are set to
  // undefined need no mention here.
  expect(refined).toEqual({
    id: 'p',
    attachments: [
      { mediaCode: 'm1', timeMs: 5000, playableDuration: 5000, type: 'video', provider: 'zelto' },
      { url: getMediaUri('m2'), mediaCode: 'm2', type: 'image', provider: 'zelto' },
      { url: YOUTUBE, mediaCode: 'dQw4w9WgXcQ', type: 'video', provider: 'youtube' },
      { url: 'https://vek.vn/a.jpg', type: 'image' },
      { feedId: 'p1', type: 'feed' },
      { feedId: 'p1', type: 'feed' },
      { mediaCode: 'm1', provider: 'zelto', playableDuration: 700, type: 'audio' },
    ],
  });
  // A second pass must change nothing. Both m1 entries now have a provider and no url, so neither
  // counts as a repeat of the other.
  expect(refineAttachments(refined)).toEqual(refined);
  const bare = { id: 'p', attachments: [] };
  // With an empty list the same object comes back, not a copy.
  expect(refineAttachments(bare)).toBe(bare);
});

// A value that isn't an array gives an empty list, while one unreadable entry costs only itself:
// of the six in the last row, just 'a' survives.
test.each([
  ['a.jpg', []],
  [{}, []],
  [[null, { url: 5 }, { mediaCode: {} }, { url: 'b', coverUrl: 7 }, { url: 'c', mimeType: {} }, { url: 'a' }], ['a']],
])('leaves out invalid attachments: %j', (attachments, urls) => {
  const refined = refineAttachments({ attachments: attachments as Attachment[] });
  expect(refined.attachments!.map(({ url }) => url)).toEqual(urls);
});

// Both limits, 0.1 and 10, are allowed. A ratio outside them is dropped, not moved to the nearest
// limit.
test.each([
  [0.1, 0.1],
  [10, 10],
  [0.00001, undefined],
  [1e9, undefined],
  [-1.5, undefined],
  ['tall', undefined],
])('a picture with ratio %s is drawn with ratio %s', (ratio, expected) => {
  const { attachments } = refineAttachments({ attachments: [{ url: 'a', ratio } as Attachment] });
  expect(attachments![0]!.ratio).toBe(expected);
});

test('finds attachments by type, and sorts media by their order', () => {
  const attachments: Attachment[] = [
    { type: 'image' },
    { type: 'video', mediaCode: 'm1', order: 2 },
    { url: 'a', order: 1 },
    { type: 'sticker', url: 'b' },
    { type: 'dynamic_image', url: 'c' },
    { type: 'feed', feedId: 'p1' },
    { type: 'chatcam', streamerId: 'lan' },
    { type: 'audio', mediaCode: 'm2' },
  ];
  // The first image has no url, so the search passes it by. The entry without a type counts as an
  // image and is found.
  expect(getImageFromAttachments(attachments)).toBe(attachments[2]);
  expect(getFeedFromAttachments(attachments)).toBe(attachments[5]);
  expect(getLivecamFromAttachments(attachments)).toBe(attachments[6]);
  expect(getAudioFromAttachments(attachments)).toEqual([attachments[7]]);
  // The entry without an order comes before orders 1 and 2. The video qualifies by its media code
  // alone.
  expect(getMediaFromAttachments(attachments)).toEqual([attachments[4], attachments[2], attachments[1]]);
  expect([getMediaFromAttachments([]), getImageFromAttachments(null)]).toEqual([null, null]);
  expect([isValidAttachments(null), isValidAttachments(null, false)]).toEqual([true, false]);
  // One data: address is enough to fail the list, even if it is only a cover.
  expect(isValidAttachments([{ url: 'a' }, { coverUrl: 'data:image/png' }])).toBe(false);
});

// Vitest spreads rows into arguments only if all of them are arrays, so the plain string keeps the
// other two whole. Spread, [null] would arrive as null, which counts as valid.
test.each(['a.jpg', [null], [{ url: 5 }]])('rejects invalid attachments: %j', (attachments) => {
  expect(isValidAttachments(attachments as never)).toBe(false);
});

// A bare code of 11 characters is enough for YouTube, but one of 10 is not. The delivery address
// without a code after it stays unknown.
test.each([
  [YOUTUBE, 'youtube', 'dQw4w9WgXcQ'],
  ['https://m.youtube.com/watch?list=a&v=dQw4w9WgXcQ&t=1s', 'youtube', 'dQw4w9WgXcQ'],
  ['htt://youtu.be/dQw4w9WgXcQ', 'youtube', 'dQw4w9WgXcQ'],
  ['dQw4w9WgXcQ', 'youtube', 'dQw4w9WgXcQ'],
  ['https://youtu.be/dQw4w9WgXcQ?t=1', 'unknown', null],
  ['watch?v=dQw4w9WgXc', 'unknown', null],
  [`${configs.mediaCdnUrl}a/b`, 'zelto', 'b'],
  [configs.mediaCdnUrl, 'unknown', null],
  ['', 'unknown', null],
])('%s is from %s with the code %s', (link, provider, code) => {
  expect(getVideoCode(link)).toEqual({ link, provider, code });
});

test('replaces a short YouTube link by the long one if it has a start time', () => {
  // Only the first link has t=43. Its other parameter is kept, and its question mark becomes &
  // because v now comes first.
  const text = lengthenYoutubeLinks('Xem https://youtu.be/dQw4w9WgXcQ?si=a-B&t=43 và https://youtu.be/dQw4w9WgXcQ nhé');
  expect(text).toBe('Xem https://www.youtube.com/watch?v=dQw4w9WgXcQ&si=a-B&t=43 và https://youtu.be/dQw4w9WgXcQ nhé');
});

test('detects the media type and the file extension', () => {
  expect(['video/mp4', 'image/png', null].map(getMediaTypeFromMimeType)).toEqual(['video', 'image', 'image']);
  expect(['https://a.b/clip.mp4?x=1', 'photo', 'a/'].map(getFileExtension)).toEqual(['.mp4?', 'photo', null]);
});

test('a deleted or empty post is not valid', () => {
  const owner = { id: 'lan' };
  // Only undefined counts as missing content, so an empty title or an empty list is enough for a
  // post with an owner.
  expect(
    [{ owner, title: '' }, { owner, attachments: [] }, { owner }, { title: 'a' }, { owner, title: 'a', error: true }].map(
      isValidFeedInfo,
    ),
  ).toEqual([true, true, false, false, false]);
});
