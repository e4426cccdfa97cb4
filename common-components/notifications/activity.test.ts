/*
 * Checks the wording, badge and target of notifications together, since a row uses all of them for
 * the same object. One table covers activities by people, the other covers system alerts and the
 * order in which their texts are tried. The expected sentences are English, so each test sets the
 * language before it asks for a text.
 */
import { expect, it } from 'vitest';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { Notification } from 'zelto-app-base/model/notifications';
import { setLanguage } from 'zelto-app-base/strings/language';
import { describeActivity, targetOf } from './activity';

/**
 * The given fields are spread last, so an explicit `fromUser: undefined` removes the default
 * sender.
 */
const make = (type: string, fields: Partial<Notification> = {}): Notification => ({
  id: 'a',
  type,
  fromUser: { id: 'minh' },
  threadId: 'thread',
  contentId: 'content',
  seen: false,
  createdTimeMs: 0,
  ...fields,
});

const POST = { threadId: 'thread', contentId: 'content' };
/**
 * Expected for activities on a comment, where threadId stands for the comment instead of the post.
 */
const COMMENT = { ...POST, contentType: 'comment' };

/**
 * Written out again instead of imported, so that a change to the fallback text is noticed here.
 */
const MISSING = 'missing: đang xây dựng nội dung...';

// The columns are type, extra fields, the sentence after the sender's name, the badge and the
// target. A count of 3 reads "and 2 others" because the sender is included in it. The
// "constructor" rows make sure that a name inherited from Object.prototype is not taken for a
// table entry.
it.each<[string, Partial<Notification>, string, string | undefined, object | undefined]>([
  ['feed-reaction', { reactionType: 'LOVE', reactionsCount: 3 }, 'and 2 others loved your post', 'reaction', POST],
  ['feed-reaction', { reactionType: 'HATE', reactionsCount: 1 }, 'angry your post', 'reaction', POST],
  ['feed-reaction', { reactionType: 'SHARE', reactionsCount: 2 }, 'and 1 others shared your post', 'share', POST],
  ['comment-reaction', { reactionType: 'WOW' }, 'wow your comment', 'reaction', COMMENT],
  ['comment-reaction', { reactionType: 'SHARE', reactionsCount: 5 }, MISSING, 'unknown', COMMENT],
  ['feed-reply', {}, 'commented on your post', 'reply', POST],
  ['comment-reply', { reactionsCount: 2 }, 'and 1 others replied your comment', 'reply', COMMENT],
  ['feed-mention', {}, 'mentioned you in a post', 'mention', POST],
  ['comment-mention', {}, 'mentioned you in comment', 'mention', POST],
  ['comment-reply-mention', { reactionsCount: 4 }, 'and 3 others mentioned you in reply', 'mention', COMMENT],
  ['follow', {}, 'followed you', 'follow', { ownerId: 'minh' }],
  ['follow', { fromUser: undefined }, 'followed you', 'follow', {}],
  [
    'livestream',
    { streamerId: 'minh', streamStartedTime: '2023', subscribeMode: 'request', reactionsCount: 2 },
    'is on chat cam',
    'camera',
    { streamerId: 'minh', startedTime: '2023', subscribeMode: 'request' },
  ],
  ['livestream', { fromUser: undefined }, 'is on chat cam', 'camera', undefined],
  ['feed-reaction', { reactionType: 'constructor' as ReactionType, reactionsCount: 2 }, MISSING, 'unknown', POST],
  ['constructor', {}, MISSING, 'unknown', undefined],
  ['feed-share', { reactionsCount: 2 }, `error: trường hợp ngoại lệ... ${MISSING}`, 'unknown', undefined],
])('%s with %o shows "%s"', (type, fields, reading, badge, target) => {
  setLanguage('en');
  const notification = make(type, fields);
  const { text, others, ...rest } = describeActivity(notification);
  // Joins the parts in the order in which a row shows them and skips missing others. Whatever else
  // is returned stays in rest, so an unexpected extra field fails the test.
  expect({ reading: [others, text].filter(Boolean).join(' '), ...rest }).toEqual({ reading, badge });
  expect(targetOf(notification)).toEqual(target);
});

// A short message wins, but a blank one is skipped in favour of the text for the alert type. The
// long message is used when the alert type is unknown. The count of 2 in the first case shows that
// alerts do not mention others.
it.each<[Partial<Notification>, string]>([
  [{ shortMessage: 'Short', alertType: 'name-invalid', reactionsCount: 2 }, 'Short'],
  [{ shortMessage: ' ', message: 'Long', alertType: 'name-invalid' }, 'Your name is not allowed'],
  [{ message: 'Long', alertType: 'constructor' }, 'Long'],
  [{}, MISSING],
])('an alert with %o shows "%s"', (fields, text) => {
  setLanguage('en');
  const alert = make('system-alert', fields);
  expect(describeActivity(alert)).toEqual({ text });
  // toEqual treats an undefined property like a missing one, so this also holds for the case
  // without an alertType.
  expect(targetOf(alert)).toEqual({ alertType: fields.alertType });
});
