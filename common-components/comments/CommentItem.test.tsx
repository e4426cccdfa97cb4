/*
 * Draws comments from a store filled by hand and checks what a reader sees and which operations
 * the buttons start. A test usually puts the comment 'c' into the store with hold, adds replies as
 * the thread 'c', then calls open to list the thread 'p' and press its buttons. The operations
 * other than beginReply are mocks that load nothing, so a test adds by itself what would have
 * arrived.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { drawAhead, newDrawing } from 'common-components/testing';
import * as dialogs from 'platform/dialogs';
import { beginReply } from 'zelto-app-base/comments/drafts';
import { addComments, updateCommentInfos } from 'zelto-app-base/comments/state';
import { getCommentFormId, getForm } from 'zelto-app-base/forms/selectors';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { CommentInfo, PagingToken } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { CommentItem } from './CommentItem';
import { CommentList } from './CommentList';

const nothing = () => async () => undefined;
const operations = {
  beginReply,
  getCommentInfos: vi.fn(nothing),
  loadComments: vi.fn(nothing),
  loadNextComments: vi.fn(nothing),
  openLearnMore: vi.fn(nothing),
  reactComment: vi.fn(nothing),
  requestChat: vi.fn(nothing),
  showCommentOptions: vi.fn(nothing),
};

// Clearing forgets the calls but keeps the mocks' implementation, so the exact call counts below
// concern a single test. The session is opened after the reset, which would end it.
beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers();
  setLanguage('en');
  store.dispatch(resetGlobal());
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  setReduxContext(operations as never, store);
  return () => vi.useRealTimers();
});

const minh = { id: 'minh', name: 'Minh' };
/**
 * The given fields come last and so replace the defaults. Act lets lists that are already drawn
 * follow the change.
 */
const hold = (fields: Partial<CommentInfo>) =>
  act(() => void store.dispatch(updateCommentInfos([{ id: 'c', owner: minh, message: 'Phở!', ...fields }])));

// Runs before the first beforeEach, hence with real timers. The list loads CommentItem lazily, but
// the tests read the text right after drawing.
beforeAll(async () => {
  store.dispatch(addComments('p', [{ id: 'c' }], null));
  await drawAhead(
    <Provider store={store}>
      <CommentList threadId="p" />
    </Provider>,
  );
});

function open(onReplyPress = vi.fn(), content = <CommentList threadId="p" onReplyCommentPress={onReplyPress} />) {
  act(() => void store.dispatch(addComments('p', [{ id: 'c' }], null)));
  const { container, draw } = newDrawing();
  // only elements in the document have a position
  document.body.replaceChildren(container);
  draw(<Provider store={store}>{content}</Provider>);
  // buttons are drawn a moment later
  act(() => vi.advanceTimersByTime(10));
  const buttons = () => [...container.querySelectorAll<HTMLElement>('[role="button"], button, [role="link"]')];
  // Takes the first button whose label and text, joined, contain the words; if there is none, the
  // press throws.
  const press = async (text: string) =>
    act(async () =>
      buttons()
        .find((button) => `${button.ariaLabel} ${button.textContent}`.includes(text))!
        .click(),
    );
  return { container, buttons, press, text: () => container.textContent };
}

// The line depends on counted minus held and on the token. 12 - 3 leaves 9 to view while a next
// page is possible ('more' or undefined). Null means that there is none, so 1503 - 3 = 1500 are
// hidden, written as 1.5K. With 5 held of 2 counted there is no line.
it.each<[held: number, counted: number, nextToken: PagingToken, line: string]>([
  [3, 12, 'more', 'View more 9 comments'],
  [1, 2, 'more', 'View more 1 comment'],
  [1, 2, undefined, 'View more 1 comment'],
  [0, 1, 'more', 'View replies...'],
  [3, 1503, null, 'You cannot view 1.5K hidden replies Learn more'],
  [0, 1, null, 'You cannot view 1 hidden reply Learn more'],
  [5, 2, null, ''],
])('with %i of %i replies loaded and the next token %s shows: %s', (held, counted, nextToken, line) => {
  hold({ numberOfReplys: counted });
  const replies = Array.from({ length: held }, (_, index) => ({ id: `r${index}`, owner: minh, message: 'Bún!' }));
  store.dispatch(addComments('c', replies, nextToken));
  const text = open().text() ?? '';
  // Cuts the line out of the whole text, up to the next author, the end mark or the end of the
  // text.
  expect(/(View|You cannot).*?(?=Minh|End of|$)/.exec(text)?.[0] ?? '').toBe(line);
  expect(text.split('Bún!')).toHaveLength(held + 1);
});

