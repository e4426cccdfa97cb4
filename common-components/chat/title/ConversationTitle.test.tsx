/*
 * Draws the chat title against the real store and checks the text or the calls that result. Each
 * test puts a conversation in the store through open, changes state with dispatched actions and
 * reads the title again without redrawing it, which also proves that the components follow the
 * store. The clock is frozen at NOW so that relative times are exact. The store is shared by the
 * tests, so the conversations they use are deleted before each one.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { CommonEmitter } from 'common-components/chat/commonEmitter';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import * as actions from 'zelto-app-base/chat/actions';
import { TIME_DAY, TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { type Contact, updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ChatScreenTitle, type ChatScreenTitleProps } from './ChatScreenTitle';

// Replaces the animation component with one that renders nothing, so the typing text can be read
// without it.
vi.mock('platform/effects', () => ({ Lottie: () => null }));

const NOW = new Date(2027, 0, 5, 12).getTime();
/**
 * Both operations return a function, like a thunk action creator. The outer mock records the
 * arguments, which is what the tests compare.
 */
const getUserProfiles = vi.fn(() => () => Promise.resolve());
const openChatDetail = vi.fn(() => () => undefined);
/**
 * Wrapping in act makes React finish its renders and effects before the next line of a test looks
 * at the output.
 */
const dispatch = (action: Parameters<typeof store.dispatch>[0]) => act(() => void store.dispatch(action));

beforeEach(() => {
  // The clock has to be faked before anything is drawn, since the subtitle compares it with the
  // time the partner left.
  vi.useFakeTimers({ now: NOW });
  vi.clearAllMocks();
  setLanguage('en');
  setReduxContext({ getUserProfiles, openChatDetail } as never, store);
  // These are the only two ids in use. Without this, the spinner test could find a conversation
  // left by an earlier test.
  dispatch(actions.deleteConversations(['chat', 'new']));
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers();
});

type Conversation = Omit<ConversationWire, 'id'>;

/**
 * Stores the conversation as "chat" before drawing, so the title appears at once. The props are
 * spread last, so a test can draw another id than the one it stored.
 */
function open(conversation: Conversation, props: ChatScreenTitleProps = {}) {
  dispatch(actions.updateConversations([{ id: 'chat', ...conversation }]));
  const { container, draw } = newDrawing();
  const { conversationType } = conversation;
  draw(
    <Provider store={store}>
      <ChatScreenTitle conversationId="chat" conversationType={conversationType} {...props} />
    </Provider>,
  );
  return container;
}

/** The text that screen readers get. */
function read(title: HTMLElement) {
  // Works on a copy, because removing nodes from the tree that React manages would break its later
  // updates.
  const copy = title.cloneNode(true) as HTMLElement;
  // The result of querySelectorAll is a static list, so removing elements inside the loop skips
  // none.
  for (const hidden of copy.querySelectorAll('[aria-hidden=true]')) hidden.remove();
  return copy.textContent;
}

/**
 * The session belongs to "lan", which leaves "minh" as the partner.
 */
const ofTwo: Conversation = { conversationType: 'solo', members: [{ id: 'lan' }, { id: 'minh' }] };
/**
 * The overrides come last, so a case can turn the friend into a stranger with isFriend set to
 * false.
 */
const meet = (minh: Partial<Contact> = {}) => dispatch(updateContacts([{ id: 'minh', name: 'Minh', isFriend: true, ...minh }]));
/**
 * A negative elapsed time gives a moment after NOW, as if the partner's time ran ahead.
 */
const leftAgo = (elapsed: number) => ({ onlineStatus: { status: 'offline', lastOnline: new Date(NOW - elapsed).toISOString() } });

