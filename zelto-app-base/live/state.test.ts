/*
 * Checks the live reducer without a store, by folding lists of actions into a state and comparing
 * the result. The cases cover how stream records are merged, which privacy settings exclude each
 * other, the order of requests, and what survives a reset or storage. The last table checks that
 * actions without effect return the very same object.
 */
import { Set } from 'immutable';
import { describe, expect, it } from 'vitest';
import type { ChatCamPrivacyScope } from 'zelto-app-base/model/streams';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  ADD_TO_CHATCAM_WHITE_LIST,
  addChatcamRequest,
  addLivecamMergeRequest,
  addStreams,
  CHANGE_PRIVACY_PASSCODE,
  CHANGE_PRIVACY_SCOPE,
  type ChatCamState,
  chatCamStateReducer,
  clearAllChatcamRequests,
  fromJs,
  REMOVE_FROM_CHATCAM_WHITE_LIST,
  removeChatCamStream,
  removeChatcamRequest,
  reset,
  toJs,
  updateChatCamStreamInfo,
} from './state';

/**
 * Without a given state, the actions start from an empty one. Passing an earlier result lets a
 * test continue from it and compare the two.
 */
const after = (actions: StoreAction[], state?: ChatCamState) =>
  actions.reduce(chatCamStateReducer, state ?? chatCamStateReducer(undefined, reset()));

/**
 * Built by hand because the state module exports the type of this action but no function that
 * creates it.
 */
const addToWhiteList = (contactIds: string[], isReset = false): StoreAction => ({
  type: ADD_TO_CHATCAM_WHITE_LIST,
  contactIds,
  reset: isReset,
});

describe('streams', () => {
  const FIRST = '2026-05-01T08:00:00Z';
  const NEXT = '2026-05-02T08:00:00Z';

  it('creates a record for a new streamer', () => {
    // Only three fields are given. The others come from the defaults, and `startedTimeMs` is
    // derived from `startedTime`.
    const { streamMap } = after([updateChatCamStreamInfo({ streamerId: 'hoa', startedTime: FIRST, ratio: 0.75 })]);
    expect(streamMap.get('hoa')).toMatchObject({
      streamerId: 'hoa',
      streamType: 'CHAT_CAM_TYPE_SUBCRIBERS',
      streamMode: 'chatcam',
      status: 'CHAT_CAM_STATUS_NOT_READY',
      alive: true,
      startedTimeMs: Date.parse(FIRST),
      subscribeMode: 'anyone',
      ratio: 0.75,
      orientation: 'portrait',
    });
  });

  // The last column is the passcode expected afterwards. Start times are compared as instants:
  // 15:00 at +07:00 is 08:00 UTC, so it is still the same broadcast. A list keeps the passcode
  // even with a new start time, because only single updates look for the next broadcast. The end
  // has to set `startedTimeMs` itself, as it is derived only from a start time that isn't empty.
  it.each([
    ['an update about the same broadcast', updateChatCamStreamInfo({ streamerId: 'hoa', startedTime: FIRST }), '1234'],
    [
      'the same start time in another format',
      updateChatCamStreamInfo({ streamerId: 'hoa', startedTime: '2026-05-01T15:00:00.000+07:00' }),
      '1234',
    ],
    ['the start of the next broadcast', updateChatCamStreamInfo({ streamerId: 'hoa', startedTime: NEXT }), null],
    ['a list', addStreams([{ streamerId: 'hoa', startedTime: NEXT }, {}]), '1234'],
    ['the end', updateChatCamStreamInfo({ streamerId: 'hoa', startedTime: null, startedTimeMs: 0 }), '1234'],
  ])('after %s the accepted passcode is %s', (_, action, passcode) => {
    const known = updateChatCamStreamInfo({ streamerId: 'hoa', startedTime: FIRST, passcode: '1234' });
    const { streamMap } = after([known, action]);
    // One record also proves that the list's entry without a streamer was skipped.
    expect(streamMap.size).toBe(1);
    const { startedTime, startedTimeMs } = streamMap.get('hoa')!;
    expect([streamMap.get('hoa')!.passcode, startedTimeMs]).toEqual([passcode, startedTime ? Date.parse(startedTime) : 0]);
  });
});

