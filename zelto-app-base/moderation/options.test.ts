/*
 * Exercises the option sheets, reports, bans and bookmarks against a test service, with the real
 * store and mocked dialogs and clipboard. A test queues labels in `choices`, dispatches an opener,
 * and the mocked action sheet answers with the index of the next label. Alerts collect in
 * `alerts`, where `press` closes the newest one and runs its button. Picks are answered
 * asynchronously, so effects that follow a pick are awaited with `vi.waitFor` or `press`, whereas
 * the first sheet can be checked right after the dispatch.
 */
import { write } from 'platform/clipboard';
import { type ActionSheet, actionSheet, type Alert, alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { reportComment, showCommentOptions } from 'zelto-app-base/comments/options';
import { updateCommentInfos } from 'zelto-app-base/comments/state';
import { loadComments } from 'zelto-app-base/comments/threads/operations';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import 'zelto-app-base/live/slices';
import { TIME_HOUR, USER_PERMISSION_SEND_TEXT_CONVERSATION } from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { showAvatarOptions, showUserPageOptions } from 'zelto-app-base/people/options';
import { showFeedOptions } from 'zelto-app-base/posts/options';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { adminBlockChatFeature, banMemberFromRooms } from 'zelto-app-base/rooms/bans';
import { paths } from 'zelto-app-base/service-client/paths';
import { selectBookmarkedFeeds } from 'zelto-app-base/search/history/selectors';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { selectGlobalPermissions } from 'zelto-app-base/session/selectors';
import { openSession, updateProfile } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { alertStrings, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

vi.mock('platform/clipboard', () => ({ write: vi.fn(async () => undefined) }));
vi.mock('platform/dialogs');
// Both ids count as moderators in the app, but the service refuses the bans of "minh" and accepts
// those of "quan". Tests can thus cover a refusal as well as a success. The other flags of the
// module are kept.
vi.mock('zelto-app-base/model/testFlags', async (load) => ({ ...(await load<object>()), __POLICE_IDS__: ['minh', 'quan'] }));

/**
 * Awaited at the top level, so that the service is up before the hooks and tests load anything
 * from it.
 */
const service = await startServiceForLan();
const { dispatch, getState } = store;

const OWN_POST = 'mua-an-gi';
const POST = 'vop-1';
/**
 * A comment in the thread of `OWN_POST`, which is why that thread is loaded before each test.
 */
const COMMENT = 'mua-an-gi-2';

/**
 * The sheets shown so far, oldest first.
 */
let sheets: ActionSheet[];
/**
 * The alerts that are open now, not a history: pressing a button or taking an alert back removes
 * it.
 */
let alerts: Alert[];
/** The options that the user picks in the next action sheets. */
let choices: string[];

beforeEach(async () => {
  vi.resetAllMocks();
  // Replaces the arrays instead of emptying them, so no sheet, alert or unused choice reaches the
  // next test.
  [sheets, alerts, choices] = [[], [], []];
  vi.mocked(alert).mockImplementation((shown) => {
    alerts.push(shown);
    // Like the real dialog, returns a function that takes this one alert back. Reporting uses it
    // to withdraw the thanks. It assigns a new array, so tests must read `alerts` afresh and not
    // keep a reference.
    return () => (alerts = alerts.filter((other) => other !== shown));
  });
  vi.mocked(actionSheet).mockImplementation(async (sheet) => {
    sheets.push(sheet);
    // Uses up one choice for each sheet. With the labels report, report and block, close, the
    // choice "report and block" gives 1. A label that isn't in the sheet gives -1, which is
    // returned as undefined, as if the user had closed the sheet.
    const index = sheet.labels.indexOf(choices.shift() ?? '');
    return index < 0 ? undefined : index;
  });
  // Fills the store with the posts and comments whose ids are used above; the tests then change
  // single fields of them.
  await dispatch(loadPosts());
  await dispatch(loadComments({ threadId: OWN_POST, size: 40 }));
});

/** The labels of the sheet, with "!" before a destructive one; undefined without a sheet. */
const shown = () => {
  // Takes the newest sheet, so a test can open several in turn and check each. Without a sheet the
  // fields are undefined.
  const { labels, destructiveButtonIndex, cancelButtonIndex } = sheets.at(-1) ?? {};
  // Checks on every call that the cancel button comes last: with four labels its index must be 3.
  // Without a sheet both sides are undefined and the check passes.
  expect(cancelButtonIndex).toBe(labels && labels.length - 1);
  return labels?.map((label, index) => (index === destructiveButtonIndex ? `! ${label}` : label));
};

async function press(text: string): Promise<void> {
  // An alert may follow a pick in a sheet, which is answered asynchronously, so it may not be open
  // yet.
  await vi.waitFor(() => expect(alerts.length).toBeGreaterThan(0));
  // The alert is removed before its handler runs, because the handler may open the next one. After
  // "report" in the question, the list goes from the question to empty to the thanks. Popping
  // afterwards would remove the thanks instead.
  const { buttons } = alerts.pop()!;
  // A button that doesn't exist makes the test fail here, while a cancel button without a handler
  // just closes the alert.
  buttons!.find((button) => button.text === text)!.onPress?.();
}

/**
 * Looks in the loaded list and not in the post records, so it tells whether the post would still
 * be shown there.
 */
const isListed = (id: string) => getState().pageState.pages.get('~')!.feeds.has(id);
const isInThread = (id: string) => getState().threadState.threads.get(OWN_POST)!.commentIds.has(id);
/**
 * Changes the roles in the store alone. The service isn't told, so it can still refuse what the
 * app now offers.
 */
const becomeDirector = () => dispatch(updateProfile({ id: 'lan', roles: ['USER', 'DIRECTOR'] }));

const { bookmark, close, copy, reportBadContent, editFeed, delFeed, hideFeed, banContent } = commonLabels;
const { editComment, delComment, hideComment, banComment, report } = commonLabels;

describe('the options', () => {
  const past = new Date(Date.now() - TIME_HOUR).toISOString();
  // Puts both deadlines an hour into the past, which takes away the edit and the delete or hide
  // rows.
  const isOver = { editableBefore: past, deletableBefore: past };

  // Each case overrides some fields of a loaded post; undefined means that no sheet opens. The
  // deadline in 2100 on the post by another user shows that time alone doesn't allow editing.
  it.each([
    ['an own post', OWN_POST, {}, [editFeed, bookmark, delFeed, close]],
    ['an own old post', OWN_POST, isOver, undefined],
    [
      'a post by another user',
      POST,
      { editableBefore: '2100-01-01T00:00:00Z' },
      [bookmark, hideFeed, `! ${reportBadContent}`, close],
    ],
    ['an old post by another user', POST, isOver, [bookmark, `! ${reportBadContent}`, close]],
    ['a deleted post', POST, { error: true }, undefined],
  ])('of %s', (_name, id, fields, labels) => {
    dispatch(updateFeedInfos([{ id, ...fields }]));
    dispatch(showFeedOptions(id));
    expect(shown()).toEqual(labels);
  });

  // The blank message in the last case removes the copy row, and the expired deadlines remove the
  // hide row, so the report is all that is left.
  it.each([
    ['a comment by another user', {}, [copy, hideComment, `! ${reportBadContent}`, close]],
    ['an own comment', { owner: { id: 'lan' }, editableBefore: '2100-01-01T00:00:00Z' }, [copy, editComment, delComment, close]],
    ['an old comment without text', { message: ' ', ...isOver }, [`! ${reportBadContent}`, close]],
  ])('of %s', (_name, fields, labels) => {
    dispatch(updateCommentInfos([{ id: COMMENT, ...fields }]));
    dispatch(showCommentOptions(COMMENT));
    expect(shown()).toEqual(labels);
  });

  // The ban row takes the place of the report and is present on the director's own post too.
  it('for directors allow removing anything, and contain no report', () => {
    becomeDirector();
    dispatch(showFeedOptions(OWN_POST));
    expect(shown()).toEqual([editFeed, bookmark, delFeed, `! ${banContent}`, close]);
    dispatch(showFeedOptions(POST));
    expect(shown()).toEqual([bookmark, hideFeed, `! ${banContent}`, close]);
    dispatch(showCommentOptions(COMMENT));
    expect(shown()).toEqual([copy, hideComment, `! ${banComment}`, close]);
  });
});

it('adds and removes a bookmark, with a message each time', async () => {
  const isBookmarked = () => selectBookmarkedFeeds(getState())?.has(POST);
  // The order matters: the second round finds the bookmark that the first one added and therefore
  // the opposite label.
  for (const [label, after, message] of [
    [bookmark, true, sentences.bookmarked],
    [commonLabels.unbookmark, false, sentences.unbookmarked],
  ] as const) {
    choices = [label];
    dispatch(showFeedOptions(POST));
    // The pick is answered asynchronously, so the bookmark changes some time after the dispatch.
    await vi.waitFor(() => expect(isBookmarked()).toBe(after));
    expect(alerts.at(-1)).toMatchObject({ message });
  }
});

it('copies a comment with names instead of mention codes', async () => {
  choices = [copy];
  dispatch(updateCommentInfos([{ id: COMMENT, message: `Hỏi ${encodePeopleTag({ id: 'minh', name: 'Minh' })} nhé` }]));
  dispatch(showCommentOptions(COMMENT));
  // The pattern allows characters before the name, except U+0080, but the text must end in the
  // plain name and "nhé". It also requires that the clipboard was written just once.
  await vi.waitFor(() => expect(write).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/^Hỏi [^\u0080]*Minh nhé$/)));
});

