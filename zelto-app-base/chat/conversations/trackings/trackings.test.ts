/*
 * Dispatches tracking actions to the app's store while a test service records the requests, in one
 * sequence whose later steps rely on the earlier ones.
 */
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import 'zelto-app-base/chat/slices';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { changeLastAccessTopic } from './operations';
import { clearConversationTrackings, enableTopicSuggestions, updateLastSendMessageTime } from './state';

const service = await startServiceForLan();
const { dispatch, getState } = store;
const trackings = () => getState().micsState?.conversationTrackings;

it('remembers the last actions in a conversation or topic until the app restarts', async () => {
  const touched = service.record(paths.touchChatTopic);
  const start = Date.now();
  dispatch(updateLastSendMessageTime({ topicId: 't' }));
  dispatch(updateLastSendMessageTime({}));
  dispatch(changeLastAccessTopic('a', 't'));
  const before = trackings();
  // Repeating the same topic changes nothing, and b without a topic equals the defaults, so the
  // table must stay the same object and get no record for b.
  dispatch(changeLastAccessTopic('a', 't'));
  dispatch(changeLastAccessTopic('b', ''));
  expect(trackings()).toBe(before);
  dispatch(enableTopicSuggestions('a', false));
  expect(trackings()).toEqual({
    t: { id: 't', showTopicSuggestions: true, lastAccessTopicId: null, lastSendMessageTime: expect.any(Number) },
    a: { id: 'a', showTopicSuggestions: false, lastAccessTopicId: 't', lastSendMessageTime: 0 },
  });
  expect(trackings()!.t!.lastSendMessageTime).toBeGreaterThanOrEqual(start);
  // A request is sent at each opening of t, even the repeated one, but not for b. The dispatch
  // does not wait for it, hence the polling.
  await vi.waitFor(() => expect(touched).toEqual([{ ids: ['t'] }, { ids: ['t'] }]));
  dispatch(clearConversationTrackings());
  expect(trackings()).toEqual({});
});