describe('a private conversation', () => {
  // The cases sit on the edges of describePresence: exactly one minute is still recent, exactly
  // three days still shows the time, and one millisecond more is "Offline". An unreadable date, an
  // unfamiliar status and a stranger all end in the hint.
  it.each<[string, Partial<Contact>]>([
    ['Online', { onlineStatus: { status: 'online', lastOnline: 0 } }],
    ['Just online recently', leftAgo(TIME_MIN)],
    ['Just online recently', leftAgo(-TIME_HOUR)],
    ['Online 2 hours ago', leftAgo(2 * TIME_HOUR)],
    ['Online 3 days ago', leftAgo(3 * TIME_DAY)],
    ['Offline', leftAgo(3 * TIME_DAY + 1)],
    ['Touch to view profile', { onlineStatus: { status: 'offline', lastOnline: 'yesterday' } }],
    ['Touch to view profile', { onlineStatus: { status: 'chatcam', lastOnline: 0 } }],
    ['Touch to view profile', { onlineStatus: { status: 'online', lastOnline: 0 }, isFriend: false }],
  ])('shows "%s"', (presence, minh) => {
    meet(minh);
    // The name and the subtitle are separate elements, and textContent joins them without a space.
    expect(read(open(ofTwo))).toBe(`Minh${presence}`);
  });

  it('shows what the partner is doing, and loads their status once', () => {
    meet({ onlineStatus: { status: 'online', lastOnline: 0 } });
    const title = open(ofTwo);
    // Minh is online too, so this shows that seeing the chat outranks being online. The typing
    // below then outranks both.
    dispatch(actions.changeConversationStatus('chat', { userId: 'minh', status: true }));
    expect(read(title)).toBe('Minhis seeing');
    dispatch(actions.changeTypingStatus('chat', { userId: 'minh', typing: true }));
    expect(read(title)).toBe('Minhis typing');
    // The title has rendered several times by now, so a single call shows that the request belongs
    // to mounting, not to rendering.
    expect(getUserProfiles.mock.calls).toEqual([[{ ids: ['minh'], refresh: true }]]);
  });

  it('updates the time since the partner was last online', () => {
    meet(leftAgo(5 * TIME_MIN));
    const title = open(ofTwo);
    // Five minutes plus two hours is 125 minutes, which is rounded down to "2 hours ago". Nothing
    // is dispatched, so only the minute ticker can cause the update.
    act(() => void vi.advanceTimersByTime(2 * TIME_HOUR));
    expect(read(title)).toBe('MinhOnline 2 hours ago');
  });
});

it.each<[string, Conversation]>([
  ['Hội mê ăn5 members', { conversationType: 'group', title: 'Hội mê ăn', noMembers: 5 }],
  ['Chat GroupChat Group', { conversationType: 'group', title: ' ' }],
  ['Sảnh chính7 members', { conversationType: 'room', title: 'Sảnh chính', noMembers: 7 }],
  ['@ you2 members', { ...ofTwo, conversationType: 'mentionroom' }],
  ['', { conversationType: 'group', title: 'Hội mê ăn', status: 'deleted' }],
])('shows "%s"', (text, conversation) => {
  const title = open(conversation);
  // The user's own presence must not count: a group would otherwise show an avatar here instead of
  // its members.
  dispatch(actions.changeConversationStatus('chat', { userId: 'lan', status: true }));
  expect(read(title)).toBe(text);
});

it('shows who has a group open, but not in rooms', () => {
  const title = open({ conversationType: 'group', title: 'Hội mê ăn', noMembers: 5 });
  dispatch(actions.changeConversationStatus('chat', { userId: 'minh', status: true }));
  expect(read(title)).toBe('Hội mê ăn');
  // Only the type is sent, and the expected text shows that the title and the count of 5 are kept.
  // Minh still has the chat open and now types as well, yet a room shows neither.
  dispatch(actions.updateConversations([{ id: 'chat', conversationType: 'room' }]));
  dispatch(actions.changeTypingStatus('chat', { userId: 'minh', typing: true }));
  expect(read(title)).toBe('Hội mê ăn5 members');
});

it('shows a spinner until the conversation is known, and opens its details', () => {
  // The stored conversation is "chat" while the title asks for "new", so the spinner shows until
  // "new" arrives.
  const title = open({}, { conversationId: 'new' });
  expect(title.querySelector('[role=progressbar]')).not.toBeNull();
  dispatch(actions.updateConversations([{ id: 'new', conversationType: 'group', title: 'Lớp gốm' }]));
  // Looks the element up at the time of the press, since the touchable replaces the spinner only
  // after the update.
  const press = () => act(() => title.querySelector<HTMLElement>('[data-touchable]')!.click());
  press();
  expect(openChatDetail.mock.calls).toEqual([[{ conversationId: 'new' }]]);
});

it('notifies listeners when the title of a room is pressed, until they are removed', () => {
  const title = open({ conversationType: 'room', title: 'Sảnh chính' });
  const listeners = [vi.fn(), vi.fn()];
  const removers = listeners.map((listener) => CommonEmitter.addListener('chat', listener));
  const press = () => act(() => title.querySelector<HTMLElement>('[data-touchable]')!.click());
  press();
  // After this only the second listener remains, so two presses give one call and two calls.
  removers[0]!();
  press();
  expect(listeners.map(({ mock }) => mock.calls.length)).toEqual([1, 2]);
  expect(listeners[1]).toHaveBeenLastCalledWith({ conversationId: 'chat', conversationType: 'room' });
  expect(openChatDetail).not.toHaveBeenCalled();
});
