/*
 * Checks how the input bar and the stored drafts work together when comments fail, are sent or are
 * open on several screens. Only posting is replaced; the text travels through the real store and
 * the real draft actions. Both tests use the post 'p1', so each ends by checking that a newly
 * drawn bar is empty.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { changeComment, postWrittenComment, takeBackComment } from 'zelto-app-base/comments/drafts';
import { changeValue } from 'zelto-app-base/forms/state';
import { store } from 'zelto-app-base/store/store';
import { CommentInput } from './CommentInput';

/**
 * vi.mock is moved above the imports, so the function it uses has to be hoisted too. By default a
 * post succeeds with an id.
 */
const post = vi.hoisted(() => vi.fn<() => Promise<object | undefined>>(async () => ({ id: 'c1' })));
vi.mock('zelto-app-base/comments/posting', () => ({ postComment: () => post }));

function drawInput() {
  const { container, draw, clear } = newDrawing();
  draw(
    <Provider store={store}>
      <CommentInput id="p1" />
    </Provider>,
  );
  // Looked up at each use, because the bar may replace its field when a draft is put back.
  const field = () => container.querySelector<HTMLElement>('[contenteditable]')!;
  const write = (text: string) =>
    act(() => {
      field().textContent = text;
      field().dispatchEvent(new Event('input', { bubbles: true }));
    });
  const send = () => container.querySelector<HTMLElement>('[aria-label="Gởi"]')!;
  return { clear, field, write, send };
}

beforeEach(() => {
  // Lets the tests decide when delayed work runs, by advancing the clock themselves.
  vi.useFakeTimers();
  setReduxContext({ changeFormValue: changeValue, changeComment, postWrittenComment, takeBackComment }, store);
});

it('gets a failed comment back as soon as it is empty', async () => {
  let fail = () => {};
  // Holds the first post open until fail() is called. Resolving to undefined stands for a failure;
  // later posts succeed again.
  post.mockReturnValueOnce(new Promise((resolve) => (fail = () => resolve(undefined))));
  const { field, write, send, clear } = drawInput();
  write('Một');
  await act(async () => send().click());
  // Written while 'Một' is still on its way. The failure must not overwrite it, so 'Một' has to
  // wait until the field is free, which happens when 'Hai' is sent.
  write('Hai');
  await act(async () => fail());
  expect(field().textContent).toBe('Hai');
  await act(async () => send().click());
  expect(field().textContent).toBe('Một');
  // Emptying the restored comment gives it up: it must not return when the bar is opened again.
  write('');
  clear();
  expect(drawInput().field().textContent).toBe('');
});

it('continues a comment on every open screen of its post, and clears it everywhere when it is sent', async () => {
  const below = drawInput();
  below.write('chưa');
  // Gives the written text time to reach the store, from which the second bar starts.
  act(() => vi.advanceTimersByTime(1000));
  const above = drawInput();
  above.write('chưa xong');
  act(() => vi.advanceTimersByTime(1000));
  expect(below.field().textContent).toBe('chưa xong');
  await act(async () => above.send().click());
  expect(below.field().textContent).toBe('');
  // The other bar must lose its text as well as its ability to send, or the same comment could be
  // posted twice.
  expect(below.send().getAttribute('aria-disabled')).toBe('true');
  below.clear();
  expect(drawInput().field().textContent).toBe('');
});
