/*
 * Checks the row above a post by drawing it into a real container and reading its text. Posts and
 * people go through the real store, while the retry operation and the press handler are mocks. A
 * test puts a post in with `hold` or `open`, then changes the store or presses a text and reads
 * the container again.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { PostActivity, PostInfo } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { FeedActivity } from './FeedActivity';

/**
 * Operations return a thunk, so the mock has to return a function as well.
 */
const retryPublish = vi.fn(() => async () => undefined);
const onPress = vi.fn();

// This hook doesn't reset the mocks. The exact call counts below hold because each mock is
// triggered in one test only.
beforeEach(() => {
  setLanguage('en');
  store.dispatch(resetGlobal());
  setReduxContext({ retryPublish }, store);
});

const hold = (fields: Partial<PostInfo>) => act(() => void store.dispatch(updateFeedInfos([{ id: 'p', ...fields }])));

function open(fields: Partial<PostInfo>) {
  hold(fields);
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <FeedActivity id="p" onPress={onPress} />
    </Provider>,
  );
  // Ancestors can have the same text as the element inside them. The query lists them in document
  // order, so the last match is the innermost one, and its click bubbles up to the handlers around
  // it. Without a match nothing is pressed.
  const press = (text: string) => {
    const texts = [...container.querySelectorAll<HTMLElement>('*')].filter((element) => element.textContent === text);
    act(() => texts.at(-1)?.click());
  };
  // removes the icon at the start
  return { container, press, text: () => container.textContent?.replace(/^[^\w]+/, '') };
}

/**
 * A comment by a person whose name equals their id, unless `fields` replaces parts of it.
 */
const by = (id: string, fields?: Partial<PostActivity>): PostActivity => ({
  id: `of ${id}`,
  owner: { id, name: id },
  type: 'COMMENT',
  ...fields,
});
const reaction = (reactionType: PostActivity['reactionType']) => ({ type: 'REACTION', reactionType }) as const;
/**
 * 44 characters. The expected text keeps the first 36, up to the end of a word, and adds dots.
 */
const LONG_NAME = 'Nguyen Thi Lan Nguyen Thi Lan Nguyen Thi Lan';

// In the first row only My is counted as another person, because Bo reacted and did not comment.
// In the second, a love and a like count together, and the newest decides the verb. Blocked people
// and activities without an owner are skipped, and a blank name gets a substitute.
it.each<[activities: PostActivity[], text: string]>([
  [[by('Ha'), by('Bo', reaction('LIKE')), by('My')], 'Ha and 1 others commented on this'],
  [[by('blocked'), by('Bo', reaction('LOVE')), by('My', reaction('LIKE'))], 'Bo and 1 others loved this'],
  [[{ id: 'nobody' }, by('Ha', reaction('SHARE'))], 'Ha shared this'],
  [[by('Ha', { owner: { id: 'Ha', name: ' ' }, type: 'COMMENT_REPLY' })], 'Vek User replied on this'],
  [[by('Ha', { owner: { id: 'Ha', name: LONG_NAME } })], 'Nguyen Thi Lan Nguyen Thi Lan Nguyen... commented on this'],
  [[by('blocked')], ''],
])('%j shows: %s', (activities, text) => {
  store.dispatch(updateContacts([{ id: 'blocked', blocked: true }]));
  expect(open({ activities }).text()).toBe(text);
});

it('opens the comment that the activity is about, if any', () => {
  const comment = { contentId: 'c', threadId: 'p' };
  const { press } = open({ activities: [by('Ha', comment)] });
  press('commented on this');
  expect(onPress).toHaveBeenCalledExactlyOnceWith(comment);
  // The ids of the comment are still there, so only the change to a reaction can be what stops the
  // press.
  hold({ activities: [by('Ha', { ...comment, ...reaction('LIKE') })] });
  press('liked this');
  expect(onPress).toHaveBeenCalledOnce();
});

// The age is relative to the moment when the post was stored. Changing the person's name makes the
// row compute its activity again an hour later. It must then say 2 hours; counting the stored age
// from the present would still give 1.
it('does not show an old activity as new when people change', () => {
  vi.useFakeTimers();
  const { text } = open({ activities: [by('Ha', { ageInMs: TIME_HOUR })] });
  expect(text()).toMatch(/ 1 hour ago$/);
  vi.advanceTimersByTime(TIME_HOUR);
  act(() => void store.dispatch(updateContacts([{ id: 'Ha', name: 'Thu Ha' }])));
  expect(text()).toMatch(/^Thu Ha .* 2 hours ago$/);
  vi.useRealTimers();
});

it('shows the upload progress of a post, and offers to retry after a failure', () => {
  const { container, press } = open({ activities: [by('Ha')], progress: 0 });
  const bar = () => container.querySelector('[role="progressbar"]')?.getAttribute('aria-valuenow');
  // A progress of 0 must already show the bar, and the activity stays hidden meanwhile.
  expect([bar(), container.textContent]).toEqual(['0', '']);
  hold({ progress: 40 });
  expect(bar()).toBe('40');
  hold({ publishError: true });
  expect(bar()).toBeUndefined();
  press('Retry to publish');
  expect(retryPublish).toHaveBeenCalledExactlyOnceWith('p');
});