describe('reporting', () => {
  it('a post says thanks at once, and then removes everything by its owner', async () => {
    // Recording starts before the report, and the list fills as requests arrive.
    const sent = service.record(paths.report);
    const ownerId = getState().postInfoState.postInfos.get(POST)!.owner!.id;
    choices = [reportBadContent];
    dispatch(showFeedOptions(POST));
    await press(report);
    expect(alerts).toMatchObject([{ message: sentences.thanksForReportBadContent }]);
    // The post must still be there while the thanks are open, since the block waits for them to be
    // closed.
    expect(isListed(POST)).toBe(true);
    await press(close);
    // Blocking the owner is what takes the post off the list; the report itself doesn't remove it.
    await vi.waitFor(() => expect(getState().contactState.contacts.get(ownerId)?.blocking).toBe(true));
    expect(isListed(POST)).toBe(false);
    expect(sent).toMatchObject([{ type: 'feed', contentId: POST }]);
  });

  it('shows an error instead of the thanks when it fails', async () => {
    service.fault({ path: paths.report, status: 500 });
    // Two sheets open in turn here: the first choice picks the report row of the comment, the
    // second picks reporting without a block. The alert pressed afterwards is the confirmation.
    choices = [reportBadContent, report];
    dispatch(showCommentOptions(COMMENT));
    await press(report);
    // The array must match in length too, so this passes once the thanks are gone and the error
    // stands alone.
    await vi.waitFor(() => expect(alerts).toMatchObject([{ message: sentences.reportNotSent }]));
    // Hiding hangs on the close button of the thanks, which was never pressed, so the comment
    // stays.
    expect(isInThread(COMMENT)).toBe(true);
  });

  it('does nothing when it is cancelled', async () => {
    const sent = service.record(paths.report);
    // This choice just leads to the question; closing that must leave no alert, no request and the
    // comment in place.
    choices = [report];
    dispatch(reportComment({ id: COMMENT }));
    await press(close);
    expect([alerts, sent, isInThread(COMMENT)]).toEqual([[], [], true]);
  });

  it('a comment can block its owner too', async () => {
    const { owner } = getState().commentInfoState.commentInfos.get(COMMENT)!;
    // Built with the same template as the app, because the label contains the owner's name and
    // must match exactly to be picked.
    const both = commonLabels.formatString(commonLabels.reportAndBlock, owner!.name);
    choices = [both];
    dispatch(reportComment({ id: COMMENT }));
    expect(shown()).toEqual([report, `! ${both}`, close]);
    await press(report);
    // Closes the thanks, which triggers both the hiding and the block. The hiding shows in the
    // store at once, while the block is awaited.
    await press(close);
    expect(isInThread(COMMENT)).toBe(false);
    await vi.waitFor(() => expect(getState().contactState.contacts.get(owner!.id)?.blocking).toBe(true));
  });

  it('a person blocks them, even if the report fails', async () => {
    service.fault({ path: paths.report, status: 500 });
    choices = [report];
    // The label "report" is used twice: for the row in this sheet and for the button in the
    // question. The thanks are never closed here, so the block can't come from `postAction`.
    dispatch(showUserPageOptions('minh'));
    await press(report);
    await vi.waitFor(() => expect(getState().contactState.contacts.get('minh')?.blocking).toBe(true));
  });
});

