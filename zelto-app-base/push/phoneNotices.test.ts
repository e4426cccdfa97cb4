/*
 * Checks which pushes lead to a phone notification and with what text, by dispatching showOnPhone
 * to the real store and reading what it hands to the replaced push.schedule. The store must have a
 * signed-in user, a kept session for the same user and one known conversation, which the setup
 * provides. The last test ends the session through a second store, as another page would.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { push } from 'platform/push';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { keepSession } from 'zelto-app-base/session/keptSession';
import { openSession } from 'zelto-app-base/session/state';
import { createStore, store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import 'zelto-app-base/chat/slices';
import { showOnPhone } from './phoneNotices';

// showOnPhone compares the kept session with the user in the store, so the store has to be
// connected before the sessions below are opened; otherwise no case would show anything.
keepSession(store, undefined);

beforeEach(() => {
  // The expected texts below are in Vietnamese.
  setLanguage('vi');
  store.dispatch(openSession({ token: 'me.secret', userId: 'me' }, false));
  store.dispatch(updateConversations([{ id: 'cafe', conversationType: 'group', title: 'Hội cà phê' }]));
});

const message = { action: 'chat-message', id: 'm', ownerId: 'an', ownerName: 'An', text: 'Alo', conversationId: 'cafe' };
const news = { action: 'notify', id: 'n', ownerId: 'an', ownerName: 'An' };

// A row without a second value expects no notification. The conversation 'new' is not in the store
// and so has no title, which moves the sender from the body to the title: 'An | Alo'.
it.each<[Record<string, string>, string?]>([
  [message, 'Hội cà phê | An: Alo'],
  [{ ...message, conversationId: 'new' }, 'An | Alo'],
  [{ ...message, text: `${encodePeopleTag({ id: 'me', name: 'Lan' })} ơi` }, 'Hội cà phê | An: Lan ơi'],
  [{ ...message, attachments: '[{"type": "image"}]' }, 'Hội cà phê | An: Đã gửi 1 ảnh'],
  [{ ...message, muted: 'true' }],
  [{ ...message, ownerId: 'me' }],
  [{ ...message, type: 'system' }],
  [{ ...message, roomType: 'room' }],
  [{ ...news, type: 'feed-reply' }, 'An | Đã bình luận vào vop của bạn'],
  [{ ...news, type: 'livestream', streamMode: 'livestream' }, 'An | Đang chat cam'],
  [{ ...news, type: 'livestream', streamMode: 'chatcam' }],
  [{ ...news, type: 'feed-reaction' }],
  [{ action: 'hot-feed', threadId: 'p', title: 'Tết', body: 'Về quê' }, 'Tết | Về quê'],
  [{ action: 'chat-typing', ownerId: 'an' }],
])('for %j shows the phone notification: %s', async (data, told) => {
  // Spying again on the same method returns the existing spy, so the calls of the previous row
  // have to be cleared. The result must be a promise because showOnPhone calls catch on it.
  const schedule = vi.spyOn(push, 'schedule').mockReset().mockResolvedValue();
  await store.dispatch(showOnPhone(data));
  expect(schedule.mock.calls.map(([{ title, body }]) => `${title} | ${body}`)).toEqual(told ? [told] : []);
});

it('shows nothing after the session has ended on another page', async () => {
  const schedule = vi.spyOn(push, 'schedule').mockReset().mockResolvedValue();
  const otherPage = createStore();
  // The first store still has the user signed in, and this message is shown in the table above, so
  // only the look at the kept session can hold it back.
  keepSession(otherPage, { token: 'me.secret', userId: 'me', anonymous: false });
  otherPage.dispatch(resetGlobal());
  await store.dispatch(showOnPhone(message));
  expect(schedule).not.toHaveBeenCalled();
});
