/*
 * Connects each screen and top bar name with the component that navigation shows for it. Two
 * tables hold factories, one for components that get the store and one for those that don't.
 * Registration walks through both tables, then hands the same factories to the idle loader. Roots
 * and overlays refer to screens by these names alone, so registration has to come before the first
 * root is shown.
 */
import { Navigation, SCREEN_FAILURE, type ScreenComponent } from 'platform/navigation';
import { loadWhenIdle } from 'platform/scripts';
import { HomePage } from 'zelto-app-base/home/HomePage';
import {
  ACCOUNT_REVIEW_HISTORY_MODAL,
  ACCOUNT_REVIEW_PAGE,
  CHAT_CAM_PRIVACY_SETTING_MODAL,
  CHAT_CAM_REQUEST_MODAL,
  CHAT_CAM_VIEWER_MODAL,
  CHAT_DETAIL_PAGE,
  CHAT_PAGE,
  CHAT_THREAD_PAGE,
  CHAT_TOPIC_EDITOR_MODAL,
  CHAT_TOPIC_PICKER_MODAL,
  CHATCAM_BALLOON,
  CHATCAM_DEVICE_PERMISSION_MODAL,
  COMMENT_EDITOR_PAGE,
  CONTACT_PICKER_MODAL,
  CONVERSATION_PAGE,
  ERROR_PAGE,
  FEED_DETAIL_PAGE,
  FEED_LIST_PAGE,
  FEED_TOPIC_EDITOR_MODAL,
  FEED_TOPIC_SELECTOR_MODAL,
  HISTORY_PAGE,
  HOME_PAGE,
  INVITATION_DETAILS,
  INVITATION_EDITOR,
  LEARN_MORE_MODAL,
  LIVECAM_BALLOON,
  LIVECAM_PAGE,
  LIVECAM_PARTY_REQUEST_MODAL,
  LOG_PAGE,
  MEDIA_VIEWER_PAGE,
  MESSAGE_INFO_PAGE,
  MESSAGE_PREVIEW_MODAL,
  MORE_PAGE,
  NOTIFICATION_PAGE,
  PEOPLE_PAGE,
  PLASH_PAGE,
  PLAY_IN_PLAY_PAGE,
  PROFILE_PAGE,
  REMINDER_PAGE,
  ROOM_LIST_PAGE,
  ROOM_WARNING_MODAL,
  type ScreenName,
  SEARCH_MODAL,
  SEARCH_RESULT_MODAL,
  SELECT_INVITATION_ACTIVITY_PAGE,
  SETUP_CONTACT_PAGE,
  SETUP_NOTIFICATION_PAGE,
  SETUP_PROFILE_PAGE,
  SHARE_PICKER_MODAL,
  STATUS_EDITOR_PAGE,
  SYNC_CONTACT_PAGE,
  TERM_PAGE,
  TEXT_INPUT_MODAL,
  TOP_NOTIFICATION,
  type TopBarComponentName,
  USER_PAGE,
  USER_TOPIC_PAGE,
  VIDEO_VIEWER_PAGE,
  WEB_PAGE,
} from 'zelto-app-base/model/screenNames';
import { IconTitle } from 'zelto-app-base/navigation/IconTitle';
import { TextTitle } from 'zelto-app-base/navigation/TextTitle';
import { store } from 'zelto-app-base/store/store';
import { TermPage } from 'zelto-app-base/terms/TermPage';
import { ErrorPage } from './ErrorPage';

/**
 * Returns the component itself if it is part of the first load, or a promise if its module is
 * imported on demand. The import() sits inside the function, so building the tables below loads
 * none of those modules.
 */
type Factory = () => ScreenComponent | Promise<ScreenComponent>;

/** Components that don't use the store. */
const PLAIN_COMPONENTS = {
  // Registered without the store, so this component must not rely on getting one from its
  // registration. A component that starts to need it has to move to SCREENS.
  [PLASH_PAGE]: () => import('./PlashPage').then((module) => module.PlashPage),
  // This name comes from the navigation platform and not from the app's screen names, which is why
  // the type check below the table lists it separately.
  [SCREEN_FAILURE]: () => import('./ScreenFailure').then((module) => module.ScreenFailure),
  // Already loaded by the imports above, but still wrapped in a function, because registration and
  // idle loading expect a factory for every entry.
  IconTitle: () => IconTitle,
  TextTitle: () => TextTitle,
} satisfies { [Name in ScreenName | TopBarComponentName | typeof SCREEN_FAILURE]?: Factory };

