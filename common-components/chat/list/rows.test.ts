/*
 * Checks the rows of `createRows` by their keys, from oldest to newest, and that a key outlives a
 * change of the message's id.
 */
import { expect, test } from 'vitest';
import type { MessageIndexEntry } from 'zelto-app-base/model/records';
import { createRows, keyOfRow } from './rows';

const entry = (id: string, type: MessageIndexEntry['type'] = 'message') => ({ id, type, time: 0 });

/** Newest first. "b" has replies, so it also has a row of its own. */
const INDEX = [entry('c'), entry('b', 'thread'), entry('b'), entry('a')];

// The number in the last key counts the entries without the one moved to the end: 4 normally, 3
// while `a` or `b` is replied to.
test.each([
  ['an unloaded thread', { index: undefined }, []],
  ['an empty thread', { index: [] }, ['last-row-id:0:true']],
  ['a list behind another screen', { lastMessageId: 'c', active: false }, ['a', 'b', 'thread:b', 'c', 'last-row-id:c:4:false']],
  ['a reply to a message with replies', { replyingRootId: 'b' }, ['a', 'b', 'c', 'thread:b', 'last-row-id:3:true']],
  ['a reply to a message without replies', { replyingRootId: 'a' }, ['b', 'thread:b', 'c', 'a', 'last-row-id:3:true']],
  ['a reply in another list', { replyingRootId: 'x' }, ['a', 'b', 'thread:b', 'c', 'last-row-id:4:true']],
])('rows for %s', (_what, listed, keys) => {
  // `listed` is spread last, so its explicit `index: undefined` replaces `INDEX`.
  expect(createRows({ index: INDEX, active: true, ...listed }).map(keyOfRow)).toEqual(keys);
});

test('a message keeps its row when the service changes its id', () => {
  const rows = [
    { ...entry('a'), sentAs: 'message-1' },
    { ...entry('b', 'thread'), sentAs: 'message-2' },
  ];
  expect(rows.map(keyOfRow)).toEqual(['message-1', 'thread:message-2']);
});
