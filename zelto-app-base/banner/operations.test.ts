/*
 * Runs the banner operations against the real store with fake timers, and a pair of spies
 * registered in place of the mounted banner. The form shows what would be displayed, the spies
 * show when it would move. Store and timer are shared by all tests here, so each one has to clean
 * up.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { FORM_TOP_NOTIFICATION, getForm } from 'zelto-app-base/forms/selectors';
import { canNotify } from 'zelto-app-base/shell/rootScreens';
import { store } from 'zelto-app-base/store/store';
import { registerBanner } from './bannerHandle';
import { dismissChatNotification, dismissTopNotification, showTopNotification } from './operations';

vi.mock('zelto-app-base/shell/rootScreens', () => ({ canNotify: vi.fn() }));

const { dispatch, getState } = store;
const content = () => getForm(FORM_TOP_NOTIFICATION, getState);
const slideIn = vi.fn();
const slideOut = vi.fn();

const showPost = (seconds?: number) => dispatch(showTopNotification('hot-feed', { threadId: 'p', title: 'Tết' }, seconds));
const showReply = (seconds?: number) => dispatch(showTopNotification('notify', { id: 'n', ownerId: 'an' }, seconds));

// The returned function is the teardown. It dismisses before real timers return, so a leftover
// fake timeout is cancelled by the fake clearTimeout.
beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers();
  vi.mocked(canNotify).mockReturnValue(true);
  const unregister = registerBanner({ slideIn, slideOut });
  return () => {
    unregister();
    dispatch(dismissTopNotification());
    vi.useRealTimers();
  };
});

// The post's timer would fire 1 s after the reply replaces it. Silence for 5999 ms proves it was
// cancelled, and the reply's own 6 s end one tick later. The exact match also proves that no post
// fields remain.
it('shows only the newest notification, for the given time', () => {
  showPost(5);
  vi.advanceTimersByTime(4000);
  showReply(6);
  expect(content()).toEqual({ notificationType: 'notify', id: 'n', ownerId: 'an', _updateTime_: Date.now() });
  vi.advanceTimersByTime(5999);
  expect(slideOut).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(slideOut).toHaveBeenCalledOnce();
  expect(content()).toEqual({});
});

it('stays until dismissed when no time is given', () => {
  showPost(5);
  showReply();
  vi.advanceTimersByTime(60_000);
  expect([slideIn.mock.calls.length, slideOut.mock.calls.length]).toEqual([2, 0]);
  dispatch(dismissTopNotification());
  expect(slideOut).toHaveBeenCalledOnce();
});

// A refused notification must return before it touches the running timer or the form.
it('still hides on time when the next notification is not allowed to show', () => {
  showPost(5);
  vi.mocked(canNotify).mockReturnValue(false);
  showReply(6);
  expect(content()).toMatchObject({ notificationType: 'hot-feed' });
  vi.advanceTimersByTime(5000);
  expect(slideOut).toHaveBeenCalledOnce();
});

// Entering a chat without a topic matches any message of that chat; with a topic, both ids must
// match.
it.each([
  { chat: 'c', topic: undefined, goes: true },
  { chat: 'c', topic: 't', goes: true },
  { chat: 'c', topic: 'other', goes: false },
  { chat: 'other', topic: undefined, goes: false },
])('a banner for a message in a topic closes on entering chat $chat, topic $topic: $goes', ({ chat, topic, goes }) => {
  dispatch(showTopNotification('chat-message', { id: 'm', conversationId: 'c', topicId: 't' }));
  dispatch(dismissChatNotification(chat, topic));
  expect(slideOut).toHaveBeenCalledTimes(Number(goes));
});