it('loads the replies in pages of ten, and the comment itself if it is missing', async () => {
  hold({ numberOfReplys: 12 });
  await open().press('View replies');
  expect(operations.loadComments).toHaveBeenCalledExactlyOnceWith({ threadId: 'c', size: 10 });
  // The mock has loaded nothing, so the first page is added here. The reply has only an id and
  // therefore still counts as missing.
  act(() => void store.dispatch(addComments('c', [{ id: 'r' }], 'more')));
  await open().press('View more');
  expect(operations.loadNextComments).toHaveBeenCalledExactlyOnceWith('c', 10);
  // Each entry is the argument list of one call, whose only argument is the array of ids.
  expect(operations.getCommentInfos.mock.calls).toContainEqual([['r']]);
});

it('hides comments by blocked people together with the replies', () => {
  hold({ numberOfReplys: 1 });
  store.dispatch(addComments('c', [{ id: 'r', owner: { id: 'hoa' }, message: 'Bún!' }]));
  // Only the author of 'c' is blocked, not the author of the reply, yet neither may appear.
  store.dispatch(updateContacts([{ id: 'minh', blocking: true }]));
  expect(open().container.querySelector('[role=article]')).toBeNull();
});

describe('the user', () => {
  const offered = () => {
    const names = open()
      .buttons()
      .map(({ ariaLabel, textContent }) => ariaLabel ?? textContent);
    return names.filter((name) => ['Chat', 'Reply', 'Report'].includes(name ?? ''));
  };

  // A stranger's comment offers all three, connect takes away "Report", and on the own comment of
  // 'lan', who is signed in, "Chat" goes too.
  it('can report only strangers, and chat with everyone else', () => {
    hold({});
    expect(offered()).toEqual(['Chat', 'Reply', 'Report']);
    hold({ owner: { ...minh, connect: true } });
    expect(offered()).toEqual(['Chat', 'Reply']);
    hold({ owner: { id: 'lan' } });
    expect(offered()).toEqual(['Reply']);
  });

  it('replies in the comment form of the post, after signing in', async () => {
    hold({});
    const onReplyPress = vi.fn();
    const target = () => getForm(getCommentFormId('p'), store.getState).threadId;
    const { press } = open(onReplyPress);
    await press('Reply');
    expect(target()).toBe('c');
    expect(onReplyPress).toHaveBeenCalledExactlyOnceWith('c', expect.objectContaining({ pageY: 0 }));

    // The reset drops the comment along with the session, so the comment is put back before the
    // list is opened signed out.
    store.dispatch(resetGlobal());
    hold({});
    const alert = vi.spyOn(dialogs, 'alert').mockImplementation(() => undefined as never);
    await open().press('Reply, Log');
    expect(alert).toHaveBeenCalledOnce();
    expect(target()).toBeUndefined();
  });

  it('has a button for the options, and every control has a name', async () => {
    hold({});
    const { container, press } = open();
    const stops = [...container.querySelectorAll<HTMLElement>('[tabindex="0"]')];
    // Comparing with an empty list, rather than counting, makes a failure show the nameless
    // elements.
    expect(stops.filter((stop) => [null, 'none', 'presentation'].includes(stop.getAttribute('role')))).toEqual([]);
    await press('Options');
    expect(operations.showCommentOptions).toHaveBeenCalledExactlyOnceWith('c');
  });

  it('can only like a comment if there is no reaction picker', async () => {
    hold({ interact: { lastReaction: 'NEUTRAL' } });
    // Drawn without the list, because CommentList passes a reaction picker to its comments.
    await open(undefined, <CommentItem id="c" feedId="p" />).press('Like');
    expect(operations.reactComment).toHaveBeenCalledExactlyOnceWith('c', 'LIKE');
  });
});
