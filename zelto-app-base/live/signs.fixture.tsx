// What tells of live cameras beside each other, or with `&show=` one of the sheets: requests, viewers or privacy.
import { Set } from 'immutable';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Provider } from 'react-redux';
import { SystemMessage } from 'common-components/chat/message/SystemMessage';
import { AnimatedRing } from 'common-components/live/AnimatedRing';
import { ChatCamButton } from 'common-components/live/ChatCamButton';
import { ChatcamRequestIndicator } from 'common-components/live/ChatcamRequestIndicator';
import { FriendsLivecamStrip } from 'common-components/live/FriendsLivecamStrip';
import { LivecamButton } from 'common-components/live/LivecamButton';
import { LiveStreamIndicator } from 'common-components/live/LiveStreamIndicator';
import { PinnedChatcamList } from 'common-components/live/PinnedChatcamList';
import { StreamStatusBadge } from 'common-components/live/StreamStatusBadge';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { setReduxContext } from 'common-components/registries';
import { BLACK_70, LIVECAM_COLOR, NAVIGATION_BAR_BUTTON_COLOR } from 'common-components/theme/colors';
import { CARD_SHADOW_CONTAINER } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import { updateConversations } from 'zelto-app-base/chat/actions';
import 'zelto-app-base/chat/slices';
import { TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import * as codes from 'zelto-app-base/model/messages';
import {
  CHAT_CAM_STATUS_INITIALIZING,
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_TYPE_PUBLISHERS,
} from 'zelto-app-base/model/streams';
import { getUserProfiles } from 'zelto-app-base/people/operations';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession, updateGlobalPermissions } from 'zelto-app-base/session/state';
import { offeredOperations } from 'zelto-app-base/shell/offered';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { changePrivacyPasscode, changePrivacyScope } from './privacy/operations';
import { ChatCamPrivacySettingModal } from './screens/ChatCamPrivacySettingModal';
import { ChatCamRequestModal } from './screens/ChatCamRequestModal';
import { ChatCamViewerModal } from './screens/ChatCamViewerModal';
import { addChatcamRequest, addStreams, updateChatCamStreamInfo } from './state';

/**
 * The address of the page chooses what it shows: `language`, `asked`, `own` and `show` are all
 * read from here. The store is filled before anything is rendered, so the first picture already
 * has its data.
 */
const query = new URLSearchParams(location.search);
setLanguage(query.get('language') ?? 'vi');
setReduxContext(offeredOperations, store);

const { dispatch } = store;
/**
 * A single reading of the clock, so that the ages of the streams, requests and messages agree with
 * each other.
 */
const now = Date.now();
/**
 * Turns an age in ms into a start time in ISO 8601, the format from which the reducer derives
 * `startedTimeMs`.
 */
const startedTime = (age: number) => new Date(now - age).toISOString();
/**
 * The keys serve as user ids and as streamer ids, so they must match the ids in the streams,
 * requests and messages below. The long name of `bao` shows what happens when space runs out.
 */
const people = { minh: 'Trần Hoàng Minh', hoa: 'Phạm Quỳnh Hoa', bao: 'Công Tằng Tôn Nữ Thanh Thảo Nguyên', quan: 'Đỗ Quân' };

// Makes `lan` the user of this phone. The record that `own` adds further down has the same id, so
// that it counts as the user's own stream.
dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
dispatch(
  updateGlobalPermissions({
    permissions: ['stream_chatcam_publish', 'stream_video_publish'].map((permission) => ({ permission, status: 'authorized' })),
  }),
);
dispatch(updateContacts(Object.entries(people).map(([id, name]) => ({ id, name, relationship: 'friend' }))));
// Each stream differs in what a sign can show: a chatcam with 12 viewers, a livestream that has
// run for an hour, one that needs a passcode, and one that has to be asked for. Fields left out
// get the defaults of a new record, so `minh` and `quan` are chatcams, and `bao` and `quan` have
// no start time.
dispatch(
  addStreams([
    { streamerId: 'minh', startedTime: startedTime(TIME_MIN), noSubscribers: 12 },
    { streamerId: 'hoa', streamMode: 'livestream', startedTime: startedTime(TIME_HOUR) },
    { streamerId: 'bao', streamMode: 'livestream', subscribeMode: 'passcode' },
    { streamerId: 'quan', subscribeMode: 'unknown' },
  ]),
);
/**
 * The user and the four friends, five ids in all. They are the members of the group whose pinned
 * chatcams are shown.
 */
