/*
 * Covers the body of a post: collapsing, the buttons for its owner, backgrounds of short texts,
 * links, loading and errors. The store is real and the operations are mocks, of which `setFollow`
 * also changes the store so that its effect can be seen. Before each test the store is emptied and
 * a user is signed in. Tests store a post with `hold`, draw it with `open`, and find their targets
 * by visible text or label.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import 'zelto-app-base/live/slices';
import { updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { TIME_DAY, TIME_HOUR } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { PostInfo } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { markFeedsViewed, updateFeedInfos } from 'zelto-app-base/posts/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import type { Dispatch } from 'zelto-app-base/store/types';
import { setLanguage } from 'zelto-app-base/strings/language';
import { FeedInfo, type FeedInfoProps } from './FeedInfo';

// runs idle tasks at once, so that pictures load without waiting
vi.mock('platform/idle', async (load) => ({ ...(await load<object>()), useSpareMoment: () => true }));

/**
 * An operation that does nothing: calling it gives a thunk, and the thunk a promise.
 */
const nothing = () => async () => undefined;
/**
 * Resolves without posts, which the component has to treat as a failed load.
 */
const getPostInfos = vi.fn((_ids: string[]) => async (): Promise<PostInfo[] | undefined> => undefined);
/**
 * Writes the new state to the contacts, as the buttons are drawn from there.
 */
const setFollow = vi.fn((id: string, following?: boolean) => async (dispatch: Dispatch) => {
  dispatch(updateContacts([{ id, following }]));
});
const openFeedDetail = vi.fn(nothing);
const openUserPage = vi.fn(nothing);
const showAvatarOptions = vi.fn(nothing);

// Clearing the mocks removes their recorded calls but keeps their implementations, so `setFollow`
// goes on working. The session makes `lan` the current user, which makes the default owner `minh`
// somebody else.
beforeEach(() => {
  vi.clearAllMocks();
  setLanguage('en');
  store.dispatch(resetGlobal());
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  const operations = { getPostInfos, setFollow, openFeedDetail, openUserPage, showAvatarOptions, requestChat: nothing };
  setReduxContext(operations as never, store);
});

/**
 * The default age of an hour counts as recent. Tests about older posts have to pass their own.
 */
const hold = (fields: Partial<PostInfo>) => {
  const owner = { id: 'minh', name: 'Trần Minh' };
  act(() => void store.dispatch(updateFeedInfos([{ id: 'p', owner, ageInMs: TIME_HOUR, ...fields }])));
};

function open(props?: Partial<FeedInfoProps>) {
  const { container, draw } = newDrawing();
  // Draws into the same container with changed props, so the component stays mounted and keeps its
  // state.
  const redraw = (next?: Partial<FeedInfoProps>) =>
    draw(
      <Provider store={store}>
        <FeedInfo id="p" active {...props} {...next} />
      </Provider>,
    );
  redraw();
  // Returns the first match in document order. Text may match in part, but a label has to match
  // completely.
  const find = (text: string) =>
    [...container.querySelectorAll<HTMLElement>('[role="button"], button, [role="link"]')].find(
      (element) => element.textContent?.includes(text) || element.getAttribute('aria-label') === text,
    );
  const press = (text: string) => act(() => find(text)?.click());
  return { container, redraw, find, press };
}

