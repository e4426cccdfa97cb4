/*
 * Runs the badge watcher against the real store and records what it sends to the navigation, so
 * the order and number of updates are checked as well as the texts. Each test starts signed in
 * with an empty record.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Navigation } from 'platform/navigation';
import { changeUnseenCount, updateConversations } from 'zelto-app-base/chat/actions';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { changeNumberOfNotifications } from 'zelto-app-base/notifications/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { watchBadges } from './badges';
import { changeOrientation } from './state';

const shown: unknown[] = [];

beforeEach(() => {
  shown.length = 0;
  store.dispatch(openSession({ token: 'me.secret', userId: 'me' }, false));
  // Without a number the notification badge starts out empty, so the second test sees no entry for
  // that tab.
  store.dispatch(changeNumberOfNotifications());
  vi.spyOn(Navigation, 'mergeOptions').mockImplementation((id, { bottomTab }) => {
    shown.push([id, bottomTab?.badge]);
  });
});

it('updates a tab only when its text changes, and sets the first one on new tabs', () => {
  // Set before watching starts, so '3' comes from the watcher's first update. Turning the phone
  // changes the store but no text, 12 is shortened to '9+', and the 1 comes after the watcher was
  // removed.
  store.dispatch(changeNumberOfNotifications(3));
  const badges = watchBadges();
  store.dispatch(changeOrientation('landscape'));
  store.dispatch(changeNumberOfNotifications(12));
  store.dispatch(changeNumberOfNotifications(0));
  badges.remove();
  store.dispatch(changeNumberOfNotifications(1));
  expect(shown).toEqual(['3', '9+', ''].map((badge) => ['NOTIFICATION_PAGE', badge]));
});

it('counts messages on the tab where they are read, but not chat requests, until the session ends', () => {
  const badges = watchBadges();
  const add = (id: string, unseenCount: number, fields: object) =>
    store.dispatch(updateConversations([{ id, unseenCount, ...fields }]));
  add('private', 2, {});
  add('requested', 5, { settings: { accepted: false } });
  add('mention', 1, { roomType: 'mentionroom' });
  add('room', 4, { roomType: 'room' });
  // Marks the private chat as read: its 2 go and the mention's 1 stays. The reset then ends the
  // session, which empties both tabs.
  store.dispatch(changeUnseenCount({ conversationId: 'private' }));
  store.dispatch(resetGlobal());
  badges.remove();
  expect(shown).toEqual([
    ['CONVERSATION_PAGE', '2'],
    ['CONVERSATION_PAGE', '3'],
    ['ROOM_LIST_PAGE', '4'],
    ['CONVERSATION_PAGE', '1'],
    ['CONVERSATION_PAGE', ''],
    ['ROOM_LIST_PAGE', ''],
  ]);
});