const ids = ['lan', ...Object.keys(people)];
dispatch(updateConversations([{ id: 'team', conversationType: 'group', members: ids.map((id) => ({ id })) }]));
// The parameter needs no value. Both requests have the same time, so their order in the list comes
// from the order in which they are added.
if (query.has('asked')) {
  ['minh', 'bao'].forEach((senderId) =>
    dispatch(addChatcamRequest({ id: `chatcam-request:${senderId}`, senderId, createdTimeMs: now })),
  );
}
// `own=live` shows the user's camera as streaming, while any other value, even none, leaves it
// starting up. The type for publishers is what makes `selectCamera` return the record; it has no
// real connection or video.
if (query.has('own')) {
  const status = query.get('own') === 'live' ? CHAT_CAM_STATUS_STREAMING : CHAT_CAM_STATUS_INITIALIZING;
  dispatch(updateChatCamStreamInfo({ streamerId: 'lan', streamType: CHAT_CAM_TYPE_PUBLISHERS, status }));
}

/**
 * A row of signs that wraps when it is full. Without `isDark` the second style is undefined, which
 * React Native ignores.
 */
const Shelf = ({ isDark, children }: { isDark?: boolean; children: ReactNode }) => (
  <View
    style={[
      { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, padding: 12 },
      isDark && { backgroundColor: BLACK_70 },
    ]}
  >
    {children}
  </View>
);

/**
 * The set has six viewers, the five ids and `nam`, who isn't among the contacts. The count is far
 * higher because the ids stand only for the latest viewers.
 */
const live = { streamMode: 'livestream', viewCount: 1250, subcriberIdSet: Set([...ids, 'nam']) };
const request = { owner: 'bao', messageId: 'asked' };

/**
 * Apart from what is passed as props here, the signs depend on the records dispatched above, so a
 * change to those streams or ids also changes this picture.
 */
function Signs() {
  // The first indicator starts 3000 ms short of an hour, so it passes the full hour about three
  // seconds after loading and the change can be watched. The second gets a start time that is no
  // date.
  return (
    <ScrollView style={{ flex: 1 }}>
      <Shelf isDark>
        <LiveStreamIndicator {...live} startTime={startedTime(TIME_HOUR - 3000)} onPress={() => undefined} />
        <LiveStreamIndicator streamMode="chatcam" startTime="soon" />
        <LiveStreamIndicator appearance="simple" streamMode="chatcam" viewCount={3} />
        <ChatcamRequestIndicator size={28} />
        <ChatcamRequestIndicator size={15} />
      </Shelf>
      <Shelf>
        <ChatCamButton tintColor={NAVIGATION_BAR_BUTTON_COLOR} />
        <LivecamButton size={24} tintColor={LIVECAM_COLOR} />
        {Object.keys(people).map((id) => (
          <StreamStatusBadge key={id} streamerId={id} />
        ))}
        <AnimatedRing style={{ width: 60, height: 60, alignItems: 'center', justifyContent: 'center' }}>
          <UserAvatar userId="minh" size={54} />
        </AnimatedRing>
      </Shelf>
      <FriendsLivecamStrip />
      <Shelf>
        <PinnedChatcamList conversationId="team" maxAutoPlayViewers={1} contentContainerStyle={[CARD_SHADOW_CONTAINER, { padding: 4 }]} />
      </Shelf>
      <Shelf>
        <SystemMessage code={codes.MESSAGE_SYSTEM_PUBLISH_CHAT_CAM} data={{ userId: 'minh', streamerId: 'minh' }} createdTimeMs={now} />
        <SystemMessage code={codes.MESSAGE_SYSTEM_REQUEST_CHAT_CAM} data={request} />
        <SystemMessage
          code={codes.MESSAGE_SYSTEM_REQUEST_PIN_ATTACHMENT}
          data={{ ...request, roomId: 'team', attachmentId: 'bao', attachmentType: 'chatcam' }}
        />
      </Shelf>
    </ScrollView>
  );
}

const screen = { componentId: 'sheet' };
/**
 * Functions rather than elements, so that only the chosen sheet is created. The viewers are those
 * of `minh`, whose stream was added above.
 */
const SHEETS: Record<string, () => ReactNode> = {
  requests: () => <ChatCamRequestModal {...screen} />,
  viewers: () => <ChatCamViewerModal {...screen} streamerId="minh" />,
  privacy: () => <ChatCamPrivacySettingModal {...screen} />,
};

// Only the privacy sheet needs these settings. Both changes are awaited, one after the other, so
// that they are finished before the sheet is rendered.
if (query.get('show') === 'privacy') {
  await dispatch(changePrivacyScope('whitelist', true));
  await dispatch(changePrivacyPasscode('1234'));
}
// Rendering doesn't wait for this profile, so `nam` may at first appear without it.
void dispatch(getUserProfiles({ ids: ['nam'] }));
// A missing or unknown `show` has no entry in `SHEETS` and falls back to the signs.
createRoot(document.getElementById('root')!).render(
  <Provider store={store}>{(SHEETS[query.get('show') ?? ''] ?? (() => <Signs />))()}</Provider>,
);
