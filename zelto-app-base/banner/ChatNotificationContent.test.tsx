/*
 * Draws the chat banner for private chats, groups and an unknown conversation, and compares the
 * words on screen. The store supplies the contact and the conversations, and a message can bring
 * its own sender name.
 */
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { updateConversations } from 'zelto-app-base/chat/actions';
import type { Attachment } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ChatNotificationContent } from './ChatNotificationContent';

// Draws a word instead of the media, so that a thumbnail can be checked as text.
vi.mock('common-components/media/MediaView', () => ({ MediaView: () => 'picture' }));

beforeEach(() => {
  // The expected texts below are Vietnamese.
  setLanguage('vi');
  store.dispatch(updateContacts([{ id: 'an', name: 'An' }]));
  store.dispatch(
    updateConversations([
      { id: 'two', conversationType: 'solo' },
      { id: 'named', conversationType: 'group', title: 'Hội cà phê' },
      { id: 'nameless', conversationType: 'group' },
    ]),
  );
});

/**
 * It has no type, and the rows below expect it to count as a photo.
 */
const photo: Attachment = { id: 'photo' };
it.each<{
  conversationId: string;
  ownerId?: string;
  ownerName?: string;
  text?: string;
  attachments?: Attachment[];
  /**
   * The title, the line below it and the thumbnail, joined by `|`. In the last row the title is
   * empty and the line below is left out, which gives `|picture`.
   */
  shows: string;
}>([
  { conversationId: 'two', shows: 'An|Alo' },
  { conversationId: 'two', ownerId: 'stranger', shows: 'Người dùng Vek|Alo' },
  { conversationId: 'two', ownerId: 'stranger', ownerName: 'Mai Anh', shows: 'Mai Anh|Alo' },
  { conversationId: 'named', shows: 'Hội cà phê|An: Alo' },
  { conversationId: 'nameless', attachments: [], shows: 'Chat Nhóm|An: Alo' },
  { conversationId: 'named', attachments: [photo, photo, photo], shows: 'Hội cà phê|An: Đã gửi 3 ảnh|picture' },
  { conversationId: 'two', attachments: [{ type: 'web' }], shows: 'An|Đã gửi 1 đường dẫn web' },
  { conversationId: 'two', attachments: [{ type: 'audio' }], shows: 'An|Alo' },
  { conversationId: 'named', text: '', attachments: [{ type: 'audio' }], shows: 'Hội cà phê|An: Đã gởi tin nhắn thoại' },
  { conversationId: 'unknown', attachments: [photo], shows: '|picture' },
])('a message to $conversationId with $attachments shows $shows', ({ shows, ownerId = 'an', text = 'Alo', ...message }) => {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <ChatNotificationContent content={{ ...message, ownerId, text }} onPress={() => undefined} />
    </Provider>,
  );
  // Relies on the order in `PersonNotice`: avatar, lines, thumbnail. The last is undefined when
  // the message has no picture.
  const [, lines, thumbnail] = Array.from(container.querySelector('[data-touchable]')!.children);
  // Each child of the middle column is one line of text, so a line that isn't drawn adds no
  // separator.
  const texts = [...lines!.children, ...(thumbnail ? [thumbnail] : [])].map((line) => line.textContent);
  expect(texts.join('|')).toBe(shows);
});
