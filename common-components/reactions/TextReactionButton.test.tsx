/*
 * Checks, for reactions with and without a label of their own, what the button shows and what a
 * press does. Each row is drawn afresh with two mock callbacks, so the test can tell sending the
 * reaction from asking for the selector. HATE has no override here and falls back to the common
 * string, while LOVE shows the given `loveString`.
 */
import { act } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import type { ReactionType } from 'zelto-app-base/model/domain';
import { setLanguage } from 'zelto-app-base/strings/language';
import { TextReactionButton } from './TextReactionButton';

beforeEach(() => setLanguage('vi'));

it.each<[ReactionType | undefined, string, 'sends' | 'asks']>([
  [undefined, 'Thích', 'asks'],
  ['NEUTRAL', 'Thích', 'asks'],
  ['DISLIKE', 'Thích', 'asks'],
  ['HATE', 'Phẫn nộ', 'sends'],
  ['LOVE', 'Hay quá', 'sends'],
])('after %s, shows "%s" and %s on a press', async (reaction, text, outcome) => {
  const send = vi.fn();
  const ask = vi.fn();
  const { container, draw } = newDrawing();
  // only elements in the document can be measured
  document.body.append(container);
  draw(
    <TextReactionButton reaction={reaction} loveString="Hay quá" onSelectReaction={send} onRequestOpenReactionSelector={ask} />,
  );
  expect(container.textContent).toBe(text);
  const button = container.querySelector<HTMLElement>('[role=button]')!;
  expect(button.getAttribute('aria-pressed')).toBe(String(outcome === 'sends'));
  // The selector is requested only after an awaited measurement, so the press needs an async
  // `act`.
  await act(async () => button.click());
  expect(send.mock.calls).toEqual(outcome === 'sends' ? [[reaction]] : []);
  expect(ask).toHaveBeenCalledTimes(outcome === 'asks' ? 1 : 0);
});