describe('a post that was seen and has comments', () => {
  // Meets all conditions for collapsing: two days old, with comments and a title. Each further row
  // of the table breaks just one of them.
  const old = { title: 'Phở', description: 'Bò thái mỏng', totalReplys: 2, ageInMs: 2 * TIME_DAY };

  it.each([
    ['is collapsed', {}, true],
    ['stays open for a day', { ageInMs: TIME_HOUR }, false],
    ['stays open while it has no comments', { totalReplys: 0 }, false],
    ['stays open while it is being published', { progress: 0 }, false],
    ['stays open if it has no title to press', { title: ' ' }, false],
  ])('%s', (_rule, fields, collapses) => {
    hold({ ...old, ...fields });
    act(() => void store.dispatch(markFeedsViewed(['p'])));
    const { container, press, find } = open();
    // Presses both the title and the text. In the rows that stay open, neither may hide the
    // description.
    press('Phở');
    act(() => container.querySelector<HTMLElement>('[id$=text] [dir]')?.click());
    expect(container.textContent?.includes('Bò')).toBe(!collapses);
    // The rest applies only to the first row: the title reports that it is collapsed, and "View
    // more" brings the text back.
    if (!collapses) return;
    expect(find('Phở')?.getAttribute('aria-expanded')).toBe('false');
    press('View more');
    expect(container.textContent).toContain('Bò');
  });

  it('is open again for another post', () => {
    hold(old);
    store.dispatch(markFeedsViewed(['p']));
    // The id in the fields replaces `p`, so this stores a second post beside the first.
    hold({ id: 'q', title: 'Bún', description: 'Cá lóc' });
    const { container, press, redraw } = open();
    press('Phở');
    // The same component now gets another id. What the user did to the first post must not hide
    // the text of the second.
    redraw({ id: 'q' });
    expect(container.textContent).toContain('Cá lóc');
  });
});

describe('the owner of a post', () => {
  const offers = (id: string, props?: Partial<FeedInfoProps>) => {
    hold({ owner: { id, name: 'Ai đó' }, title: 'Phở' });
    const { container, press } = open({ followButtonHidden: false, ...props });
    // The optional ending is matched if it is there, so a "Following" button isn't mistaken for
    // "Follow".
    const offered = /Follow(ing)?|Chat/;
    const buttons = () => [...container.querySelectorAll('[role="button"], button')];
    // Searches label and text together, since a button may have only one of them. Buttons that
    // match neither name give an empty array, which `flatMap` drops.
    const names = () => buttons().flatMap((button) => offered.exec(`${button.ariaLabel} ${button.textContent}`)?.[0] ?? []);
    return { press, names };
  };

  it('can be followed, and then chatted with', () => {
    const { names, press } = offers('minh');
    expect(names()).toEqual(['Follow']);
    press('Follow');
    expect(setFollow).toHaveBeenLastCalledWith('minh', true);
    // After a press the button says "Following" and not "Chat", so the user can take the press
    // back. "Chat" is for owners who were already followed when the post was drawn, as `hoa` is
    // below.
    expect(names()).toEqual(['Following']);
    press('Following');
    expect(setFollow).toHaveBeenLastCalledWith('minh', false);

    store.dispatch(updateContacts([{ id: 'hoa', following: true }]));
    expect(offers('hoa').names()).toEqual(['Chat']);
    // Without the follow button, chat is offered even though `tuan` isn't followed.
    expect(offers('tuan', { followButtonHidden: true }).names()).toEqual(['Chat']);
    expect(offers('tuan', { followButtonHidden: true, chatButtonHidden: true }).names()).toEqual([]);
  });

  it('has no buttons for themselves', () => expect(offers('lan').names()).toEqual([]));
});

it('offers to watch the owner’s public stream', () => {
  hold({ title: 'Phở' });
  act(() => void store.dispatch(updateContacts([{ id: 'minh', name: 'Trần Minh' }])));
  const { container } = open();
  const findAvatar = () => container.querySelector<HTMLElement>('[aria-label="Trần Minh"]')!;
  // Changes who may watch the stream, then presses the avatar. The avatar is looked up again each
  // time, as it may have been redrawn.
  const follow = (subscribeMode: 'anyone' | 'passcode') => {
    act(() => void store.dispatch(updateChatCamStreamInfo({ streamerId: 'minh', subscribeMode })));
    act(() => findAvatar().click());
  };
  follow('passcode');
  // A stream with a passcode doesn't change the avatar, which opens the owner's page. The lists
  // hold one array of arguments per call.
  expect([openUserPage.mock.calls, showAvatarOptions.mock.calls]).toEqual([[[{ id: 'minh' }]], []]);
  follow('anyone');
  // The count of 1 is left from the first press, so the second one opened only the options.
  expect([openUserPage.mock.calls.length, showAvatarOptions.mock.calls]).toEqual([1, [['minh']]]);
});

