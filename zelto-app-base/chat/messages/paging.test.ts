/*
 * Runs the loading of message pages against a test service and checks which rows the store holds
 * afterwards. A test typically starts from the newest page, changes the service's history through
 * the client, dispatches another load and reads the rows back with the selectors. Sending through
 * the client does not by itself put a message in the store, so a list learns of it from a later
 * page, a push or a dispatched action. For races, `overtake` gets two functions, and the second
 * one acts while the request of the first is outstanding. The expected sizes rest on the page size
 * of 10 that is used outside iOS.
 */
import { addMessageList } from 'common-components/chat/list/messageLists';
import { overtake, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { appendMessage, changeUnseenCount, trimMessages } from 'zelto-app-base/chat/actions';
import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { handleChatMessagePush, handleSyncRequestPush } from 'zelto-app-base/chat/pushHandlers';
import { reactMessage, revokeMessage } from 'zelto-app-base/chat/sending/changes';
import { sendMessage } from 'zelto-app-base/chat/sending/operations';
import { NOTIFICATION_ACTION_CHAT } from 'zelto-app-base/model/notifications';
import { handlePushData } from 'zelto-app-base/push/dispatch';
import * as client from 'zelto-app-base/service-client/chat';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { loadMoreChatReplies, loadMoreMessages, refreshMessages } from './paging';
import { countLoadedRows, selectMessages, selectMessageThreads } from './selectors';

const service = await startServiceForLan();
const GROUP = { conversationId: 'hoi-me-an' };
const ROOT = 'tuan-nay-an-gi';

const { dispatch } = store;
/**
 * Reads the store again at each call, so a `prevToken` taken from an earlier result still shows
 * the state before a load.
 */
const getThread = (id = GROUP.conversationId) => selectMessageThreads(store.getState()).get(id);
const getIds = (id?: string) => getThread(id)?.messageIds.map((row) => row.id) ?? [];

/**
 * Sends as another member, past the store. Callers use the returned id to state the expected rows
 * or to report the arrival themselves. The `cid` is built from the text, so different texts get
 * different client ids.
 */
const say = (text: string, fields: object = {}) =>
  client.sendMessage('minh.test', { cid: `message-${text}`, ...GROUP, text, ...fields });

/**
 * Ends when the token is null. A failed page leaves the token as it was, so a lasting failure
 * would keep this loop running.
 */
async function readAll() {
  while (getThread()?.prevToken) await dispatch(loadMoreMessages(GROUP));
  return getIds();
}

beforeEach(() => dispatch(refreshMessages(GROUP)));

describe('older pages', () => {
  it('go back to the first message, with one request for each page', async () => {
    const asked = service.record(paths.getMessages);
    const count = getIds().length;
    // Not awaited, so the second call finds this load in `loading` and waits for the same promise.
    // Both calls then see the list grow at its end and stop, which makes one request in total.
    void dispatch(loadMoreMessages(GROUP));
    await dispatch(loadMoreMessages(GROUP));
    expect(asked).toHaveLength(1);
    expect(getIds().length).toBeGreaterThan(count);
    const ids = await readAll();
    expect(ids.at(-1)).toBe('hoi-me-an-tin-1');
    // A set drops repeated ids, so equal sizes mean that no message was listed by two pages.
    expect(new Set(ids).size).toBe(ids.length);
    const pages = asked.length;
    // The token is null after the last page, so the loop in `loadMoreMessages` is not entered and
    // nothing is requested.
    await dispatch(loadMoreMessages(GROUP));
    expect(asked).toHaveLength(pages);
  });

  it('go back to the first message also past unsent ones, which show in their place', async () => {
    const everything = await readAll();
    for (const targetMessageId of [undefined, everything.at(-2)]) {
      service.fault({ path: paths.sendMessage, drop: true });
      await dispatch(sendMessage({ ...GROUP, text: 'Hỏng', targetMessageId }));
    }
    // These put several pages between the newest page and the two unsent rows, which are older
    // than all 65.
    for (let index = 0; index < 65; index += 1) await say(`Tin ${index}`);
    dispatch(trimMessages({ threadId: GROUP.conversationId, count: 3 }));
    await dispatch(refreshMessages(GROUP));
    const countShown = () => countLoadedRows(store.getState(), GROUP.conversationId);
    // The list holds the 10 rows of the page and the 2 unsent ones. While there is a token,
    // `countLoadedRows` leaves out rows older than the loaded pages, so only 10 are shown.
    expect([countShown(), getIds().length]).toEqual([10, 12]);
    expect((await readAll()).slice(-2)).toEqual(everything.slice(-2));
    expect(countShown()).toBe(getIds().length);
  });

  it('go back to the first message when the newest page is loaded again after many others', async () => {
    for (let index = 0; index < 70; index += 1) await say(`Tin ${index}`);
    await dispatch(refreshMessages(GROUP));
    for (let pages = 0; pages < 6; pages += 1) await dispatch(loadMoreMessages(GROUP));
    for (let index = 0; index < 12; index += 1) {
      const { id } = await say(`Mới ${index}`);
      dispatch(appendMessage({ id, ...GROUP, createdTime: new Date().toISOString() }));
    }
    // The newest page holds 10 of the 12 appended messages. Its oldest one, "Mới 2", is already a
    // row, so `countKept` keeps the whole list: 10 + 60 + 12 = 82 rows.
    await dispatch(refreshMessages(GROUP));
    expect(getIds().length).toBeGreaterThan(80);
    expect((await readAll()).at(-1)).toBe('hoi-me-an-tin-1');
  });

  it('can be requested again after a failure', async () => {
    const { prevToken } = getThread()!;
    service.fault({ path: paths.getMessages, status: 500 });
    await dispatch(loadMoreMessages(GROUP));
    expect(getThread()?.prevToken).toBe(prevToken);
    // The failed load has been taken out of `loading`, so this call sends a new request instead of
    // getting the old result.
    await dispatch(loadMoreMessages(GROUP));
    expect(getThread()?.prevToken).not.toBe(prevToken);
  });

  it('end when the service repeats its page tokens', async () => {
    const messages = getIds().map((id) => ({ id }));
    // The answers repeat the loaded rows, so nothing is added at the end and the loop goes on. The
    // list's own token brings "0", "0" brings "1", and "1" brings "0" again. That one was used
    // before, so the token is set to null after 3 requests.
    for (let pages = 0; pages < 20; pages += 1) {
      service.fault({ path: paths.getMessages, body: { payload: { messages, prevToken: `${pages % 2}` } } });
    }
    const asked = service.record(paths.getMessages);
    await dispatch(loadMoreMessages(GROUP));
    expect(getThread()?.prevToken).toBeNull();
    expect(asked).toHaveLength(3);
  });

  it('leave no gap when the list is reloaded meanwhile', async () => {
    const everything = await readAll();
    dispatch(trimMessages({ threadId: GROUP.conversationId, count: 3 }));
    await dispatch(refreshMessages(GROUP));
    const news: string[] = [];
    await overtake(
      service,
      paths.getMessages,
      () => dispatch(loadMoreMessages(GROUP)),
      async () => {
        // Fifteen messages don't fit on a page of 10, so the reloaded page can't reach the rows
        // that the outstanding older page would continue. `unshift` keeps the ids newest first,
        // like the rows.
        for (let index = 0; index < 15; index += 1) news.unshift((await say(`Tin ${index}`)).id);
        dispatch(changeUnseenCount({ conversationId: GROUP.conversationId, unseenCount: 15 }));
        await dispatch(refreshMessages(GROUP));
      },
    );
    expect(await readAll()).toEqual([...news, ...everything]);
  });

  it('continue where the reader is after the newest page was reloaded', async () => {
    await dispatch(loadMoreMessages(GROUP));
    const { prevToken } = getThread()!;
    const { id } = await say('Alo');
    await dispatch(refreshMessages(GROUP));
    expect(getIds()[0]).toBe(id);
    // The reloaded page overlaps the list, so the older rows stay. Taking over the token of the
    // newest page would request the second page again.
    expect(getThread()?.prevToken).toBe(prevToken);
  });
});

describe('the newest page', () => {
  it('is listed newest first, whichever order the service uses', async () => {
    // Same view and size as the query of `loadPage`, so the faked answer differs from a real one
    // only in its order.
    const page = await client.getMessages('lan.test', { threadId: GROUP.conversationId, viewMode: 'tree', size: 10 });
    service.fault({ path: paths.getMessages, body: { payload: { ...page, messages: page!.messages!.toReversed() } } });
    await dispatch(refreshMessages(GROUP));
    expect(getIds()).toEqual(page!.messages!.map(({ id }) => id));
  });

  it(
    'shows after a moment even if a message arrives meanwhile and the newer answer takes long',
    { timeout: 10_000 },
    async () => {
      const { id } = await say('Alo');
      const push = { action: NOTIFICATION_ACTION_CHAT, id, ...GROUP, roomType: 'group', text: 'Alo' };
      dispatch(trimMessages({ threadId: GROUP.conversationId }));
      await overtake(
        service,
        paths.getMessages,
        async () => {
          const loading = dispatch(refreshMessages(GROUP));
          // This fault lasts until the first load has ended. If that load waited for an answer
          // held back here, neither would finish and the test would run into its timeout.
          service.fault({ path: paths.getMessages, until: loading.then(() => undefined) });
          await loading;
        },
        async () => dispatch(handlePushData(push)),
      );
      expect(getIds()).toHaveLength(10);
      expect(getIds()[0]).toBe(id);
    },
  );

  it('leaves no gap between new and older messages', async () => {
    const everything = await readAll();
    const news: string[] = [];
    for (let index = 0; index < 15; index += 1) news.unshift((await say(`Tin ${index}`)).id);
    await dispatch(refreshMessages(GROUP));
    // The page ends at the tenth new message and doesn't reach a known row. The old rows are
    // dropped, because the other 5 new messages would be missing above them. Reading on brings
    // both back.
    expect(getIds()).toEqual(news.slice(0, 10));
    expect(await readAll()).toEqual([...news, ...everything]);
  });

  it('removes messages that were deleted on another phone, and keeps those received meanwhile', async () => {
    // Goes to the service only, so the store still lists the deleted messages when the page is
    // requested.
    await client.deleteConversations('lan.test', [GROUP.conversationId]);
    let id = '';
    await overtake(
      service,
      paths.getMessages,
      () => dispatch(refreshMessages(GROUP)),
      async () => {
        ({ id } = await say('Alo'));
        dispatch(appendMessage({ id, ...GROUP, createdTime: new Date().toISOString() }));
      },
    );
    // The rows are "Alo" followed by the old ones, but only the old ones were listed at the time
    // of the request. `countKept` finds the first of them at index 1 and keeps one row.
    expect(getIds()).toEqual([id]);
  });

  it('is loaded again if messages were missed while it was loading', async () => {
    // Registers the list as open until `close` is called.
    const close = addMessageList(GROUP);
    const news: string[] = [];
    await overtake(
      service,
      paths.getMessages,
      () => dispatch(refreshMessages(GROUP)),
      async () => {
        for (const text of ['Alo', 'Có ai không?']) news.unshift((await say(text)).id);
        dispatch(handleSyncRequestPush({ type: 'conversations' }));
      },
    );
    // The second load is started by the push and not awaited above, so its result has to be polled
    // for.
    await vi.waitFor(() => expect(getIds().slice(0, 2)).toEqual(news));
    close();
  });

  it('leaves out no message that arrives while it is loading, before the list is on screen', async () => {
    await dispatch(getConversationList());
    const news: string[] = [];
    await overtake(
      service,
      paths.getMessages,
      () => dispatch(refreshMessages(GROUP)),
      async () => {
        for (const text of ['Alo', 'Có ai không?']) {
          const { id } = await say(text);
          news.unshift(id);
          const createdTime = new Date().toISOString();
          // Unlike in the test before, no list is registered, and each message is reported by its
          // own push.
          dispatch(handlePushData({ action: 'chat-message', id, ...GROUP, type: 'user', ownerId: 'minh', text, createdTime }));
        }
      },
    );
    expect(getIds().slice(0, 2)).toEqual(news);
  });

  it('is also loaded for the next user while it is loading for the previous one', async () => {
    await overtake(
      service,
      paths.getMessages,
      () => dispatch(refreshMessages(GROUP)),
      async () => {
        dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
        // The key in `loading` includes the user, so this sends its own request. Otherwise it
        // would wait for the page of the previous user.
        await dispatch(refreshMessages(GROUP));
        expect(getIds()).toHaveLength(10);
      },
    );
  });

  it('does not delete a message again that was restored while it was loading', async () => {
    const { id } = await client.sendMessage('lan.test', { cid: 'message-lan', ...GROUP, text: 'Nhầm' });
    await client.revokeMessages('lan.test', { ids: [id] });
    await dispatch(refreshMessages(GROUP));
    await overtake(
      service,
      paths.getMessages,
      () => dispatch(refreshMessages(GROUP)),
      async () => {
        await client.recoverMessages('lan.test', { ids: [id] });
        // The page was requested before the message was recovered and may still call it deleted.
        // The push reports the change, so `status` and `revokedBy` of that older copy must not be
        // applied.
        dispatch(handleChatMessagePush({ id, ...GROUP, type: 'user', ownerId: 'lan', text: 'Nhầm' }));
      },
    );
    expect(selectMessages(store.getState()).get(id)!.status).toBe('delivered');
  });

  it('does not undo the user’s changes to messages or the seen status that arrived while it was loading', async () => {
    const message = (id: string) => selectMessages(store.getState()).get(id);
    const { id } = await say('Alo');
    const { id: ownId } = await client.sendMessage('lan.test', { cid: 'message-lan', ...GROUP, text: 'Nhầm' });
    const { id: seenId } = await client.sendMessage('lan.test', { cid: 'message-lan-2', ...GROUP, text: 'Ai đi?' });
    await dispatch(refreshMessages(GROUP));
    await overtake(
      service,
      paths.getMessages,
      () => dispatch(refreshMessages(GROUP)),
      async () => {
        // One change for each group of fields in `findOutdated`: reactions, deletion and receipts.
        // The page requested earlier must not reset any of them.
        await dispatch(reactMessage({ id }));
        await dispatch(revokeMessage(ownId));
        await client.changeMessageStatus('minh.test', { ids: [seenId], status: 'seen' });
      },
    );
    expect(message(id)!.interact?.reactions).toEqual({ LIKE: 1 });
    expect(message(ownId)!.status).toBe('deleted');
    expect(message(seenId)!.memberSeenCount).toBe(2);
  });
});

it('shows all replies to a message and loads the missing ones', async () => {
  for (let index = 0; index < 12; index += 1) await say(`Món ${index}`, { repliedThreadId: ROOT });
  await dispatch(refreshMessages(GROUP));
  // The page of the conversation brings only the newest replies along. The others have to be
  // loaded through the token of the thread.
  expect(getIds(ROOT)).toHaveLength(2);
  while (getThread(ROOT)?.prevToken) await dispatch(loadMoreChatReplies(ROOT));
  // A `visibleCount` of -1 stands for all replies. The service's count must match the loaded rows,
  // and more than 12 means that replies from before this test were loaded too.
  expect(getThread(ROOT)).toMatchObject({ visibleCount: -1, messageCount: getIds(ROOT).length });
  expect(getIds(ROOT).length).toBeGreaterThan(12);
});
