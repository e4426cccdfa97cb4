/*
 * Checks how a record is condensed into the counts shown below it, and that repeated calls return
 * the identical object.
 */
import { expect, it } from 'vitest';
import type { PostInfo } from 'zelto-app-base/model/records';
import { selectReactionInfo } from './selectors';

const shared = { id: 'p', interact: { reactions: { SHARE: 1 } }, reactions: { LIKE: 2, SHARE: 3 } } as const;
const topic: PostInfo = { id: 'p', heat: 40, topic: { id: 't', reactions: ['LOVE'] }, reactions: {} };

it.each([
  [undefined, { totalReplys: 0, numberOfReplys: 0, numberOfShares: 0, reaction: 'NEUTRAL', shared: false }],
  [
    { id: 'c', numberOfReplys: 2 },
    { numberOfReplys: 2, numberOfShares: 0, reaction: 'NEUTRAL', shared: false },
  ],
  [shared, { numberOfShares: 3, reactions: shared.reactions, shared: true }],
  [topic, { heat: 40, reaction: 'NEUTRAL', reactions: {}, reactionMap: ['LOVE'], shared: false }],
])('summarizes the reactions of %j as %j', (record, info) => {
  // `toEqual` ignores undefined fields, so the expected objects leave out what a record lacks.
  expect(selectReactionInfo(record)).toEqual(info);
  // Identity matters to subscribers: a new object on every call would look like a change.
  expect(selectReactionInfo(record)).toBe(selectReactionInfo(record));
});
