/*
 * Checks that `keepReadable` cuts arrays nested 6000 deep out of a message without losing its
 * other fields or the next message.
 */
import { expect, it } from 'vitest';
import { keepReadable } from './chatRecords';

it('drops endlessly nested data and keeps the records beside it', () => {
  const attachments = JSON.parse(`${'['.repeat(6000)}${']'.repeat(6000)}`);
  const { messages } = keepReadable({
    messages: [
      { id: 'a', text: 'Chào', attachments },
      { id: 'b', text: 'Alo' },
    ],
  });
  expect(messages.map(({ id, text }) => [id, text])).toEqual([
    ['a', 'Chào'],
    ['b', 'Alo'],
  ]);
  // JSON.stringify recurses, so nesting left in place could exhaust the stack.
  expect(() => JSON.stringify(messages)).not.toThrow();
});
