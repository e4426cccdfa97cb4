import { expect, it, vi } from 'vitest';
import { newDrawing } from '../../e2e/drawn';
import { CardPager } from './CardPager';
import { CARD_TYPE_FEED } from './deck';

const drawCard = vi.hoisted(() => vi.fn(() => null));
vi.mock('common-components/posts/FeedCard', () => ({ FeedCard: drawCard }));

it('draws a card again when the screen comes and goes, and not for what happens around it', () => {
  const { draw } = newDrawing();
  const data = [{ id: 'p', type: CARD_TYPE_FEED }] as const;
  const turn = (active: boolean) => {
    drawCard.mockClear();
    const onEvent = () => undefined;
    const events = { onChangeIndex: onEvent, onSwipeStart: onEvent, onTurning: onEvent, onEndReached: onEvent };
    draw(<CardPager {...{ data, active, ...events }} componentId="HOME_PAGE" onBarHeightChange={onEvent} />);
    return drawCard.mock.calls.length;
  };
  expect([turn(true), turn(true), turn(false)]).toEqual([1, 0, 1]);
});
