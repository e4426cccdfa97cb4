/*
 * Checks the endpoint functions against a table that holds the path, the arguments, the expected
 * body and the kind of result of each. The table is flattened into `calls`, with one case for each
 * example, and each case runs twice against a mocked `request` that answers with the shared
 * `reply`: once with a full body and once with null. Further tests compare the table with `paths`
 * and with the naming rule in `effects`, and feed malformed records to the chat decoders.
 */
import { type HttpOptions, request } from 'platform/http';
import { beforeEach, expect, it, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { getConversationList, getMessages } from './chat';
import { changesNothing, READING } from './effects';
import { paths } from './paths';
import { loadRooms } from './rooms';

// Vitest moves `vi.mock` above the imports, so the endpoint modules already get the mock when they
// load. With a factory, the real module isn't loaded at all.
vi.mock('platform/http', () => ({ request: vi.fn() }));
// A fixed text makes a generated `cid` predictable, which is why `calls` can expect 'random' in
// the bodies.
vi.mock('platform/randomText', () => ({ randomText: () => 'random' }));

const item = { name: 'An' };
/**
 * A single reply that suits all kinds of decoders, as each picks the part it knows. The first
 * entry of `payloads` has a payload with its own id, which wins over that of the entry: 'records'
 * gives 'b', not 'a'. The entry 'c' has no payload and stays as a bare id. For 'feed' and
 * 'comment' the id 'x' comes from the body itself, because `payload` has none.
 */
const body = { id: 'x', code: 0, payload: item, payloads: [{ id: 'a', payload: { id: 'b', ...item } }, { id: 'c' }] };

/** The result of each kind of decoder, for this body and for null. */
const results = {
  body: [body, null],
  payload: [item, undefined],
  payloads: [body.payloads, undefined],
  page: [item, {}],
  records: [[{ id: 'b', ...item }, { id: 'c' }], undefined],
  feed: [{ feed: { id: 'x', ...item } }, {}],
  comment: [{ comment: { id: 'x', ...item } }, {}],
};

/** The arguments after the token, and the request body with its fields in order. */
type Call = [values: unknown[], body: object | undefined];

/**
 * Without arguments, the body is still an empty object. A call that sends no body at all has
 * `undefined` here instead, as `loadRooms` does.
 */
const none: Call = [[], {}];
const id: Call = [[{ id: 'a' }], { id: 'a' }];
const ids: Call = [[{ ids: ['a', 'b'] }], { ids: ['a', 'b'] }];
/**
 * The function takes the list itself instead of a record with the field `ids`, but the body is the
 * same as for `ids`.
 */
const listOfIds: Call = [[['a', 'b']], { ids: ['a', 'b'] }];
const streamer: Call = [[{ streamerId: 'a' }], { streamerId: 'a' }];
/**
 * The caller names the field `roomId`, while the service expects it as `id`.
 */
const room: Call = [[{ roomId: 'a' }], { id: 'a' }];
/**
 * A `nextToken` of null is sent, but a missing field is left out. The arguments deliberately stand
 * in a different order than the body, here and in many other examples, which proves that the
 * encoder sets the order and not the caller.
 */
const pageOfUser: Call[] = [
  [[{ nextToken: null, size: 20, id: 'a' }], { id: 'a', size: 20, nextToken: null }],
  [[{ size: 100 }], { size: 100 }],
];
const page: Call = [[{ nextToken: 'n', size: 10 }], { size: 10, nextToken: 'n' }];
/**
 * Unlike in `pageOfUser`, empty values are left out here: an empty token, a size of 0 and an id of
 * null together give an empty body.
 */
const ownPage: Call[] = [
  [[{ nextToken: 'n', size: 30, id: 'a' }], { id: 'a', size: 30, nextToken: 'n' }],
  [[{ nextToken: '', size: 0, id: null }], {}],
];
/**
 * A missing `count` is sent as 1.
 */
const steps: Call[] = [
  [[{ count: 5, id: 'a' }], { id: 'a', count: 5 }],
  [[{ id: 'a' }], { id: 'a', count: 1 }],
];
/**
 * Both nulls must reach the service, so these fields can't be marked with "?" in `fields`, which
 * would leave them out.
 */
const removal: Call = [[{ reason: null, reasonCode: null, id: 'a' }], { id: 'a', reasonCode: null, reason: null }];
const members: Call = [[{ userIds: ['b'], id: 'a' }], { id: 'a', userIds: ['b'] }];

/**
 * The key is the name under which a module exports the function; several may share a path. Further
 * examples show defaults and empty values. `getChatcamViewerList` sends `size` as `limit`: 5 stays
 * 5, a missing size becomes 30, and 0 leaves the field out. `startStream` sends an empty list of
 * scopes as it is, but replaces missing scopes with 'anyone'. `getUserProfile` appends `id` to
 * `ids`, so 'c' with 'a' and 'b' gives 'a', 'b', 'c'. `subcribeStream` drops a passcode of spaces,
 * yet sends ' 12' with its space.
 */
const endpoints: Record<string, [path: string, result: keyof typeof results, ...calls: Call[]]> = {
  loginAnonymous: ['/auth', 'body', [['guest'], { type: 'faa', idToken: 'guest' }], [[''], { type: 'faa' }]],
  loginByPhone: ['/auth', 'body', [[{ idToken: 'phone' }], { type: 'fpa', idToken: 'phone' }]],

  getAccountInfo: ['/user/info', 'body', none],
  updateAccountInfo: [
    '/user/updateInfo',
    'body',
    [
      [{ dateOfBirth: '1990-02-28', interests: { male: 1, female: 0 }, sex: 'male', avatarMediaCode: 'm', name: 'An' }],
      { name: 'An', avatarMediaCode: 'm', sex: 'male', interests: { male: 1, female: 0 }, dateOfBirth: '1990-02-28' },
    ],
    [[{ avatarMediaCode: 'm', name: '', sex: null }], { avatarMediaCode: 'm' }],
  ],
  getSettings: ['/user/getSettings', 'body', none],
  changeSettings: [
    '/user/changeSettings',
    'body',
    [[{ chat: { allowStranger: false } }], { chat: { allowStranger: false } }],
    [[{ chat: {}, exploreConnect: {} }], { exploreConnect: {}, chat: {} }],
  ],
  keepActive: [
    '/user/keepActive',
    'payload',
    [
      [{ aroundConnect: false, location: { lat: 0, lng: 1 }, status: 'online' }],
      { status: 'online', location: { lat: 0, lng: 1 }, aroundConnect: false },
    ],
    [[{ aroundConnect: null, status: '' }], {}],
  ],
  getUserProfile: [
    '/home/user/profiles',
    'payloads',
    [[{ id: 'c', ids: ['a', 'b'] }], { ids: ['a', 'b', 'c'] }],
    [[{ id: 'c' }], { ids: ['c'] }],
    ids,
  ],
  syncContacts: ['/user/syncContact', 'body', [[[{ phoneNumber: '+84' }]], { contacts: [{ phoneNumber: '+84' }] }]],
  getFriends: ['/home/user/listFriends', 'payload', ...pageOfUser],
  getMutualFriends: ['/home/user/listMutualFriends', 'payload', ...pageOfUser],
  getFollowers: ['/home/user/listFollowers', 'payload', ...pageOfUser],
  getFollowings: ['/home/user/listFollowings', 'payload', ...pageOfUser],
  getFriendSuggestions: ['/home/user/suggestConnects', 'payload', page],
  exploreFriends: ['/home/user/exploreConnects', 'payload', page],
  exploreAroundFriends: ['/home/user/aroundConnects', 'payload', page],
  getMatchedFriendList: ['/home/user/listMatches', 'payload', page],
  ignoreSuggestedFriend: ['/home/user/ignoreSuggest', 'body', ids],
  requestMatchFriend: ['/home/user/matchingExplore', 'body', id],
  skipExploredFriend: ['/home/user/skipExplore', 'body', id],
  getAcquaintances: ['/user/listConnects', 'payload', none],
  setFollowUser: [
    '/home/user/follow',
    'payload',
    [['a'], { id: 'a', following: true }],
    [['a', false], { id: 'a', following: false }],
  ],
  blockUsers: ['/home/user/block', 'body', ids],
  unblockUsers: ['/home/user/unblock', 'body', ids],
  getChatContactList: ['/home/user/listChatContacts', 'payload', ...ownPage],
  removeChatContacts: ['/home/user/removeChatContacts', 'body', ids],
  getBlockedList: ['/home/user/listBlockings', 'payload', ...ownPage],

  getPostList: [
    '/home/feeds',
    'page',
    [
      [{ targetType: 'user', target: 'a', sort: 's', categories: ['~'], size: 5, prevToken: null, nextToken: 'n' }],
      { nextToken: 'n', prevToken: null, size: 5, sort: 's', categories: ['~'], target: 'a', targetType: 'user' },
    ],
    [[{}], { size: 20 }],
  ],
  getPostInfos: ['/home/feed/get', 'records', ids],
  zelto: ['/home/feed/heat', 'feed', ...steps],
  coldIt: ['/home/feed/cold', 'feed', ...steps],
  reactFeed: [
    '/home/feed/addReaction',
    'feed',
    [[{ type: 'HAHA', id: 'a' }], { id: 'a', type: 'HAHA' }],
    [[{ id: 'a' }], { id: 'a', type: 'LIKE' }],
  ],
  viewFeeds: ['/home/feed/view', 'body', ids],
  postFeed: [
    '/home/feed/post',
    'feed',
    [
      [{ roomId: 'r', device: { os: 'iOS' }, attachments: [], description: 'd', title: 't', topicId: 'o', id: 'a' }],
      {
        id: 'a',
        payload: { topicId: 'o', title: 't', description: 'd', attachments: [], device: { os: 'iOS' }, roomId: 'r' },
      },
    ],
    [[{ title: 't', description: '', topicId: null }], { payload: { title: 't' } }],
    [[{ id: 'a' }], { id: 'a', payload: {} }],
  ],
  deleteFeed: ['/home/feed/delete', 'body', id],
  getCommentList: [
    '/home/comments',
    'page',
    [
      [{ prevToken: null, nextToken: 'n', size: 30, threadId: 'a' }],
      { threadId: 'a', size: 30, nextToken: 'n', prevToken: null },
    ],
    [[{ threadId: 'a' }], { threadId: 'a' }],
  ],
  getCommentInfos: ['/home/comment/get', 'records', ids],
  postComment: [
    '/home/comment/post',
    'comment',
    [
      [{ device: { os: 'iOS' }, attachments: [], id: 'b', message: 'Hi', threadId: 'a' }],
      { threadId: 'a', message: 'Hi', id: 'b', attachments: [], device: { os: 'iOS' } },
    ],
    [[{ threadId: 'a', message: '', id: '' }], { threadId: 'a', message: '' }],
  ],
  reactComment: [
    '/home/comment/reaction',
    'comment',
    [[{ type: 'HAHA', id: 'a' }], { id: 'a', type: 'HAHA' }],
    [[{ id: 'a' }], { id: 'a', type: 'NEUTRAL' }],
  ],
  seenComments: ['/home/comment/view', 'body', ids],
  deleteComment: ['/home/comment/delete', 'body', id],
  adminAbortFeed: ['/managing/home/abortFeed', 'body', removal],
  adminAbortComment: ['/managing/home/abortComment', 'body', removal],
  getFeedTopicList: [
    '/home/feed/topics',
    'page',
    [[{ nextToken: null, size: 20, userId: null }], { userId: null, size: 20, nextToken: null }],
  ],
  createFeedTopic: [
    '/home/feed/topic/create',
    'body',
    [
      [{ reactions: ['LIKE'], color: 'red', name: 'n', id: 'a' }],
      { id: 'a', payload: { name: 'n', color: 'red', reactions: ['LIKE'] } },
    ],
    [[{ color: 'red', name: '' }], { payload: { color: 'red' } }],
    [[{ id: '', name: '', color: null }], {}],
  ],
  searchContent: [
    '/home/search',
    'body',
    [
      [{ nextToken: 'n', searchId: 's', filters: ['user'], hint: 'An' }],
      { hint: 'An', filters: ['user'], searchId: 's', nextToken: 'n' },
    ],
    [[{ hint: '', filters: ['feed'], searchId: '', nextToken: '' }], { hint: '', filters: ['feed'] }],
  ],

  getNotificationList: [
    '/home/notifies',
    'body',
    [[{ nextToken: 'n', size: 25 }], { size: 25, nextToken: 'n' }],
    [[{ nextToken: null }], { size: 10 }],
  ],
  getNumberNotifications: ['/home/notify/status', 'body', none],
  clearNumberNotifications: ['/home/notify/clearSeenCount', 'body', none],
  seenNotifications: ['/home/notify/read', 'body', listOfIds],
  addNotificationToken: ['/home/push/addToken', 'body', [['push'], { token: 'push' }]],
  getLinkInfo: ['/cms/info', 'body', [['https://a.vn'], { url: 'https://a.vn' }]],
  getLinkContent: ['/cms/content', 'body', [['https://a.vn'], { url: 'https://a.vn' }]],
  report: ['/reporting/submit', 'body', [[{ contentId: 'a', type: 'user' }], { type: 'user', contentId: 'a' }]],
  getReviewingUsers: ['/reviewing/user/fetch', 'body', none],
  changeReviewingUserStatus: [
    '/reviewing/user/review',
    'body',
    [[{ terms: ['nude'], token: 'r' }], { token: 'r', terms: ['nude'] }],
    [[{ terms: [], token: 'r' }], { token: 'r' }],
    [[{ terms: null, token: 'r' }], { token: 'r' }],
  ],
  getAirVisualInfo: [
    'https://air.test/pollution?lat=10.5&lon=106.25',
    'body',
    [[{ longitude: 106.25, latitude: 10.5 }], { lat: 10.5, lon: 106.25 }],
  ],

  prepareStream: ['/stream/prepare', 'body', [[{ streamMode: 'chatcam' }], { streamMode: 'chatcam' }]],
  startStream: [
    '/stream/start',
    'body',
    [
      [{ passcode: '12', whitelist: ['a'], scopes: [], streamMode: 'livestream', metaData: '{}' }],
      { metaData: '{}', streamMode: 'livestream', subscribePolicy: { scopes: [], whitelist: ['a'], passcode: '12' } },
    ],
    [[{ metaData: '{}', passcode: '' }], { metaData: '{}', streamMode: 'chatcam', subscribePolicy: { scopes: ['anyone'] } }],
  ],
  pingStream: ['/stream/touch', 'body', streamer],
  updateChatcamMetaData: ['/stream/update-metadata', 'body', [[{ metaData: '{}' }], { metaData: '{}' }]],
  updateChatcamPrivacy: [
    '/stream/update-policy',
    'body',
    [[{ scopes: [] }], { scopes: [] }],
    [
      [{ passcode: '', removedWhitelist: ['b'], addedWhitelist: ['a'] }],
      { addedWhitelist: ['a'], removedWhitelist: ['b'], passcode: '' },
    ],
  ],
  endStream: ['/stream/end', 'body', streamer],
  checkStreamPasscode: [
    '/stream/check-passcode',
    'body',
    [[{ passcode: '12', streamerId: 'a' }], { streamerId: 'a', passcode: '12' }],
  ],
  requestChatcam: ['/stream/ask-subscribe', 'body', [[{ streamerId: 'a' }], { id: 'a' }]],
  respondChatcamRequest: [
    '/stream/respond-ask-subscribe',
    'body',
    [
      [{ ignoreList: ['c'], deniedList: ['b'], approvedList: ['a'] }],
      { approvedList: ['a'], deniedList: ['b'], ignoreList: ['c'] },
    ],
    [[{ ignoreList: ['c'] }], { ignoreList: ['c'] }],
  ],
  subcribeStream: [
    '/stream/subscribe',
    'body',
    [[{ passcode: ' 12', streamerId: 'a' }], { streamerId: 'a', passcode: ' 12' }],
    [[{ passcode: '  ', streamerId: 'a' }], { streamerId: 'a' }],
  ],
  unsubcribeStream: ['/stream/unsubscribe', 'body', streamer],
  getChatCamList: [
    '/stream/list-streamer',
    'body',
    [[{ id: 'a', ids: ['b'], scope: 'room' }], { scope: 'room', ids: ['b'], id: 'a' }],
    [[{}], {}],
  ],
  getChatcamInfo: ['/stream/info', 'body', id],
  getChatcamViewerList: [
    '/stream/list-subscriber',
    'body',
    [[{ size: 5, nextToken: 'n', id: 'a' }], { id: 'a', loadMore: 'n', limit: 5 }],
    [[{ id: 'a', nextToken: null }], { id: 'a', limit: 30 }],
    [[{ id: 'a', size: 0 }], { id: 'a' }],
  ],

  getConversationList: ['/chat/conversations', 'payload', none, [[[]], {}], [[['mention', 'other']], { filter: 'mention' }]],
  getConversationInfos: ['/chat/conversation/get', 'payloads', listOfIds],
  inviteConversation: ['/chat/invite', 'body', members, [[{ userIds: ['b'], id: null }], { id: null, userIds: ['b'] }]],
  acceptConversations: ['/chat/conversation/accept', 'body', ids, [[{}], {}]],
  ignoreConversations: ['/chat/conversation/ignore', 'body', ids, [[{}], {}]],
  deleteConversations: ['/chat/conversation/delete', 'payload', listOfIds],
  dismissConversations: ['/chat/conversation/dismiss', 'body', listOfIds],
  setMuteConversation: [
    '/chat/conversation/setting',
    'body',
    [[{ mute: 0, conversationId: 'a' }], { id: 'a', mute: 0 }],
    [[{ mute: null, conversationId: 'a' }], { id: 'a' }],
  ],
  changeConversationChatcamAutoplay: [
    '/chat/conversation/setting',
    'body',
    [[{ chatcamAutoplayMode: 'off', conversationId: 'a' }], { id: 'a', chatcamAutoplayMode: 'off' }],
  ],
  updateConversationInfo: [
    '/chat/conversation/updateInfo',
    'payload',
    [
      [{ backgroundMediaCode: 'b', avatarMediaCode: 'm', title: 't', id: 'a' }],
      { id: 'a', title: 't', avatarMediaCode: 'm', backgroundMediaCode: 'b' },
    ],
    [[{ title: '', id: 'a' }], { id: 'a' }],
  ],
  notifyConversationTyping: [
    '/chat/conversation/updateTyping',
    'body',
    [[{ status: 'typing', id: 'a' }], { id: 'a', status: 'typing' }],
    [[{ status: '', id: 'a' }], { id: 'a', status: 'none' }],
  ],
  changeConversationStatus: [
    '/chat/conversation/updateStatus',
    'body',
    [[{ status: 'active', id: 'a' }], { id: 'a', status: 'active' }],
  ],
  removeChatGroupMembers: ['/chat/conversation/removeMembers', 'payload', members],
  changeChatGroupAdmins: [
    '/chat/conversation/changeAdmins',
    'payload',
    [[{ admin: false, userIds: ['b'], id: 'a' }], { id: 'a', userIds: ['b'], admin: false }],
  ],
  getMessages: [
    '/chat/messages',
    'payload',
    [
      [{ viewMode: 'tree', size: 10, prevToken: 'p', threadType: 'topic', threadId: 'a' }],
      { threadId: 'a', threadType: 'topic', prevToken: 'p', size: 10, viewMode: 'tree' },
    ],
    [[{ threadId: 'a' }], { threadId: 'a', threadType: 'main', viewMode: 'plain' }],
    [[{ threadId: 'a', viewMode: null }], { threadId: 'a', threadType: 'main' }],
  ],
  sendMessage: [
    '/chat/message/send',
    'body',
    [
      [
        {
          source: { type: 'feed', id: 'f' },
          attachments: [],
          text: 'Hi',
          repliedThreadId: 'r',
          targetMessageId: 'm',
          topicId: 't',
          conversationId: 'a',
          cid: 'c',
        },
      ],
      {
        cid: 'c',
        conversationId: 'a',
        topicId: 't',
        targetMessageId: 'm',
        repliedThreadId: 'r',
        text: 'Hi',
        attachments: [],
        source: { type: 'feed', id: 'f' },
      },
    ],
    [[{ cid: 'c', conversationId: 'a', text: '', topicId: null }], { cid: 'c', conversationId: 'a' }],
  ],
  getChatMessageInfo: ['/chat/message/detail', 'body', id],
  changeMessageStatus: ['/chat/message/changeStatus', 'body', [[{ status: 'seen', ids: ['a'] }], { ids: ['a'], status: 'seen' }]],
  reactChatMessage: [
    '/chat/message/addReaction',
    'payload',
    [[{ type: 'HAHA', id: 'a' }], { id: 'a', type: 'HAHA' }],
    [[{ id: 'a' }], { id: 'a', type: 'LIKE' }],
  ],
  revokeMessages: ['/chat/message/delete', 'body', ids],
  recoverMessages: ['/chat/message/recover', 'body', ids],
  addMessageToTopic: ['/chat/message/addToTopic', 'body', [[{ topicId: 't', ids: ['a'] }], { ids: ['a'], topicId: 't' }]],
  addMessageToThread: ['/chat/message/addToThread', 'body', [[{ threadId: 't', ids: ['a'] }], { ids: ['a'], threadId: 't' }]],
  createChatTopic: [
    '/chat/topic/create',
    'body',
    [
      [{ messageIds: ['m'], color: 'red', title: 't', conversationId: 'a' }],
      { conversationId: 'a', title: 't', color: 'red', messages: ['m'] },
    ],
    [[{ conversationId: 'a', title: 't' }], { conversationId: 'a', title: 't' }],
  ],
  getChatTopicInfo: ['/chat/topic/get', 'payloads', ids],
  updateChatTopicInfo: [
    '/chat/topic/updateInfo',
    'payload',
    [[{ color: 'red', title: 't', id: 'a' }], { id: 'a', title: 't', color: 'red' }],
    [[{ title: '', id: 'a' }], { id: 'a' }],
  ],
  deleteChatTopics: ['/chat/topic/delete', 'payload', ids],
  touchChatTopic: ['/chat/topic/touch', 'payload', ids],

  loadRooms: ['/pubroom/home', 'body', [[], undefined]],
  joinRoom: ['/pubroom/attend', 'body', room],
  quitRoom: ['/pubroom/leave', 'body', room],
  getRoomMembers: ['/pubroom/members', 'body', room],
  getConversationPermissions: ['/room/permission/get', 'body', id],
  getConversationManagers: ['/room/managers', 'body', id],
  askConversationPermissions: [
    '/room/permission/ask',
    'body',
    [[{ permissions: ['post'], id: 'a' }], { id: 'a', permissions: ['post'] }],
  ],
  getConversationRequestList: ['/room/permission/list-asking', 'body', id],
  getConversationRequestInfo: ['/room/permission/get-request-info', 'body', id],
  respondConversationPermissionRequest: [
    '/room/permission/respond-asking',
    'body',
    [[{ status: 'denied', ids: ['a'] }], { ids: ['a'], status: 'denied' }],
  ],
  changeConversationPermission: [
    '/room/permission/change',
    'body',
    [[{ permissions: { post: 'denied' }, userId: 'b', id: 'a' }], { id: 'a', userId: 'b', permissions: { post: 'denied' } }],
  ],
  removeConversationMembers: ['/room/remove-members', 'body', members],
  getConversationAttachments: ['/room/list-attachment', 'body', [['a'], { id: 'a' }]],
  pinConversationAttachment: [
    '/room/pin-attachment',
    'body',
    [
      [{ audioEnabled: false, revokeall: false, order: 0, type: 'chatcam', id: 'b', roomId: 'a' }],
      { roomId: 'a', id: 'b', type: 'chatcam', order: 0, revokeall: false, audioEnabled: false },
    ],
    [[{ type: 'chatcam', id: 'b', roomId: 'a' }], { roomId: 'a', id: 'b', type: 'chatcam' }],
  ],
  unpinConversationAttachment: [
    '/room/unpin-attachment',
    'body',
    [[{ type: 'chatcam', id: 'b', roomId: 'a' }], { roomId: 'a', id: 'b', type: 'chatcam' }],
  ],
  banUserFromRoom: [
    '/chat/admin/kick-out-room',
    'body',
    [[{ id: 'a' }], { id: 'a' }],
    [[{ roomIds: [], id: 'a' }], { id: 'a', roomIds: [] }],
  ],
  adminBlockChat: ['/chat/admin/block-chat', 'body', id],
};

/**
 * Changes that the service may process twice. All others send an id, so that it detects repetitions. Calls that only read
 * don't belong here: their names begin as `READING` says.
 */
const repeatable = [
  'loginAnonymous',
  'loginByPhone',
  'updateAccountInfo',
  'changeSettings',
  'keepActive',
  'syncContacts',
  'ignoreSuggestedFriend',
  'requestMatchFriend',
  'skipExploredFriend',
  'setFollowUser',
  'blockUsers',
  'unblockUsers',
  'removeChatContacts',
  'deleteFeed',
  'deleteComment',
  'adminAbortFeed',
  'adminAbortComment',
  'clearNumberNotifications',
  'seenNotifications',
  'addNotificationToken',
  'prepareStream',
  'startStream',
  'pingStream',
  'updateChatcamMetaData',
  'updateChatcamPrivacy',
  'endStream',
  'checkStreamPasscode',
  'requestChatcam',
  'respondChatcamRequest',
  'subcribeStream',
  'unsubcribeStream',
  'acceptConversations',
  'ignoreConversations',
  'deleteConversations',
  'dismissConversations',
  'setMuteConversation',
  'changeConversationChatcamAutoplay',
  'notifyConversationTyping',
  'changeConversationStatus',
  'changeMessageStatus',
  'revokeMessages',
  'recoverMessages',
  'addMessageToTopic',
  'addMessageToThread',
  'touchChatTopic',
  'joinRoom',
  'quitRoom',
  'changeConversationPermission',
  'removeConversationMembers',
  'unpinConversationAttachment',
  'banUserFromRoom',
  'adminBlockChat',
  // their callers pass an id, which stays the same for all attempts
  'postComment',
  'postFeed',
  'sendMessage',
];

/**
 * The endpoints differ in their parameters, so this loose type lets a test call any of them by
 * name with arguments from the table.
 */
type Functions = Record<string, (...values: unknown[]) => Promise<unknown>>;
/**
 * Takes in the modules of this folder except the tests, so a new module needs no import here. With
 * `eager` the result holds the loaded modules rather than functions that load them. Vite resolves
 * the patterns while it transforms the code, so they have to be literals.
 */
const modules = import.meta.glob<Functions>(['./*.ts', '!./*.test.ts'], { eager: true });
/**
 * Merges all exports into one object, where an endpoint is found by its name alone. If two modules
 * exported the same name, the later one would hide the other.
 */
const functions: Functions = Object.assign({}, ...Object.values(modules));

/**
 * Each example becomes a case of its own, so an endpoint with three examples is tested three times
 * and a failure points to one of them.
 */
const calls = Object.entries(endpoints).flatMap(([name, [path, result, ...examples]]) =>
  examples.map(([values, fields]) => {
    // Reading calls and those in `repeatable` send just their fields. The others must also send a
    // `cid`, and as the last field, because the body is compared as text. For example,
    // `deleteFeed` sends only the id 'a', while `reactFeed` sends the id, the type 'LIKE' and then
    // the `cid` 'random'. So a new change fails its test until it either sends a `cid` or is added
    // to `repeatable`.
    const sent = READING.test(name) || repeatable.includes(name) ? fields : { ...fields, cid: 'random' };
    return { name, path, result, values, sent };
  }),
);

it('tests every path', () => {
  // The path of `getAirVisualInfo` is given with its host and query. Both are cut off here, which
  // leaves '/pollution', to be compared with the values in `paths`.
  const tested = new Set(calls.map(({ path }) => path.replace(/^https:..air.test|[?].*/g, '')));
  // Comparing a list with an empty one, rather than a count with zero, makes a failure name the
  // paths that still need an entry in `endpoints`.
  expect(Object.values(paths).filter((path) => !tested.has(path))).toEqual([]);
});

it('tells by the name whether a call reads', () => {
  // Keeps the calls that `effects` treats as real changes: their names don't begin like those of
  // reading calls, and their paths aren't listed as harmless.
  const changes = calls.filter(({ name, path }) => !READING.test(name) && !changesNothing(path));
  // A page or a list of records as the result suggests that a call reads. 'body' and 'payload'
  // prove nothing, because changes such as `setFollowUser` return them too. A reading call with
  // another kind of name would be missing from `READS`, and `isReading` would give the wrong
  // answer for it.
  const reading = changes.filter(({ result }) => ['page', 'records', 'payloads'].includes(result));
  // begin their names with `get`, `load`, `explore` or `search`
  expect(reading.map(({ name }) => name)).toEqual([]);
});

/**
 * The body of the mocked replies. Nothing resets it between tests, so each test sets it before it
 * calls an endpoint.
 */
let reply: unknown;

beforeEach(() => {
  // Two different hosts make it visible whether a call goes to the main service or to the one for
  // air quality.
  setConfigs({ serviceUrl: 'https://service.test', airQualityUrl: 'https://air.test' });
  // `json` looks up `reply` only when it is called, so a test can change the answer halfway
  // through without a new mock.
  vi.mocked(request).mockImplementation(async () => ({ status: 200, json: async () => reply }));
});

it.each(calls)('$name sends $values as $sent', async ({ name, path, result, values, sent }) => {
  // The anonymous login is the one call here that takes no access token, so its arguments start
  // with the first value and the header with the token must be missing. `loginByPhone` does take a
  // token, although it uses the same path.
  const isFirstLogin = name === 'loginAnonymous';
  // An entry whose name no module exports fails here, because the lookup gives undefined.
  const call = () => functions[name]!(...(isFirstLogin ? [] : ['lan.sesame']), ...values);

  reply = body;
  expect(await call()).toEqual(results[result][0]);
  // The headers are split off and the rest is compared as a whole, so an option that nobody
  // expected fails the test as well, unless its value is undefined.
  const [address, { headers, ...options }] = vi.mocked(request).mock.lastCall as [string, HttpOptions];
  // A path that begins with a slash gets the address of the service in front. Any other is already
  // a full address and must be used unchanged, including its query.
  expect(address).toBe(path.startsWith('/') ? `https://service.test${path}` : path);
  expect(headers).toEqual({
    Accept: '*/*',
    'Accept-Encoding': 'deflate, gzip',
    'Content-Type': 'application/json',
    ...(!isFirstLogin && { 'X-ACCESS-TOKEN': 'lan.sesame' }),
  });
  // The body is compared as text, so the order of the fields counts as much as their values. If
  // `sent` is undefined, there must be no `body` option. `sendMessage` may take a minute, all
  // others 15 seconds. As an option of fetch, `keepalive` lets a request finish after its page is
  // gone, so the list here has to change together with the endpoints that ask for it.
  expect(options).toEqual({
    method: 'POST',
    credentials: 'include',
    timeout: name === 'sendMessage' ? 60_000 : 15_000,
    ...(sent && { body: JSON.stringify(sent) }),
    ...(['endStream', 'unsubcribeStream', 'quitRoom', 'keepActive'].includes(name) && { keepalive: true }),
  });

  // Makes the same call again with a body of null, which no decoder may fail on: 'payload' gives
  // undefined, while 'page' and 'feed' give an empty object. As both results differ for every
  // kind, this also shows that the second call doesn't return the first answer.
  reply = null;
  expect(await call()).toEqual(results[result][1]);
});

// The chat decoders check what they receive at every depth. A wrong field costs only that field,
// and a record is dropped as a whole only if it isn't an object or lacks an id.
it('drops only the invalid fields of chat records, and keeps everything else', async () => {
  const good = { id: 'b', title: 'Hội', members: [{ id: 'lan' }], settings: { muteInMs: 0 } };
  // Each part is wrong in its own way: the title is an object, three of the members aren't records
  // with an id, `joinedTime` is a number and `muteInMs` is a text.
  const broken = { id: 'a', title: {}, members: [null, {}, 'lan', { id: 'minh', joinedTime: 5 }], settings: { muteInMs: '1' } };
  // Of `broken` there remain its id, the one member with an id, now without `joinedTime`, and
  // `settings` as an empty object. `good` comes back complete: its `muteInMs` of 0 is valid and
  // mustn't be mistaken for a missing value.
  const read = [{ id: 'a', members: [{ id: 'minh' }], settings: {} }, good];
  // Copies the records for each reply, because `good` is also part of the expected result: a
  // decoder that altered its input would otherwise alter both sides of the comparison. The null
  // and the record without an id must disappear, while the others keep their order.
  const listed = () => structuredClone([broken, null, { title: 'Without an id' }, good]);

  reply = { payload: { conversations: listed() } };
  expect(await getConversationList('lan.sesame')).toEqual({ conversations: read });
  // `userRooms` isn't a list, so the whole field is dropped, but `systemRooms` beside it is still
  // read.
  reply = { systemRooms: listed(), userRooms: 5 };
  expect(await loadRooms('lan.sesame')).toEqual({ systemRooms: read });
  // The checks also reach the messages of a thread within a message. The number as text, the
  // object as attachments and the list as time are each dropped where they stand, and the null
  // leaves the list.
  reply = {
    payload: { messages: [{ id: 'm', text: 5, thread: { messages: [{ id: 'r', attachments: {}, createdTime: [] }] } }, null] },
  };
  // `toEqual` treats a field that is undefined like a missing one, so a decoder may do either with
  // a field it rejects.
  const messages = [{ id: 'm', thread: { messages: [{ id: 'r' }] } }];
  expect(await getMessages('lan.sesame', { threadId: 'a' })).toEqual({ messages });
});
