// All common components side by side, with the longest texts they must support.
import { Map } from 'immutable';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { StyleSheet, Text, View } from 'react-native';
import { Provider } from 'react-redux';
import { applyMiddleware, legacy_createStore as createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { REACTION_MAP, TIME_DAY, TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import { setLanguage } from 'zelto-app-base/strings/language';
import { BorderedButton } from './buttons/BorderedButton';
import { ButtonCaption } from './buttons/ButtonCaption';
import { ButtonText } from './buttons/ButtonText';
import { FlatTextButton } from './buttons/FlatTextButton';
import { PrimaryButton } from './buttons/PrimaryButton';
import { CloseButton } from './dialogs/CloseButton';
import { DialogContainer } from './dialogs/DialogContainer';
import { MentionIcon } from './icons/MentionIcon';
import { TalkIcon } from './icons/TalkIcon';
import { BadgeDot } from './indicators/BadgeDot';
import { Circle } from './indicators/Circle';
import { LoadingIndicator } from './indicators/LoadingIndicator';
import { LoadingPlaceholder } from './indicators/LoadingPlaceholder';
import { TvStaticBackground } from './indicators/TvStaticBackground';
import { LoginGuard } from './login/LoginGuard';
import { AvatarGroup } from './people/AvatarGroup';
import { ContactRow } from './people/ContactRow';
import { OnlineBadge } from './people/OnlineBadge';
import { UserAvatar } from './people/UserAvatar';
import { UserName } from './people/UserName';
import { setReduxContext } from './registries';
import { sounds } from './res/sounds';
import { ReactionButton } from './reactions/ReactionButton';
import { ReactionIcon } from './reactions/ReactionIcon';
import { ACCENT, PRIMARY, PRIMARY_DARK, TEXT_BLACK_SECONDARY } from './theme/colors';
import { TimeText } from './time/TimeText';
import { TopicLabel } from './topics/TopicLabel';
import { VoiceMessageBar } from './voice/VoiceMessageBar';

/**
 * The users known to the store, by id. An id outside this list, such as 'stranger' below, has no
 * contact to take a name from. The name of thao is long on purpose of the layout: it is also drawn
 * in a width of 180 and limited to one line.
 */
const NAMES = {
  lan: 'Nguyễn Thị Lan',
  minh: 'Trần Hoàng Minh',
  thao: 'Công Tằng Tôn Nữ Thanh Thảo Nguyên',
  bao: 'Lê Quốc Bảo',
  hoa: 'Phạm Quỳnh Hoa',
  quan: 'Đỗ Quân',
};
/**
 * Keeps the order in which the names are written, so the first three, used for the contact rows,
 * are lan, minh and thao.
 */
const IDS = Object.keys(NAMES);
/**
 * Read once, so that all times on the shelves count back from the same moment and two texts for
 * now - 5 * TIME_MIN show the same time.
 */
const now = Date.now();

/**
 * shelf chooses what is drawn. guest counts by its presence alone, with or without a value.
 */
const query = new URLSearchParams(globalThis.location.search);

/**
 * The whole store, which stays as it is: the reducer below returns this object for each action.
 * The token is the same one that the first avatars get as a prop, and the browser test expects it
 * in the header of their requests.
 */
const state = {
  authenState: { token: 'lan.sesame', userId: 'lan', anonymous: query.has('guest') },
  contactState: {
    contacts: Map(Object.entries(NAMES).map(([id, name]) => [id, { id, name, revision: 1 }])),
    phoneBook: Map(),
  },
  conversationState: {
    topics: Map({
      food: { id: 'food', title: 'Quán mới cần thử ở khu phố ẩm thực', color: '#EF5350' },
      money: { id: 'money', title: 'Góp tiền', color: '#1E88E5' },
    }),
  },
};

// Set before the first drawing, so that the captions are Vietnamese from the start. The browser
// tests look for these texts.
setLanguage('vi');

declare global {
  /** The actions in the gallery, in order. */
  var done: string[];
}
// Must exist before the render call at the end, because drawing an unknown user already adds an
// entry.
globalThis.done = [];
/**
 * The keys of sounds look like './name.mp3', so callers give only the bare name. The result is an
 * absolute address based on that of the page.
 */
const addressOf = (sound: string) => new URL(sounds[`./${sound}.mp3`]!, globalThis.location.href).href;
/**
 * void drops the new length that push returns, so tell can be used where a handler returns
 * nothing.
 */
const tell = (what: string) => void globalThis.done.push(what);

// These actions add a line to done instead of signing in or changing the page. Each call returns a
// function, which the thunk middleware runs when it is dispatched, so creating an action alone
// records nothing. They are registered before rendering, so that they are in place for the first
// component that needs them.
setReduxContext({
  startLogin: () => () => tell('login'),
  openUserPage:
    ({ id }) =>
    () =>
      tell(`page of ${id}`),
  // Returns a promise, but the entry is added as soon as the action is dispatched, since nothing
  // is awaited before it. Several ids end up in one entry: a and b give 'profile of a,b'.
  getUserProfiles:
    ({ ids }: { ids: string[] }) =>
    async () =>
      tell(`profile of ${ids.join()}`),
});

/**
 * Places its children side by side in a row that wraps. Contact rows, topic labels and voice bars
 * use styles.shelf without this row, so that they are stacked instead. dark puts the primary
 * colour behind the controls.
 */
function Shelf({ title, dark = false, children }: { title: string; dark?: boolean; children: ReactNode }) {
  return (
    <View style={[styles.shelf, dark && styles.dark]}>
      <Text style={styles.title}>{title}</Text>
      <View style={styles.row}>{children}</View>
    </View>
  );
}

/**
 * Moves the badge 4 beyond the right and bottom edges of the avatar it is drawn over. as const
 * keeps 'absolute' a literal, because a plain string would not fit the type of a style.
 */
const presence = { height: 18, style: { position: 'absolute', right: -4, bottom: -4 } } as const;

/**
 * The browser test depends on this content: it counts five pictures of minh and three in the
 * contact rows, and expects a profile request for 'stranger'. Adding or removing avatars here can
 * change its numbers.
 */
function People() {
  // The contact rows differ in more than the person: the avatar sizes are 42, 60 and 42, and the
  // times lie 25, 85 and 145 minutes back, as index * TIME_HOUR is added to the 25 minutes.
  return (
    <>
      <Shelf title="UserAvatar">
        {[16, 24, 42, 60, 72].map((size) => (
          <UserAvatar key={size} userId="minh" token="lan.sesame" size={size} />
        ))}
        <UserAvatar userId="hoa" shape="rounded" size={60} onPress={(id) => tell(`avatar of ${id}`)} />
        <UserAvatar size={42} backgroundColor="#eee" />
      </Shelf>
      <Shelf title="AvatarGroup">
        <AvatarGroup ids={IDS} />
        <AvatarGroup ids={IDS} avatarSize={36} overlapSize={10} />
        <AvatarGroup ids={IDS} layoutType="circle" avatarSize={60} />
        <AvatarGroup ids={['bao', 'hoa']} backupId="lan" layoutType="circle" avatarSize={42} />
      </Shelf>
      <Shelf title="OnlineBadge">
        <OnlineBadge />
        <OnlineBadge status="offline" lastOnline={now - 29 * TIME_MIN} />
        <OnlineBadge status="livecam" />
        <OnlineBadge status="chatcam" />
        <OnlineBadge status="offline" lastOnline={now - 29 * TIME_MIN} height={18} />
        <OnlineBadge status="offline" lastOnline={now - 23 * TIME_HOUR} limitOfflineTime={TIME_DAY} height={20} />
        {['online', 'chatcam', 'livecam', 'offline'].map((status) => (
          <View key={status}>
            <UserAvatar userId="quan" />
            <OnlineBadge {...presence} status={status} lastOnline={now - 12 * TIME_MIN} />
          </View>
        ))}
      </Shelf>
      <View style={styles.shelf}>
        <Text style={styles.title}>ContactRow</Text>
        {IDS.slice(0, 3).map((id, index) => (
          <ContactRow
            key={id}
            id={id}
            disabled={false}
            avatarSize={[42, 60, 42][index]}
            style={styles.contact}
            renderBelow={() => <TimeText time={now - 25 * TIME_MIN - index * TIME_HOUR} />}
          >
            <BorderedButton text="Kết bạn" />
          </ContactRow>
        ))}
        <UserName userId="thao" numberOfLines={1} style={{ width: 180 }} />
        <UserName userId="stranger" />
      </View>
    </>
  );
}

/**
 * Shows variants of one control next to each other: plain, disabled and busy buttons, counts from
 * one digit to seven, and voice bars with a sound, with a given duration or still loading. The
 * browser tests find several of them by text and order, so the two bars with real sounds must stay
 * first.
 */
function Controls() {
  // The two times of five minutes ago differ only in initExpanded, which lets a test press the
  // short one and compare. The two guarded buttons use tell as their handler with different data,
  // so a press that gets through to one can be told from the other in done.
  return (
    <>
      <Shelf title="PrimaryButton, BorderedButton">
        <PrimaryButton text="Đăng nhập" />
        <PrimaryButton text="Đăng nhập" disabled />
        <PrimaryButton text="Đăng nhập" isBusy />
        <PrimaryButton text="Đăng nhập để viết bình luận và nhắn tin cho bạn bè" />
        <BorderedButton text="Kết bạn" textColor="white" backgroundColor={PRIMARY} />
        <BorderedButton text="Từ chối lời mời" upperText={false} />
        <BorderedButton accessibilityLabel="Nhắc đến">
          <MentionIcon />
        </BorderedButton>
        <BorderedButton text="Xem tất cả những người đang theo dõi bạn và bạn bè" style={{ width: 160 }} />
        <BorderedButton text="Xem tất cả những người đang theo dõi bạn" upperText={false} style={{ width: 160 }} />
      </Shelf>
      <Shelf title="FlatTextButton, ButtonText, ButtonCaption, CloseButton" dark>
        <FlatTextButton text="Xong" />
        <FlatTextButton text="Xong" disabled />
        <ButtonText text="Để sau" />
        <ButtonCaption text="Bỏ qua" />
        {(['icon', 'icon-outline', 'icon-background', 'text'] as const).map((type) => (
          <CloseButton key={type} appearanceType={type} />
        ))}
      </Shelf>
      <Shelf title="Reactions">
        {REACTION_MAP.map((reaction) => (
          <ReactionButton key={reaction} reaction={reaction} onPress={() => undefined} />
        ))}
        {['like-outline', 'DISLIKE', 'LOVE'].map((name) => (
          <ReactionIcon key={name} name={name} size={20} />
        ))}
      </Shelf>
      <Shelf title="Circle, BadgeDot, MentionIcon, TalkIcon">
        {[7, 12, 999, 1500, 2_000_000].map((number) => (
          <Circle key={number} number={number} color={PRIMARY} />
        ))}
        <Circle number={12} color={PRIMARY_DARK} outline />
        <BadgeDot />
        <BadgeDot size={7} color={ACCENT} />
        <MentionIcon />
        <TalkIcon />
      </Shelf>
      <View style={styles.shelf}>
        <Text style={styles.title}>TopicLabel</Text>
        <TopicLabel id="food" style={styles.topic} />
        <TopicLabel id="money" style={styles.topic} reverse>
          <CloseButton tintColor={TEXT_BLACK_SECONDARY} appearanceType="icon" size={16} />
        </TopicLabel>
        <TopicLabel id="money" appearance="text" reverse />
      </View>
      <View style={styles.shelf}>
        <Text style={styles.title}>VoiceMessageBar</Text>
        <VoiceMessageBar url={addressOf('dating_matched')} />
        <VoiceMessageBar url={addressOf('message_knock')} backgroundColor="#8B1079" style={styles.voice} />
        <VoiceMessageBar url="/long" playableDuration={3_723_000} backgroundColor={ACCENT} style={styles.voice} />
        <VoiceMessageBar loading backgroundColor="#20303C" style={styles.voice} />
      </View>
      <Shelf title="TimeText">
        <TimeText time={now} />
        <TimeText time={now - 5 * TIME_MIN} />
        <TimeText time={now - 5 * TIME_MIN} initExpanded={false} />
        <TimeText time={now - 40 * TIME_DAY} />
        <TimeText time={now} appearance="HhMm" />
        <TimeText time={now} appearance="HhMmDdMm">
          <Text> · iPhone</Text>
        </TimeText>
      </Shelf>
      <Shelf title="LoadingIndicator, LoadingPlaceholder, TvStaticBackground">
        <LoadingIndicator />
        <LoadingIndicator type="primary" size={48} />
        <LoadingPlaceholder style={{ width: 40 }} />
        <TvStaticBackground style={{ width: 120, height: 68, justifyContent: 'flex-end' }}>
          <ButtonText text="Đã kết thúc" />
        </TvStaticBackground>
      </Shelf>
      <Shelf title="LoginGuard">
        <LoginGuard>
          <BorderedButton text="Theo dõi" data="follow" onPress={tell} />
        </LoginGuard>
        <LoginGuard disabled>
          <BorderedButton text="Trả lời" data="reply" onPress={tell} />
        </LoginGuard>
      </Shelf>
    </>
  );
}

/**
 * The container is drawn in place as part of the page, so no press is needed to open it. Its title
 * is long, to show how the header copes with it.
 */
function Dialogs() {
  const content = <Text style={{ padding: 16 }}>Nội dung của hộp thoại</Text>;
  return (
    <DialogContainer appearance="default" title="Yêu cầu quyền truy cập danh bạ điện thoại" contentContainerStyle={{}}>
      {content}
    </DialogContainer>
  );
}

/**
 * These are only elements: the component functions run when one is mounted, so just the chosen
 * shelf is drawn. That is also why this line can come before styles, which the functions read. The
 * keys are the names accepted by the shelf parameter.
 */
const SHELVES: Record<string, ReactNode> = { people: <People />, controls: <Controls />, dialogs: <Dialogs /> };

/**
 * Declared after the components that use it, which works because their bodies first run in the
 * render call below. That call therefore has to stay after this line.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: 'white' },
  shelf: { padding: 12, borderBottomWidth: 1, borderColor: '#eee' },
  dark: { backgroundColor: PRIMARY },
  title: { fontSize: 11, color: '#888', marginBottom: 8 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 14 },
  contact: { paddingVertical: 6 },
  topic: { padding: 6, marginBottom: 6, borderRadius: 8 },
  voice: { marginTop: 8 },
});

// Comes last, when the language, the actions and done are ready. thunk is needed because the
// registered actions are functions, which a plain Redux store refuses to dispatch. Without a shelf
// parameter people is drawn, and a name that is not in SHELVES leaves the page empty.
createRoot(globalThis.document.getElementById('root')!).render(
  <Provider store={createStore(() => state, applyMiddleware(thunk))}>
    <View style={styles.page}>{SHELVES[query.get('shelf') ?? 'people']}</View>
  </Provider>,
);