describe('the permissions of a person', () => {
  const { permissions, banFromAllRooms, banChatFeature, block } = commonLabels;
  // Switches the session to another user. The person becomes a moderator just because the mocked
  // flags list the id, so other ids wouldn't work.
  const becomeModerator = (id: string) => dispatch(openSession({ token: `${id}.test`, userId: id }, false));

  it('can be changed only by moderators', async () => {
    dispatch(showUserPageOptions('hoa'));
    expect(shown()).toEqual([block, `! ${report}`, close]);
    becomeModerator('quan');
    choices = [permissions];
    dispatch(showUserPageOptions('hoa'));
    // The permissions open in a second sheet after the first has been answered, so the newest
    // sheet has to be awaited.
    await vi.waitFor(() => expect(shown()).toEqual([banFromAllRooms, banChatFeature, close]));
  });

  it('are removed permanently, unless the service does not accept the user as moderator', async () => {
    // Switches the session back to "lan" and asks the service for the permissions again, so the
    // answer shows what the service has stored. A test that needs a moderator must therefore
    // change the session after calling it.
    const mayWrite = async () => {
      dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
      await dispatch(getAccountInfo());
      return USER_PERMISSION_SEND_TEXT_CONVERSATION in selectGlobalPermissions(getState());
    };
    expect(await mayWrite()).toBe(true);
    // Created once and dispatched twice, first as the moderator whom the service refuses and then
    // as the one it accepts.
    const bans = [banMemberFromRooms({ memberId: 'lan' }), adminBlockChatFeature('lan')];
    becomeModerator('minh');
    for (const ban of bans) await dispatch(ban);
    // Two bans must give exactly two refusals, one alert for each.
    expect(alerts).toMatchObject(bans.map(() => ({ message: sentences.refused })));
    alerts = [];
    becomeModerator('quan');
    for (const ban of bans) await dispatch(ban);
    expect(alerts).toEqual([]);
    expect(await mayWrite()).toBe(false);
  });
});

