/*
 * Checks how CardPager redraws cards, reports the current card and asks for more posts. FeedCard
 * is replaced by a mock that draws nothing, so that its calls can be counted.
 */
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { CardPager, type CardPagerProps } from './CardPager';
import { CARD_TYPE_END, CARD_TYPE_FEED } from './deck';

/**
 * `vi.mock` runs before the imports, so the function it uses has to be hoisted too.
 */
const drawCard = vi.hoisted(() => vi.fn(() => null));
vi.mock('common-components/posts/FeedCard', () => ({ FeedCard: drawCard }));

const POSTS = ['p', 'q'].map((id) => ({ id, type: CARD_TYPE_FEED }) as const);
const onEvent = () => undefined;
const PROPS: CardPagerProps = {
  data: POSTS,
  active: true,
  componentId: 'HOME_PAGE',
  onChangeIndex: onEvent,
  onSwipeStart: onEvent,
  onTurning: onEvent,
  onEndReached: onEvent,
  onBarHeightChange: onEvent,
};

it('draws a card again when the screen opens or closes, but not for other changes', () => {
  const { draw } = newDrawing();
  // Made once, so that the second turn passes the same array and leaves nothing to redraw.
  const data = POSTS.slice(0, 1);
  const turn = (active: boolean) => {
    drawCard.mockClear();
    draw(<CardPager {...PROPS} {...{ data, active }} />);
    return drawCard.mock.calls.length;
  };
  expect([turn(true), turn(true), turn(false)]).toEqual([1, 0, 1]);
});

it('reports the next card when the current one is removed', () => {
  vi.useFakeTimers();
  const { draw } = newDrawing();
  const seen: string[] = [];
  for (const data of [POSTS, POSTS.slice(1)]) {
    draw(<CardPager {...PROPS} data={data} onChangeIndex={(_index, { id }) => seen.push(id)} />);
    // Runs the delayed report. The pager looks for a successor only after it has reported a card.
    vi.runAllTimers();
  }
  vi.useRealTimers();
  expect(seen).toEqual(['p', 'q']);
});

it('asks for more when the end is near, even if a late page brought only one post', () => {
  const { draw } = newDrawing();
  const onEndReached = vi.fn();
  const end = { id: 'end', type: CARD_TYPE_END } as const;
  // Repeating the single end card must not ask again; growing to two entries must.
  for (const data of [[end], [end], [POSTS[0]!, end]]) draw(<CardPager {...PROPS} {...{ data, onEndReached }} />);
  expect(onEndReached).toHaveBeenCalledTimes(2);
});
