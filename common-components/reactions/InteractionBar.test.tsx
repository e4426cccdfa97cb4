/*
 * Draws the interaction bar for posts put straight into the real store, then checks the text it
 * shows. One test opens the reaction popup through the heat, the other feeds in reaction names
 * that also exist on plain objects.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it } from 'vitest';
import { newDrawing } from 'common-components/testing';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { PostInfo } from 'zelto-app-base/model/records';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { store } from 'zelto-app-base/store/store';
import { commonHints } from 'zelto-app-base/strings/common';
import { InteractionBar } from './InteractionBar';

/**
 * The store is shared by all cases, so each needs its own id. Fields in `post` override the
 * defaults, and the heat of 66 is what appears as "66°".
 */
function open(id: string, reactions: string[], post: Partial<PostInfo>) {
  const topic = { id: 't', reactions: reactions as ReactionType[] };
  store.dispatch(updateFeedInfos([{ id, owner: { id: 'lan' }, topic, heat: 66, ...post }]));
  const { container, draw } = newDrawing();
  document.body.append(container);
  draw(
    <Provider store={store}>
      <InteractionBar id={id} />
    </Provider>,
  );
  return container;
}

it.each([
  [['LOVE', 'HAHA'], true],
  [[], false],
])(
  'offers the other reactions of the topic, %j, after a tap on the heat of a post, if there are any',
  async (types, isOffered) => {
    // The user has already reacted in both cases, because the popup does not open without an own
    // reaction. Only the list of types differs.
    const bar = open(`heat-${isOffered}`, types, { interact: { lastReaction: 'LOVE' } });
    const heat = [...bar.querySelectorAll<HTMLElement>('[role=button], button')].find(({ textContent }) => textContent === '66°');
    // Opening waits for a measurement, so the async `act` is needed to let it finish before the
    // check.
    await act(async () => heat!.click());
    expect(bar.textContent?.includes(commonHints.selectReactionHint)).toBe(isOffered);
  },
);

it('shows no count for reactions named like inherited object properties', () => {
  // Looking up `constructor` carelessly in the counts would find an inherited function instead of
  // a number.
  const bar = open('hostile', ['constructor', '__proto__', 'LOVE'], { reactions: { LOVE: 3 } });
  expect(bar.textContent).toContain('3');
  expect(bar.textContent).not.toContain('NaN');
});
