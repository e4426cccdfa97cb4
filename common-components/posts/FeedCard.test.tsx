/*
 * Draws whole cards against the real store and checks which of their states is visible: empty,
 * loaded, deleted, and with or without a bar for writing. The bar depends on the home page's form,
 * the session and the card's props, so the tests change these one at a time. Parts that load
 * lazily have to settle before the input can be found.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { FORM_HOME_PAGE, getCommentFormId } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { PostInfo } from 'zelto-app-base/model/records';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import type { StoreAction } from 'zelto-app-base/store/types';
import { setLanguage } from 'zelto-app-base/strings/language';
import { FeedCard, type FeedCardProps } from './FeedCard';

/**
 * Wrapped in `act`, so the card has redrawn by the time the next line reads it.
 */
const dispatch = (action: StoreAction) => act(() => void store.dispatch(action));

beforeEach(() => {
  setLanguage('en');
  dispatch(resetGlobal());
  setReduxContext({}, store);
});

const owner = { id: 'minh', name: 'Trần Minh' };
/**
 * The fields come last, so a test can replace the owner or title.
 */
const hold = (fields: Partial<PostInfo>) => dispatch(updateFeedInfos([{ id: 'p', owner, title: 'Phở', ...fields }]));

function open(props?: Partial<FeedCardProps>) {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <FeedCard id="p" {...props} />
    </Provider>,
  );
  return container;
}

/** Which bar is shown below the comments. */
function barOf(container: HTMLElement): string | undefined {
  // The input is looked for first. The login bar is recognised only by its text.
  if (container.querySelector('[contenteditable], textarea, input')) return 'input';
  return /login to write/i.test(container.textContent ?? '') ? 'login' : undefined;
}

it('appears when its post is loaded, and says when it was deleted', () => {
  const card = open();
  expect(card.textContent).toBe('');
  hold({});
  expect(card.textContent).toContain('Phở');
  hold({ error: true });
  expect(card.textContent).toBe('Content not found');
});

// The post is gone from the start, but its comment form holds a text. The bar stays just as long
// as that text does: emptying the message removes it.
it('keeps the bar with a text that the user was writing when the post was deleted', async () => {
  hold({ error: true });
  dispatch(changeValue(getCommentFormId('p'), 'message', 'Ngon quá'));
  const card = open();
  // Waits for the input's lazily imported code, without which there is no editable element yet.
  await act(() => vi.dynamicImportSettled());
  expect(card.querySelector('[contenteditable]')?.textContent).toBe('Ngon quá');
  dispatch(changeValue(getCommentFormId('p'), 'message', ''));
  expect(barOf(card)).toBeUndefined();
});

it('has an input bar only while the user is on it and signed in', async () => {
  hold({});
  const card = open();
  expect(barOf(card)).toBeUndefined();
  // The home page's form names the card the user is on, which focuses it without the `focused`
  // prop.
  dispatch(changeValue(FORM_HOME_PAGE, 'pageId', 'p'));
  expect(barOf(card)).toBe('login');
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  await act(() => vi.dynamicImportSettled());
  expect(barOf(card)).toBe('input');
  dispatch(changeValue(FORM_HOME_PAGE, 'pageId', null));
  expect(barOf(card)).toBeUndefined();
  // The form no longer names a page here, so these cards are focused by their prop alone. Being
  // inactive or hiding the input outweighs that.
  expect(barOf(open({ focused: true }))).toBe('input');
  expect(barOf(open({ focused: true, active: false }))).toBeUndefined();
  expect(barOf(open({ focused: true, commentInputHidden: true }))).toBeUndefined();
});
