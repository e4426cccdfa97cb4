/*
 * Draws a real ChatMessageRow on top of the real store and checks the text, buttons and operations
 * that result. Only the operations are replaced by mocks. A test usually fills the store with join
 * and hold, draws the row with open, and then changes the store or the props to see the row
 * follow. All tests share one store and the ids 'm' and 'c', so the setup before each test has to
 * clear what the previous one left.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { deleteMessages, updateConversations, updateMessages } from 'zelto-app-base/chat/actions';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { ChatMessageWire, ConversationWire } from 'zelto-app-base/model/records';
import { type Profile, updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ChatMessageRow, type ChatMessageRowProps } from './ChatMessageRow';

/**
 * Calling this gives a function that does nothing. It also serves as the reply handler, without
 * which the row would have no "Reply".
 */
const nothing = () => () => undefined;
const operations = {
  getChatMessageInfo: vi.fn(nothing),
  getUserProfiles: nothing,
  openChatThread: vi.fn(nothing),
  reportChatMessages: vi.fn(nothing),
  resendChatMessage: vi.fn(nothing),
  showChatMessageOptions: vi.fn(nothing),
};

// Clearing the mocks forgets their calls but keeps what they return. Deleting 'm' matters for the
// loading test, which needs a store without that message.
beforeEach(() => {
  vi.clearAllMocks();
  // This replaces Date too, so advancing the timers also moves the clock that the retry interval
  // is measured with.
  vi.useFakeTimers();
  setLanguage('en');
  store.dispatch(resetGlobal());
  store.dispatch(deleteMessages(['m']));
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  store.dispatch(
    updateContacts([
      { id: 'lan', name: 'Lan' },
      { id: 'minh', name: 'Minh' },
      { id: 'hoa', name: 'Hoa' },
    ]),
  );
  setReduxContext(operations as never, store);
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers();
});

/**
 * Wrapped in act because a row may already be drawn and must follow the change. Each call sends
 * the default fields again, so a later call without ownerId makes 'minh' the author.
 */
const hold = (fields: Partial<ChatMessageWire>) =>
  act(() => void store.dispatch(updateMessages([{ id: 'm', conversationId: 'c', type: 'user', ownerId: 'minh', ...fields }])));
/**
 * Not wrapped in act: call it before open, or wrap the call if a row is already drawn.
 */
const join = (conversation: Partial<ConversationWire>) =>
  store.dispatch(updateConversations([{ id: 'c', conversationType: 'group', ...conversation }]));

function open(props: Partial<ChatMessageRowProps> = {}) {
  const { container, draw } = newDrawing();
  // The changes apply on top of the props given to open, for this drawing only; the next call
  // starts again from those props.
  const show = (changes: Partial<ChatMessageRowProps> = {}) => {
    draw(
      <Provider store={store}>
        <ChatMessageRow messageId="m" conversationId="c" onReplyButtonPress={nothing} {...props} {...changes} />
      </Provider>,
    );
    // buttons are drawn a moment later
    act(() => vi.advanceTimersByTime(10));
  };
  show();
  // Finds a button by its exact spoken label or its exact text, and gives undefined if there is
  // none, which tests use to prove its absence.
  const button = (name: string) =>
    [...container.querySelectorAll<HTMLElement>('[data-touchable]')].find((each) =>
      [each.ariaLabel, each.textContent].includes(name),
    );
  // Icons are characters from the private use areas of Unicode. They are removed, so that the
  // expected texts contain just words.
  return { container, show, button, text: () => container.textContent?.replace(/[\ue000-\uf8ff]|[\u{f0000}-\u{fffff}]/gu, '') };
}