describe('a short text', () => {
  const pictureOf = (fields: Partial<PostInfo>, props?: Partial<FeedInfoProps>) => {
    hold({ title: null, attachments: [], ...fields });
    // Reduces each picture to its background name. Other pictures, such as an avatar, become
    // undefined and are passed over below.
    const pictures = [...open(props).container.querySelectorAll('img')].map(({ src }) => /bg_\d+/.exec(src)?.[0]);
    return pictures.find(Boolean);
  };

  // The names repeat after eight lengths: number = (length - 1) mod 8 + 1. For 9 this is 8 mod 8 +
  // 1 = 1, and for 159 it is 158 mod 8 + 1 = 7. From 160 characters on there is no background.
  it.each([
    [8, 'bg_08'],
    [9, 'bg_01'],
    [159, 'bg_07'],
    [160, undefined],
  ])('with %i characters has the background %s', (length, picture) => {
    expect(pictureOf({ description: 'a'.repeat(length) })).toBe(picture);
  });

  it('has no background with a photo or link, or while it is hidden', () => {
    const description = 'Phở';
    // An address that isn't a web link is ignored, so the text of three characters keeps
    // background 3. The next line shows that a web address without a scheme does count as a link.
    expect(pictureOf({ description, attachments: [{ type: 'web', url: 'javascript:alert(1)' }] })).toBe('bg_03');
    expect(pictureOf({ description, attachments: [{ type: 'web', url: 'www.vek.vn' }] })).toBeUndefined();
    expect(pictureOf({ description, attachments: [{ url: 'https://vek.vn/a.jpg', ratio: 1 }] })).toBeUndefined();
    expect(pictureOf({ description }, { active: false })).toBeUndefined();
  });
});

it.each([
  ['as a preview', [], 'www.vek.vn'],
  ['as a small button below photos', [{ url: 'https://vek.vn/a.jpg', ratio: 1 }], 'Web link'],
])('shows its link %s, and opens it with the comments of the post', (_place, photos, name) => {
  const openWebScreen = vi.fn(() => async () => undefined);
  // Replaces all operations from the setup, leaving just the one that this test needs.
  setReduxContext({ openWebScreen }, store);
  hold({ attachments: [...photos, { type: 'web', url: 'www.vek.vn' }] });
  open().press(name);
  expect(openWebScreen).toHaveBeenCalledExactlyOnceWith('p', 'https://www.vek.vn');
});

it('loads a missing post, and says if it was deleted or failed to load', async () => {
  store.dispatch(markFeedsViewed(['p']));
  const { container } = open();
  // Nothing is shown while the request is on its way. The error appears only after the next `act`
  // has let its promise settle.
  expect(container.textContent).toBe('');
  expect(getPostInfos).toHaveBeenCalledExactlyOnceWith(['p']);
  await act(async () => undefined);
  expect(container.textContent).toContain('Error!');
  hold({ error: true });
  expect(container.textContent).toBe('Content is not available');
  // Neither message is final: the post appears as soon as the store has valid content for it.
  hold({ error: false, title: 'Phở' });
  expect(container.textContent).toContain('Phở');
});

it('an error in one post does not affect others, and is retried when the post changes', () => {
  // Keeps the expected rendering error out of the test output.
  vi.spyOn(console, 'error').mockReturnValue();
  // An object can't be drawn as a title, so rendering this post throws.
  hold({ title: {} as string });
  const { container } = open();
  expect(container.textContent).toBe('Content is not available');
  hold({ title: 'Phở' });
  expect(container.textContent).toContain('Phở');
});

it('opens the post’s page when pressed anywhere, except on other links', () => {
  hold({ title: 'Phở', description: 'Ngon '.repeat(40) });
  const { container, press } = open({ openFeedDetailOnPress: true });
  // The chat button lies inside the pressable post, and its press must not reach the post as well.
  press('Chat');
  expect(openFeedDetail).not.toHaveBeenCalled();
  // The text has no action of its own here, so pressing it opens the page.
  act(() => container.querySelector<HTMLElement>('[id$=text] [dir]')!.click());
  expect(openFeedDetail).toHaveBeenCalledExactlyOnceWith({ id: 'p' });
});
