/*
 * Turns a push into a phone notification if it is worth interrupting the user for. showOnPhone
 * picks a describer by action, which returns a title and body or undefined to stay silent. It then
 * confirms that the kept session still belongs to the user in this page's store, and only after
 * that cleans the text and schedules the notification. The push data travels along unchanged,
 * because the handling of taps reads it again.
 */
import { upperFirst } from 'es-toolkit';
import { describeActivity } from 'common-components/notifications/activity';
import { push, type PushMessage } from 'platform/push';
import { describeMessage } from 'zelto-app-base/banner/chatMessage';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { MESSAGE_TYPE_SYSTEM } from 'zelto-app-base/model/messages';
import {
  NOTIFICATION_ACTION_CHAT,
  NOTIFICATION_ACTION_HOT_FEED,
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_TYPE_CHAT_CAM,
  type NotificationData,
  readJson,
  WRITTEN_IN,
} from 'zelto-app-base/model/notifications';
import type { Attachment } from 'zelto-app-base/model/records';
import { CHAT_CAM_STREAM_MODE_LIVECAM } from 'zelto-app-base/model/streams';
import { extractPeopleTags, toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPhoneBook, selectShownName } from 'zelto-app-base/people/selectors';
import { loadKeptSession } from 'zelto-app-base/session/keptSession';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';

interface Notice {
  title?: string;
  body?: string;
}

/** Returns undefined for pushes that can wait until the user returns. */
type Describe = (data: NotificationData, state: RootState) => Notice | undefined;

const describeNewMessage: Describe = (data, state) => {
  const { type, muted, roomType } = data;
  // Push fields are strings, so muted is compared with 'true' and the attachments below are parsed
  // from JSON.
  if (type === MESSAGE_TYPE_SYSTEM || muted === 'true' || isRooms(roomType)) return undefined;
  const message = { ...data, attachments: readJson<Attachment[]>(data.attachments) };
  const { title, sender, text } = describeMessage(state, message);
  // With both names, the conversation is the title and the sender leads the body: 'Hội cà phê' and
  // 'An: Alo'. If one is missing, the other becomes the title and the body is the bare text.
  return title && sender ? { title, body: `${sender}: ${text}` } : { title: title ?? sender, body: text };
};

const describeNews: Describe = ({ type = '', streamMode, ownerId, ownerName }, state) => {
  const isLivecam = type === NOTIFICATION_TYPE_CHAT_CAM && streamMode === CHAT_CAM_STREAM_MODE_LIVECAM;
  // Reactions, for example, stay silent, and a livestream push needs the livecam mode as well as
  // its type.
  if (!isLivecam && !WRITTEN_IN.has(type)) return undefined;
  return { title: selectShownName(state, ownerId, ownerName), body: upperFirst(describeActivity({ type }).text) };
};

/**
 * Actions without an entry, such as typing, show nothing. A hot feed needs its threadId, without
 * which a tap could open nothing.
 */
const describers = new Map<string | undefined, Describe>([
  [NOTIFICATION_ACTION_CHAT, describeNewMessage],
  [NOTIFICATION_ACTION_NOTIFY, describeNews],
  [NOTIFICATION_ACTION_HOT_FEED, ({ threadId, title, body }) => (threadId ? { title, body } : undefined)],
]);

/** Phones don't show more than this. */
const LONGEST_BODY = 200;

/** In ms. */
const SESSION_TIMEOUT = 5000;

/** Another page of the app may have ended the session, or another user may have signed in there. */
const isSignedInOnPhone = async (state: RootState) => (await loadKeptSession(SESSION_TIMEOUT))?.userId === selectUserId(state);

/** Shows a phone notification for a push that arrives while the app is hidden. A tap opens the content. */
export function showOnPhone(data: PushMessage['data']): ThunkAction<Promise<void>> {
  return async (_, getState) => {
    const state = getState();
    const { id, threadId = '', ownerId, action } = data;
    // Users get no notification about what they did themselves.
    const notice = ownerId === selectUserId(state) ? undefined : describers.get(action)?.(data, state);
    // The kept session is loaded only once there is something to show, as this can take up to
    // SESSION_TIMEOUT.
    if (!notice || !(await isSignedInOnPhone(state))) return;
    // Tags of mentioned people become names before the text is shortened below, so the limit can't
    // cut a tag in half.
    const body = extractPeopleTags(notice.body, selectContacts(state), selectPhoneBook(state)).text ?? '';
    await push
      .schedule({
        notificationId: id ?? threadId,
        title: toInlineText(notice.title),
        body: toInlineText(body, LONGEST_BODY),
        data,
      })
      .catch(() => undefined);
  };
}
