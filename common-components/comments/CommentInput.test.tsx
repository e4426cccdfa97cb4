import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { postCommentOfForm, takeBackComments } from 'zelto-app-base/comments/drafts';
import { changeValue } from 'zelto-app-base/forms/state';
import { store } from 'zelto-app-base/store/store';
import { CommentInput } from './CommentInput';

vi.mock('zelto-app-base/comments/posting', () => ({ postComment: () => async () => ({ id: 'c1' }) }));

function drawInput() {
  const { container, draw, clear } = newDrawing();
  draw(
    <Provider store={store}>
      <CommentInput id="p1" />
    </Provider>,
  );
  const field = () => container.querySelector<HTMLElement>('[contenteditable]')!;
  const write = (text: string) =>
    act(() => {
      field().textContent = text;
      field().dispatchEvent(new Event('input', { bubbles: true }));
    });
  const send = () => container.querySelector<HTMLElement>('[aria-label="Gởi"]')!;
  return { clear, field, write, send };
}

it('continues a comment on every open screen of its post, and clears it everywhere when it is sent', async () => {
  vi.useFakeTimers();
  setReduxContext({ changeFormValue: changeValue, postComment: postCommentOfForm, takeBackComments }, store);
  const below = drawInput();
  below.write('chưa');
  act(() => vi.advanceTimersByTime(1000));
  const above = drawInput();
  above.write('chưa xong');
  act(() => vi.advanceTimersByTime(1000));
  expect(below.field().textContent).toBe('chưa xong');
  await act(async () => above.send().click());
  expect(below.field().textContent).toBe('');
  expect(below.send().getAttribute('aria-disabled')).toBe('true');
  below.clear();
  expect(drawInput().field().textContent).toBe('');
});
