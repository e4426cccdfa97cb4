/*
 * Checks which live streams are listed for a conversation and for the user's contacts, in which
 * order, and how long a stream has been live. The streams are small variations of two samples, and
 * the lists are compared by streamer id.
 */
import { Map, Set } from 'immutable';
import { expect, it } from 'vitest';
import { CHAT_CAM_TYPE_PUBLISHERS, CHAT_CAM_TYPE_SUBCRIBERS } from 'zelto-app-base/model/streams';
import type { StreamInfo } from 'zelto-app-base/live/state';
import { getLiveTime, listFriendLivecams, listMemberChatcams } from './listing';

/**
 * A start of 0 means that the start time is unknown.
 */
const watched = { alive: true, streamMode: 'chatcam', streamType: CHAT_CAM_TYPE_SUBCRIBERS, startedTimeMs: 0 } as const;
const livecam = { ...watched, streamMode: 'livestream' } as const;

/**
 * The key is also written into the stream, because the listing functions read streamerId and not
 * the key.
 */
const map = (streams: Record<string, Partial<StreamInfo>>) =>
  Map(Object.entries(streams).map(([id, stream]) => [id, { ...stream, streamerId: id } as StreamInfo]));
const ids = (streams: StreamInfo[]) => streams.map(({ streamerId }) => streamerId);

it('lists the live chatcams of the other members of a conversation, newest first', () => {
  const streams = map({
    'no-start': watched,
    odd: { ...watched, startedTimeMs: Number.NaN },
    old: { ...watched, startedTimeMs: 1000 },
    new: { ...watched, startedTimeMs: 2000 },
    me: { ...watched, startedTimeMs: 3000 },
    stranger: watched,
    over: { ...watched, alive: false },
    livecam,
  });
  const members = Set(['me', 'old', 'odd', 'new', 'no-start', 'over', 'livecam']);
  // The starts compare as 2000, 1000, 0 and 0, since NaN counts as 0. The stable sort leaves the
  // last two in the map's order. Left out are the user, a stranger, an ended stream and a livecam.
  expect(ids(listMemberChatcams(streams, members, 'me'))).toEqual(['new', 'old', 'no-start', 'odd']);
  expect(listMemberChatcams(streams, undefined, 'me')).toEqual([]);
});

it('lists the livecams of friends and acquaintances', () => {
  const contact = (id: string, relationship?: 'friend' | 'acquaintance') => [id, { id, relationship }] as const;
  const contacts = Map([
    contact('friend', 'friend'),
    contact('known', 'acquaintance'),
    contact('filming', 'friend'),
    contact('me', 'friend'),
    contact('followed'),
  ]);
  const streams = map({
    friend: livecam,
    known: { ...livecam, startedTimeMs: 1 },
    filming: watched,
    me: { ...livecam, streamType: CHAT_CAM_TYPE_PUBLISHERS },
    followed: livecam,
    nobody: livecam,
  });
  // The start of 1 puts 'known' before 'friend' with 0. The others fail on one point each: a
  // chatcam, the user's own stream, a contact without a relationship, and a person who is no
  // contact.
  expect(ids(listFriendLivecams(streams, contacts))).toEqual(['known', 'friend']);
});

it('counts the time only for live streams, and never less than 1 ms', () => {
  const time = (stream?: Partial<StreamInfo>) => getLiveTime(stream as StreamInfo, 5000);
  expect(time()).toBe(0);
  expect(time({ alive: false, startedTimeMs: 1000 })).toBe(0);
  expect(time({ alive: true, startedTimeMs: 1000 })).toBe(4000);
  expect(time({ alive: true, startedTimeMs: 0 })).toBe(1);
  // A start in the future gives 5000 - 9000 = -4000, which is raised to 1.
  expect(time({ alive: true, startedTimeMs: 9000 })).toBe(1);
});
