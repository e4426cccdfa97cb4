/*
 * Runs the sharing thunks against the real store and a local test service, with dialogs, clipboard
 * and the target picker mocked. Each test queues the user's answers first, dispatches a thunk, and
 * then looks at what reached the browser, the clipboard or the service. The queued answers are
 * used up in order, so their number and sequence must match the dialogs that really open.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { SharePickerResult, ShareTarget } from 'common-components/chat/pickers/shareTargets';
import { write } from 'platform/clipboard';
import { actionSheet } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { newConversation } from 'zelto-app-base/chat/conversations/model/merge';
import { selectToShare } from 'zelto-app-base/chat/pickers/asking';
import { FB_SHARE_DEEP_LINK } from 'zelto-app-base/model/appConstants';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { updateContacts, updatePhoneBookContacts } from 'zelto-app-base/people/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { openShare, shareFeed } from './sharing';
import { updateFeedInfos } from './state';

// Vitest hoists these calls above the imports, so the sharing code already receives the mocks when
// it loads.
vi.mock('platform/dialogs');
vi.mock('platform/clipboard');
vi.mock('zelto-app-base/chat/pickers/asking');

const service = await startServiceForLan();
const { dispatch } = store;
const address = `${FB_SHARE_DEEP_LINK}p`;

beforeEach(() => {
  dispatch(updateContacts([{ id: 'an', name: 'An', phoneNumber: '+84900000009' }]));
  // The same phone number as An's, under a private name. A shared text that used the phone book
  // would show this name instead of "An".
  dispatch(updatePhoneBookContacts([{ phoneNumber: '+84900000009', firstName: 'Con nợ' }]));
  const description = `Với ${encodePeopleTag({ id: 'an', name: 'An' })} ở biển`;
  dispatch(updateFeedInfos([{ id: 'p', title: 'Nghỉ lễ', description }]));
});

it('shares a post as other readers see it, without names from the user’s phone book', async () => {
  const share = vi.fn(async () => undefined);
  // The stub inherits from the real navigator, so that everything except `share` keeps working.
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { share }));
  // Without a post id nothing is shared, which is why three dispatches lead to two calls.
  await dispatch(openShare({}));
  await dispatch(openShare({ feedId: 'p' }));
  // A given title skips the lookup of the post, so its description isn't added and `text` stays
  // undefined. The quote takes precedence over the title.
  await dispatch(openShare({ feedId: 'p', title: 'Xem này', quote: 'Biển' }));
  expect(share.mock.calls).toEqual([
    [{ url: address, title: 'Nghỉ lễ', text: 'Với An ở biển' }],
    [{ url: address, title: 'Biển', text: undefined }],
  ]);
  vi.unstubAllGlobals();
});

it('offers to copy the address where the browser can’t share', async () => {
  // Answer 1 is the close button and answer 0 is copy, so only the second dispatch may write to
  // the clipboard.
  vi.mocked(actionSheet).mockResolvedValueOnce(1).mockResolvedValueOnce(0);
  await dispatch(openShare({ feedId: 'p' }));
  expect(write).not.toHaveBeenCalled();
  await dispatch(openShare({ feedId: 'p' }));
  expect(write).toHaveBeenCalledExactlyOnceWith(address);
});

const choose = (result: SharePickerResult | undefined) => vi.mocked(selectToShare).mockResolvedValueOnce(result);

it('sends a post to each selected conversation, room and person', async () => {
  const invitations = service.record(paths.inviteConversation);
  const messages = service.record(paths.sendMessage);
  const selections: ShareTarget[] = [
    { type: 'conversation', data: newConversation('lan-minh') },
    { type: 'room', data: newConversation('sai-gon') },
    { type: 'contact', data: { id: 'huy' } },
  ];
  choose({ selections });
  await dispatch(shareFeed({ feedId: 'mua-an-gi' }));
  await vi.dynamicImportSettled();
  // `shareFeed` doesn't wait for the messages it sends, so the test has to wait for them itself.
  await vi.waitFor(() => expect(messages).toHaveLength(3));
  // Only the person needs an invitation, because the other two targets already are conversations.
  expect(invitations).toMatchObject([{ id: null, userIds: ['huy'] }]);
  const attachments = [{ type: 'feed', feedId: 'mua-an-gi' }];
  const [first, second, third] = ['lan-minh', 'sai-gon', expect.any(String)];
  expect(messages).toMatchObject([first, second, third].map((conversationId) => ({ conversationId, attachments })));
});

it('counts a share on Facebook after the user has confirmed it', async () => {
  const reactions = service.record(paths.reactFeed);
  const open = vi.spyOn(globalThis, 'open').mockReturnValue({} as Window);
  // The first `shareFeed` ends at the undefined picker result and uses no answer. The second gets
  // 1 and is cancelled, and the third gets 0 and goes on to Facebook.
  vi.mocked(actionSheet).mockResolvedValueOnce(1).mockResolvedValueOnce(0);
  choose(undefined);
  await dispatch(shareFeed({ feedId: 'p' }));
  choose({ facebook: true });
  await dispatch(shareFeed({ feedId: 'p' }));
  expect(open).not.toHaveBeenCalled();
  choose({ facebook: true });
  await dispatch(shareFeed({ feedId: 'p' }));
  expect(new URL(String(open.mock.calls[0]![0])).searchParams.get('u')).toBe(address);
  expect(reactions).toMatchObject([{ id: 'p', type: 'SHARE' }]);
});
