/*
 * Follows the user's "yes" to joining a livecam until their camera either stays on or is turned
 * off. Dialogs are mocked, so the test presses the button itself, and publishing is replaced by a
 * stub that goes live at once. The request to the streamer still goes to the test service, which
 * records it and can be made to fail.
 */
import { alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { changePermissions } from 'zelto-app-base/permissions/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { alertMergeStream } from './party';
import type { PublishOptions } from './publishing/connection';
import { enterLivecamScreen, leaveLivecamScreen } from './screens/livecamScreen';
import { selectStream } from './selectors';
import { reset, updateChatCamStreamInfo } from './state';

vi.mock('platform/dialogs');
// `vi.mock` is hoisted above the imports, so `store` may be used only inside the inner function,
// which runs later.
vi.mock('./publishing/operations', () => ({
  preparePublishStream:
    ({ resolve }: PublishOptions) =>
    async () => {
      const status = 'CHAT_CAM_STATUS_STREAMING';
      // The camera has to be in the store before `resolve` runs, since the code under test then
      // updates or closes it.
      store.dispatch(updateChatCamStreamInfo({ streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS', status }));
      resolve?.({ streamerId: 'lan' });
    },
}));

const service = await startServiceForLan();
const { dispatch, getState } = store;

it.each([
  { name: 'stays on when its streamer is asked', isWatched: true, isAsked: true, alive: true },
  { name: 'is turned off when the service fails', isWatched: true, status: 500, isAsked: true, alive: false },
  { name: 'is turned off when the user has closed the livecam meanwhile', isWatched: false, isAsked: false, alive: false },
])('a camera that is about to join a livecam $name', async ({ isWatched, status, isAsked, alive }) => {
  dispatch(reset());
  dispatch(changePermissions({ camera: 'authorized', microphone: 'authorized', location: 'authorized' }));
  dispatch(updateConversations([{ id: 'minh', conversationType: 'userroom' }]));
  const props = {
    componentId: 'c',
    streamerId: 'minh',
    streamType: 'CHAT_CAM_TYPE_SUBCRIBERS',
    streamMode: 'livestream',
  } as const;
  // In the last row no livecam screen is open, which is what the code takes as closed by the user.
  if (isWatched) enterLivecamScreen({ props });
  const asked = service.record(paths.pinConversationAttachment);
  service.fault({ path: paths.pinConversationAttachment, body: {}, status });
  dispatch(alertMergeStream({ streamerId: 'minh' }));
  // Earlier rows leave their calls in the mock, so the last one counts. The "yes" button exists
  // only if no own camera is alive, which the reset ensures.
  vi.mocked(alert).mock.lastCall![0].buttons!.find(({ text }) => text === commonLabels.yes)!.onPress!();
  // Until the camera appears `alive` is `undefined`, not `false`, so the last row can't pass
  // before anything has happened.
  await vi.waitFor(() => expect([asked.length > 0, selectStream(getState())?.alive]).toEqual([isAsked, alive]));
  leaveLivecamScreen({ props });
});