/**
 * The names that SCREENS must cover. This works because the table above uses `satisfies`, which
 * keeps its exact keys. With a plain type annotation, keyof would yield every possible name and
 * nothing would be left to require here. 'FeedNotificationButton' is the one name exempted by
 * hand. Any other new name causes a type error until it has an entry in one of the tables.
 */
type Registered = Exclude<ScreenName | TopBarComponentName, keyof typeof PLAIN_COMPONENTS | 'FeedNotificationButton'>;

/**
 * Screens that the app may open with are part of its first load. All others are loaded on demand or when the phone is
 * idle.
 */
const SCREENS: Record<Registered, Factory> = {
  // Returned directly from a static import, so the first tab needs no further loading. Writing
  // import() here would make the start wait for another module.
  [HOME_PAGE]: () => HomePage,
  // The other four tabs are in the home root as well, but their modules are imported separately,
  // so they don't add to the first load. The `then` picks the named export, since navigation needs
  // the component and not the module around it.
  [CONVERSATION_PAGE]: () => import('zelto-app-base/chat/list/ConversationPage').then((module) => module.ConversationPage),
  // Keys without brackets are top bar components, whose names are written out here instead of
  // coming from constants. The type of the table still checks their spelling.
  ConversationListEditButton: () =>
    import('zelto-app-base/chat/list/ConversationListEditButton').then((module) => module.ConversationListEditButton),
  ConversationScreenTitle: () =>
    import('zelto-app-base/chat/list/ConversationScreenTitle').then((module) => module.ConversationScreenTitle),
  [ROOM_LIST_PAGE]: () => import('zelto-app-base/rooms/RoomListPage').then((module) => module.RoomListPage),
  [NOTIFICATION_PAGE]: () => import('zelto-app-base/notifications/NotificationPage').then((module) => module.NotificationPage),
  [MORE_PAGE]: () => import('zelto-app-base/more/MorePage').then((module) => module.MorePage),
  // The terms can be the root in place of the tabs, so this page is loaded statically like the
  // home page.
  [TERM_PAGE]: () => TermPage,
  // Also a root of its own. Because it is part of the first load, it can be shown even when no
  // further module can be loaded.
  [ERROR_PAGE]: () => ErrorPage,
  [ACCOUNT_REVIEW_HISTORY_MODAL]: () =>
    import('zelto-app-base/moderation/reviews/AccountReviewHistoryModal').then((module) => module.AccountReviewHistoryModal),
  [ACCOUNT_REVIEW_PAGE]: () =>
    import('zelto-app-base/moderation/reviews/AccountReviewPage').then((module) => module.AccountReviewPage),
  [CHAT_DETAIL_PAGE]: () => import('zelto-app-base/rooms/details/ChatDetailPage').then((module) => module.ChatDetailPage),
  [CHAT_PAGE]: () => import('zelto-app-base/chat/screens/ChatPage').then((module) => module.ChatPage),
  [CHAT_THREAD_PAGE]: () => import('zelto-app-base/chat/screens/ChatThreadPage').then((module) => module.ChatThreadPage),
  // canNotify() finds the screens without banners by their registered name. This one is among
  // them, as are the text input, the live cam page and both viewers, so a different name here
  // would let banners cover it.
  [CHAT_TOPIC_EDITOR_MODAL]: () =>
    import('zelto-app-base/chat/pickers/ChatTopicEditorModal').then((module) => module.ChatTopicEditorModal),
  [CHAT_TOPIC_PICKER_MODAL]: () =>
    import('zelto-app-base/chat/pickers/ChatTopicPickerModal').then((module) => module.ChatTopicPickerModal),
  // Some chat and live components come from common-components instead of the app's own folders,
  // but they are registered in the same way and get the same store.
  ChatScreenTitle: () => import('common-components/chat/title/ChatScreenTitle').then((module) => module.ChatScreenTitle),
  ConversationOptionButton: () =>
    import('zelto-app-base/chat/screens/ConversationOptionButton').then((module) => module.ConversationOptionButton),
  [CHATCAM_BALLOON]: () => import('common-components/live/ChatcamBalloon').then((module) => module.ChatcamBalloon),
  [CHATCAM_DEVICE_PERMISSION_MODAL]: () =>
    import('zelto-app-base/permissions/ChatcamDevicePermissionModal').then((module) => module.ChatcamDevicePermissionModal),
  [CHAT_CAM_PRIVACY_SETTING_MODAL]: () =>
    import('zelto-app-base/live/screens/ChatCamPrivacySettingModal').then((module) => module.ChatCamPrivacySettingModal),
  [CHAT_CAM_REQUEST_MODAL]: () =>
    import('zelto-app-base/live/screens/ChatCamRequestModal').then((module) => module.ChatCamRequestModal),
  [CHAT_CAM_VIEWER_MODAL]: () =>
    import('zelto-app-base/live/screens/ChatCamViewerModal').then((module) => module.ChatCamViewerModal),
  ChatCamButton: () => import('common-components/live/ChatCamButton').then((module) => module.ChatCamButton),
  LivecamButton: () => import('common-components/live/LivecamButton').then((module) => module.LivecamButton),
  [COMMENT_EDITOR_PAGE]: () => import('zelto-app-base/comments/CommentEditorPage').then((module) => module.CommentEditorPage),
  [CONTACT_PICKER_MODAL]: () =>
    import('zelto-app-base/chat/pickers/ContactPickerModal').then((module) => module.ContactPickerModal),
  [FEED_DETAIL_PAGE]: () => import('zelto-app-base/comments/FeedDetailPage').then((module) => module.FeedDetailPage),
  FeedDetailTitle: () => import('zelto-app-base/comments/FeedDetailTitle').then((module) => module.FeedDetailTitle),
  [FEED_LIST_PAGE]: () => import('zelto-app-base/feed/FeedListPage').then((module) => module.FeedListPage),
  [FEED_TOPIC_EDITOR_MODAL]: () =>
    import('zelto-app-base/postEditor/FeedTopicEditorModal').then((module) => module.FeedTopicEditorModal),
  [FEED_TOPIC_SELECTOR_MODAL]: () =>
    import('zelto-app-base/postEditor/FeedTopicSelectorModal').then((module) => module.FeedTopicSelectorModal),
  FeedEditorTitle: () => import('zelto-app-base/postEditor/FeedEditorTitle').then((module) => module.FeedEditorTitle),
  [HISTORY_PAGE]: () => import('zelto-app-base/search/history/HistoryPage').then((module) => module.HistoryPage),
  [INVITATION_DETAILS]: () =>
    import('zelto-app-base/rooms/invitations/InvitationDetails').then((module) => module.InvitationDetails),
  [INVITATION_EDITOR]: () =>
    import('zelto-app-base/rooms/invitations/InvitationEditor').then((module) => module.InvitationEditor),
  // The path is relative because the modal lies in this folder. The path of an import() has to
  // stay a literal string, so that the bundler can find the module.
  [LEARN_MORE_MODAL]: () => import('./LearnMoreModal').then((module) => module.LearnMoreModal),
  [LIVECAM_BALLOON]: () => import('common-components/live/LivecamBalloon').then((module) => module.LivecamBalloon),
  [LIVECAM_PAGE]: () => import('zelto-app-base/live/screens/LivecamPage').then((module) => module.LivecamPage),
  [LIVECAM_PARTY_REQUEST_MODAL]: () =>
    import('zelto-app-base/live/screens/LivecamPartyRequestModal').then((module) => module.LivecamPartyRequestModal),
  [LOG_PAGE]: () => import('zelto-app-base/log/LogPage').then((module) => module.LogPage),
  [MEDIA_VIEWER_PAGE]: () => import('zelto-app-base/media/MediaViewerPage').then((module) => module.MediaViewerPage),
  [MESSAGE_INFO_PAGE]: () => import('zelto-app-base/rooms/details/MessageInfoPage').then((module) => module.MessageInfoPage),
  [MESSAGE_PREVIEW_MODAL]: () =>
    import('zelto-app-base/chat/screens/MessagePreviewModal').then((module) => module.MessagePreviewModal),
  // The component is called PeopleTabsPage, unlike its screen name. Code that opens the screen
  // must use the name, so the component can be exchanged here without touching the callers.
  [PEOPLE_PAGE]: () => import('zelto-app-base/people/lists/PeopleTabsPage').then((module) => module.PeopleTabsPage),
  [PLAY_IN_PLAY_PAGE]: () => import('common-components/media/PlayInPlayPage').then((module) => module.PlayInPlayPage),
  [PROFILE_PAGE]: () => import('zelto-app-base/people/profile/ProfilePage').then((module) => module.ProfilePage),
  [ROOM_WARNING_MODAL]: () => import('zelto-app-base/rooms/RoomWarningModal').then((module) => module.RoomWarningModal),
  [SEARCH_MODAL]: () => import('zelto-app-base/search/SearchModal').then((module) => module.SearchModal),
  [SEARCH_RESULT_MODAL]: () => import('zelto-app-base/search/SearchResultModal').then((module) => module.SearchResultModal),
  SearchHeader: () => import('zelto-app-base/search/SearchHeader').then((module) => module.SearchHeader),
  [SELECT_INVITATION_ACTIVITY_PAGE]: () =>
    import('zelto-app-base/rooms/invitations/SelectInvitationActivityPage').then((module) => module.SelectInvitationActivityPage),
  [SETUP_PROFILE_PAGE]: () =>
    import('zelto-app-base/people/firstSteps/SetupProfilePage').then((module) => module.SetupProfilePage),
  [SETUP_CONTACT_PAGE]: () =>
    import('zelto-app-base/people/firstSteps/SetupContactPage').then((module) => module.SetupContactPage),
  [SETUP_NOTIFICATION_PAGE]: () =>
    import('zelto-app-base/people/firstSteps/SetupNotificationPage').then((module) => module.SetupNotificationPage),
  [REMINDER_PAGE]: () => import('zelto-app-base/reminders/ReminderPage').then((module) => module.ReminderPage),
  [SHARE_PICKER_MODAL]: () => import('zelto-app-base/chat/pickers/SharePickerModal').then((module) => module.SharePickerModal),
  [STATUS_EDITOR_PAGE]: () => import('zelto-app-base/postEditor/StatusEditorPage').then((module) => module.StatusEditorPage),
  [SYNC_CONTACT_PAGE]: () => import('zelto-app-base/people/lists/SyncContactPage').then((module) => module.SyncContactPage),
  [TEXT_INPUT_MODAL]: () => import('zelto-app-base/chat/pickers/TextInputModal').then((module) => module.TextInputModal),
  // Shown as an overlay above the tabs and not opened as a page. The overlay is requested only
  // when the phone is idle after new tabs were built, so its module isn't needed for the first
  // screen.
  [TOP_NOTIFICATION]: () => import('zelto-app-base/banner/TopNotification').then((module) => module.TopNotification),
  [USER_PAGE]: () => import('zelto-app-base/people/pages/UserPage').then((module) => module.UserPage),
  [USER_TOPIC_PAGE]: () => import('zelto-app-base/people/pages/UserTopicPage').then((module) => module.UserTopicPage),
  UserPageTitle: () => import('zelto-app-base/people/pages/UserPageTitle').then((module) => module.UserPageTitle),
  [VIDEO_VIEWER_PAGE]: () => import('zelto-app-base/media/VideoViewerPage').then((module) => module.VideoViewerPage),
  [WEB_PAGE]: () => import('zelto-app-base/links/WebPage').then((module) => module.WebPage),
};

/**
 * Fills the registry from both tables. Only the factories are handed over, so a new screen needs
 * just an entry in a table and no change here.
 */
export function registerScreens(): void {
  // The third argument marks the difference between the tables: these components are registered
  // with the store, those in the next loop without it.
  for (const [name, factory] of Object.entries(SCREENS)) Navigation.registerComponent(name, factory, { store });
  for (const [name, factory] of Object.entries(PLAIN_COMPONENTS)) Navigation.registerComponent(name, factory);
  // Merging the tables can't drop an entry, because the type of SCREENS excludes the names in
  // PLAIN_COMPONENTS. A module requested both here and by an opened screen is still evaluated only
  // once, as import() returns the same module again. For components of the first load, the factory
  // just returns what is already there.
  for (const factory of Object.values({ ...SCREENS, ...PLAIN_COMPONENTS })) loadWhenIdle(factory);
}