describe('a message', () => {
  const photo = { type: 'image', url: 'https://example.com/a.jpg' } as const;
  // The patterns are anchored at both ends, so an unexpected name or button fails the test as
  // well. "MinhHi Hoa!LikeReply" is the author, the text and the two actions without any
  // separators. The tag carries the name 'H.', but the contact's name 'Hoa' is shown.
  it.each<[what: string, message: Partial<ChatMessageWire>, shown: RegExp]>([
    [
      'shows people under the names that the user knows',
      { text: `Hi ${encodePeopleTag({ id: 'hoa', name: 'H.' })}!` },
      /^MinhHi Hoa!LikeReply$/,
    ],
    [
      'that was deleted by its author is crossed out',
      { text: 'Oops', status: 'deleted', revokedBy: 'minh' },
      /^MinhMessage was deleted$/,
    ],
    ['that was deleted by an unknown person shows no name', { text: 'Oops', status: 'deleted' }, /^Message was deleted$/],
    [
      'that was deleted by someone else does not show their name to members',
      { text: 'Oops', status: 'deleted', revokedBy: 'hoa' },
      /^MinhMessage was deleted$/,
    ],
    ['that failed can only be sent again', { text: 'Hi', ownerId: 'lan', status: 'fail' }, /^LanHiResend$/],
    ['with an unknown attachment is still shown', { attachments: [{ type: 'chatcam' } as never] }, /^MinhLikeReply$/],
    ['shows its text above the picture', { text: 'Look', attachments: [photo] }, /^MinhLookLikeReply$/],
  ])('%s', (_, message, shown) => {
    join({});
    hold(message);
    expect(open().text()).toMatch(shown);
  });

  it('is drawn large if it is a single emoji', () => {
    const isLarge = (text: string) => {
      hold({ text });
      // Looks at every element, because the size may be set at any depth.
      return Array.from(open().container.querySelectorAll('*')).some((one) => getComputedStyle(one).fontSize === '66px');
    };
    // ':)' counts as an emoji, but two emojis or a trailing space make it ordinary text.
    expect(['😍', ':)', '😍😍', ':) '].map(isLarge)).toEqual([true, true, false, false]);
  });

  it('that failed is sent again with its button', () => {
    hold({ text: 'Hi', ownerId: 'lan', status: 'fail' });
    const row = open();
    act(() => row.button('Resend')!.click());
    expect(operations.resendChatMessage).toHaveBeenCalledExactlyOnceWith({ messageId: 'm' });
  });

  it('shows the upload progress of its media', () => {
    hold({ attachments: [photo], ownerId: 'lan', status: 'sending', uploadProgress: 40 });
    const { container } = open();
    // Queried anew each time, since the element disappears with the failure; the result is then
    // undefined, not null.
    const progress = () => container.querySelector('[role=progressbar]')?.getAttribute('aria-valuenow');
    expect(progress()).toBe('40');
    hold({ status: 'fail' });
    expect(progress()).toBeUndefined();
  });

  it('has a menu unless it was deleted outside of rooms', () => {
    join({});
    hold({ text: 'Hi' });
    const row = open();
    act(() => row.button('Options')!.click());
    expect(operations.showChatMessageOptions).toHaveBeenCalledExactlyOnceWith('m');
    // revokedBy is set, so BubbleOwner alone would still allow a menu. It is missing because the
    // row passes no handler for a deleted message here.
    hold({ status: 'deleted', revokedBy: 'minh' });
    expect(row.button('Options')).toBeUndefined();
  });
});

describe('in a room', () => {
  interface Case {
    who: string;
    owner?: Profile;
    managers?: ConversationWire['managers'];
    message?: Partial<ChatMessageWire>;
    type?: ConversationWire['conversationType'];
    hidden?: boolean;
    report: boolean;
  }
  // Following someone or a good audit level removes the button for ordinary members; the role of a
  // manager outweighs following. The cases default to a room, and one overrides that with a group.
  it.each<Case>([
    { who: 'strangers can be reported', report: true },
    { who: 'followed people can’t be reported', owner: { following: true }, report: false },
    { who: 'people with a good audit level can’t be reported', owner: { auditLevel: 'good' }, report: false },
    { who: 'managers can always be reported', owner: { following: true }, managers: { mod: ['minh'] }, report: true },
    { who: 'the user can’t be reported', message: { ownerId: 'lan' }, report: false },
    { who: 'nobody can be reported if the list hides the button', hidden: true, report: false },
    { who: 'nobody can be reported in a group', type: 'group', report: false },
  ])('$who', ({ owner, managers, message, type = 'room', hidden, report }) => {
    // Adds the case's fields to the contact from the setup. A case without an owner sends just the
    // id.
    store.dispatch(updateContacts([{ id: 'minh', ...owner }]));
    join({ conversationType: type, managers });
    hold({ text: 'Hi', ...message });
    expect(Boolean(open({ reportButtonHidden: hidden }).button('Report'))).toBe(report);
  });

  it('managers see who deleted a message, and have options for it', () => {
    hold({ text: 'Spam', status: 'deleted', revokedBy: 'hoa' });
    join({ conversationType: 'room', managers: { mod: ['lan'] } });
    const row = open();
    expect(row.text()).toMatch(/deletedHoa/);
    expect(row.button('Options')).toBeDefined();
    row.show({ revealRevokedContent: true });
    expect(row.text()).toMatch(/^MinhSpam/);
    // Once the author is a manager too, the signed-in manager loses the options for the deleted
    // message.
    act(() => void join({ conversationType: 'room', managers: { mod: ['lan', 'minh'] } }));
    expect(row.button('Options')).toBeUndefined();
  });
});

test('a missing message is loaded, and again at the next change after ten seconds', () => {
  const row = open();
  expect(row.container.querySelector('[role=progressbar]')).not.toBeNull();
  const asked = () => operations.getChatMessageInfo.mock.calls.length;
  // The first request happens in open. The next drawings come about 5 s later (too early), 11 s
  // later (second request), and 1 s after that request (too early again), hence 1, 2, 2.
  const counts = [5000, 6000, 1000].map((time, index) => {
    vi.advanceTimersByTime(time);
    // The row is memoized, so a changed prop is needed to draw it again and run its effect.
    row.show({ routeKey: String(index) });
    return asked();
  });
  expect(counts).toEqual([1, 2, 2]);
  hold({ text: 'Here' });
  expect(row.text()).toContain('Here');
  act(() => void store.dispatch(deleteMessages(['m'])));
  // Without its message the row falls back to the loading indicator, which has no text.
  expect(row.text()).toBe('');
});
