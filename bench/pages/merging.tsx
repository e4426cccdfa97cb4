// Merges a page of messages into a long conversation, then a single message, and measures the time of each.
import { addMessages, appendMessage } from 'zelto-app-base/chat/actions';
import { messageStateReducer } from 'zelto-app-base/chat/messages/state';
import type { ChatMessageWire } from 'zelto-app-base/model/records';

/**
 * A missing parameter counts as 0, which gives an empty conversation or an empty page.
 */
const query = new URLSearchParams(location.search);
const length = Number(query.get('length'));
const added = Number(query.get('added'));
const ROUNDS = 25;

/**
 * Shared by all calls of `write`, so ids are never repeated and each message is a second later
 * than the one before.
 */
let written = 0;

/** Newest first, as sent by the service. */
function write(count: number, conversationId: string): ChatMessageWire[] {
  const messages = Array.from({ length: count }, (): ChatMessageWire => {
    written += 1;
    return {
      id: `message ${written} of the service`,
      conversationId,
      ownerId: written % 3 ? 'minh' : 'lan',
      type: 'user',
      status: 'delivered',
      text: `Tối nay cả nhóm đi ăn phở nhé, ${written} người!`,
      createdTimeMs: 1_700_000_000_000 + written * 1000,
      seenUsers: [
        { id: 'minh', ageInMs: 60_000 },
        { id: 'lan', ageInMs: 60_000 },
      ],
    };
  });
  // They are created oldest first: a count of 3 creates 1, 2, 3 and returns 3, 2, 1.
  return messages.toReversed();
}

function time(change: () => void): number {
  const start = performance.now();
  change();
  return performance.now() - start;
}

declare global {
  /** In ms, one value per round. */
  var mergeTimes: { page: number[]; single: number[] };
}

const CONVERSATION = 'hoi-me-an';
const page = (count: number) => addMessages({ threadId: CONVERSATION, messages: write(count, CONVERSATION) });
/**
 * Every round starts from this state and drops its result, so the conversation stays equally long.
 * This relies on the reducer leaving its input unchanged.
 */
const loaded = messageStateReducer(undefined, page(length));

const times: typeof mergeTimes = { page: [], single: [] };
for (let round = 0; round < ROUNDS; round += 1) {
  // Created outside the timed function, so that only the merging counts. With a length of 1000 and
  // 20 added, the first page holds messages 1001 to 1020, and the single one is 1021.
  const many = page(added);
  times.page.push(time(() => messageStateReducer(loaded, many)));
  const single = appendMessage(write(1, CONVERSATION)[0]);
  times.single.push(time(() => messageStateReducer(loaded, single)));
}
// Set after the last round, so whoever finds it has all the values.
globalThis.mergeTimes = times;