it('offers picture and page of another person, and nothing for the user’s own picture', () => {
  dispatch(showAvatarOptions('lan'));
  // No sheet was opened before in this test, so undefined proves that the own picture gives none.
  expect(shown()).toBeUndefined();
  dispatch(showAvatarOptions('minh'));
  expect(shown()).toEqual([`! ${commonLabels.viewProfilePicture}`, commonLabels.viewProfile, close]);
});

it('offers to watch a person with a public stream', () => {
  const firstOf = (stream: StreamChange) => {
    // The given fields come last and override the defaults, so a case can switch to a passcode or
    // end the stream.
    dispatch(updateChatCamStreamInfo({ streamerId: 'minh', alive: true, subscribeMode: 'anyone', ...stream }));
    dispatch(showAvatarOptions('minh'));
    // The stream option stands before the picture, so the first label is enough to tell whether it
    // was offered.
    return shown()?.[0];
  };
  expect(firstOf({ streamMode: 'livestream' })).toBe(`! ${commonLabels.viewLivecam}`);
  expect(firstOf({ streamMode: 'chatcam' })).toBe(`! ${commonLabels.viewChatcam}`);
  const picture = `! ${commonLabels.viewProfilePicture}`;
  // When the stream can't be watched, the row for the picture moves to the top.
  expect([firstOf({ subscribeMode: 'passcode' }), firstOf({ alive: false })]).toEqual([picture, picture]);
});

describe('removing a post as director', () => {
  async function ban() {
    choices = [banContent];
    dispatch(showFeedOptions(POST));
    // Waits for this particular question, so that "yes" isn't pressed in some other alert.
    await vi.waitFor(() => expect(alerts[0]).toMatchObject(alertStrings.abortFeed));
    await press(commonLabels.yes);
    // Checked right after the confirmation, without waiting for the service: the post disappears
    // at once, and a refusal has to bring it back.
    expect(isListed(POST)).toBe(false);
  }

  it('removes it for everyone', async () => {
    const answered = service.record(paths.adminAbortFeed);
    dispatch(openSession({ token: 'quan.test', userId: 'quan' }, false));
    await dispatch(loadPosts());
    becomeDirector();
    await ban();
    // The answer must be in before the session changes, so that the ban is completed as "quan" and
    // the reload below can reflect it.
    await vi.waitFor(() => expect(answered).toHaveLength(1));
    dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
    // Loads afresh as another user, so the missing post shows the effect on the service and not
    // just in the store of the director.
    await dispatch(loadPosts({ refreshed: true }));
    expect([isListed(POST), alerts]).toEqual([false, []]);
  });

  it('restores it with an error when the service does not accept the user as director', async () => {
    becomeDirector();
    await ban();
    // The refusal arrives after the post was already taken off the list; once the error shows, the
    // post must be back.
    await vi.waitFor(() => expect(alerts).toMatchObject([{ message: sentences.refused }]));
    expect(isListed(POST)).toBe(true);
  });
});