describe('who may watch', () => {
  // Changes apply from left to right to the initial "anyone". In "+friend +whitelist +passcode",
  // friend removes anyone, whitelist joins friend, and passcode then removes friend but not
  // whitelist.
  it.each<[string, ChatCamPrivacyScope[]]>([
    ['+passcode', ['passcode']],
    ['+passcode +whitelist', ['passcode', 'whitelist']],
    ['+passcode +whitelist +anyone', ['anyone']],
    ['+friend +request +connect', ['friend', 'request', 'connect']],
    ['+friend +whitelist +passcode', ['whitelist', 'passcode']],
    ['-anyone', []],
  ])('%s results in %j', (changes, scopes) => {
    const actions = changes.split(' ').map((change): StoreAction => ({
      type: CHANGE_PRIVACY_SCOPE,
      scope: change.slice(1) as ChatCamPrivacyScope,
      enable: change.startsWith('+'),
    }));
    expect(after(actions).privacy.scopes).toEqual(Set(scopes));
  });

  it('replaces, adds to and removes from the list of invited people', () => {
    // The list goes from an, binh to hoa, lan by the reset, then gains minh and loses lan.
    const { privacy } = after([
      addToWhiteList(['an', 'binh']),
      addToWhiteList(['hoa', 'lan'], true),
      addToWhiteList(['minh']),
      { type: REMOVE_FROM_CHATCAM_WHITE_LIST, contactIds: ['lan'] },
    ]);
    expect(privacy.whiteList).toEqual(Set(['hoa', 'minh']));
    // With a reset, an empty list isn't ignored but clears everyone.
    expect(after([addToWhiteList(['an']), addToWhiteList([], true)]).privacy.whiteList.size).toBe(0);
  });
});

/**
 * All requests have the same time, so only their position can tell the order.
 */
const request = (senderId: string) => ({ id: `chatcam-request:${senderId}`, senderId, createdTimeMs: 1 });
const partyRequest = {
  id: 'merge-livecam-request:an',
  senderId: 'an',
  createdTimeMs: 1,
  roomId: 'lan',
  attachmentId: 'a1',
  attachmentType: 'chatcam',
} as const;

it('moves a repeated request to the end of its list', () => {
  // Setting a known key in an `OrderedMap` keeps its old place. The reducer therefore removes the
  // request first; otherwise the result would be an, binh.
  const { requestList } = after(['an', 'binh', 'an'].map((id) => addChatcamRequest(request(id))));
  expect(
    requestList
      .valueSeq()
      .map(({ senderId }) => senderId)
      .toArray(),
  ).toEqual(['binh', 'an']);
});

it('clearing requests to watch keeps those to join, and a reset keeps the privacy settings', () => {
  const full = after([
    updateChatCamStreamInfo({ streamerId: 'hoa' }),
    addChatcamRequest(request('an')),
    addLivecamMergeRequest(partyRequest),
    addToWhiteList(['an']),
    { type: CHANGE_PRIVACY_PASSCODE, passcode: '1234' },
  ]);
  const cleared = after([clearAllChatcamRequests()], full);
  expect([cleared.requestList.size, cleared.livecamPartyRequestList.size]).toEqual([0, 1]);
  // What remains besides `privacy` is the streams and the two lists of requests, hence three
  // zeros. Another field in the state would need its own entry here.
  const { privacy, ...rest } = after([reset()], full);
  expect(privacy).toBe(full.privacy);
  expect(Object.values(rest).map(({ size }) => size)).toEqual([0, 0, 0]);
});

it('stores who may watch, without streams, requests and the passcode', () => {
  const full = after([
    updateChatCamStreamInfo({ streamerId: 'hoa' }),
    addToWhiteList(['an']),
    { type: CHANGE_PRIVACY_PASSCODE, passcode: '1234' },
  ]);
  const stored = toJs(full);
  // The invited person gets a key of their own. There is no key for a room, since the user isn't a
  // guest in the room of `hoa`.
  expect(stored).toEqual({ scopes: ['anyone'], 'whiteList/an': 'an' });
  expect(fromJs(stored)).toEqual({ ...after([]), privacy: { ...full.privacy, passcode: null } });
  // Without stored scopes the initial "anyone" stays, whereas a stored empty list would replace
  // it.
  expect(fromJs({})).toEqual(after([]));
});

// Code that compares states by identity, as React Redux does, then sees no change and has nothing
// to render again.
it.each<[string, StoreAction]>([
  ['an update without a streamer', updateChatCamStreamInfo({ ratio: 2 })],
  ['no streams', addStreams([])],
  ['the end of an unknown stream', removeChatCamStream({ streamerId: 'hoa' })],
  ['turning on a scope that is already on', { type: CHANGE_PRIVACY_SCOPE, scope: 'anyone', enable: true }],
  ['the same passcode', { type: CHANGE_PRIVACY_PASSCODE, passcode: null }],
  ['adding no one to the invited people', addToWhiteList([])],
  ['a request without id', removeChatcamRequest({ id: '' })],
])('stays the same object after %s', (_, action) => {
  const state = after([]);
  // `toBe` is essential, as `toEqual` would also accept a copy with the same content.
  expect(chatCamStateReducer(state, action)).toBe(state);
});
