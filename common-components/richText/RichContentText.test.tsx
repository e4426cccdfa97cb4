/*
 * Draws rich texts into a real store and checks what the user sees and which operations a press
 * starts. Operations are replaced by mocks in the shared `reduxContext`, and time moves only when
 * a test advances it. The cases cover mentions of people whose data changes, web addresses, and
 * long texts that unfold in parts.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { reduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { clearContacts, updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { createStore } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { RichContentText, type RichContentTextProps } from './RichContentText';

beforeEach(() => void vi.useFakeTimers());

/**
 * Each call has its own store, with lan signed in. `press` needs a span with exactly the given
 * text and throws if there is none, so it also proves that the text is drawn.
 */
function show(props: RichContentTextProps) {
  const store = createStore();
  store.dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <RichContentText {...props} />
    </Provider>,
  );
  const press = (text: string) => {
    const span = [...container.querySelectorAll('span')].find(({ textContent }) => textContent === text);
    act(() => span!.click());
  };
  return { container, store, press };
}

it('loads the profile of a mentioned stranger until the name is known, and opens their page', () => {
  const getUserProfiles = vi.fn(() => () => undefined);
  const openUserPage = vi.fn(() => () => undefined);
  Object.assign(reduxContext, { getUserProfiles, openUserPage });
  const { container, store, press } = show({ content: `${encodePeopleTag({ id: 'minh' })} vừa vào phòng` });
  // The tag carries no name, so the mention is empty and only the rest of the text shows.
  expect(container.textContent).toBe(' vừa vào phòng');
  vi.advanceTimersByTime(3000);
  // One request goes out at once and the second after 3 seconds, the interval of the profile
  // check.
  expect(getUserProfiles.mock.calls).toEqual([[{ ids: ['minh'] }], [{ ids: ['minh'] }]]);

  act(() => void store.dispatch(updateContacts([{ id: 'minh', name: 'Trần Minh' }])));
  // Ten more intervals pass, yet no request is added once the name is known.
  vi.advanceTimersByTime(30_000);
  expect(getUserProfiles).toHaveBeenCalledTimes(2);
  press('Trần Minh');
  vi.advanceTimersByTime(500);
  // The second press comes half a second after the first and must not open the page again.
  press('Trần Minh');
  expect(openUserPage.mock.calls).toEqual([[{ id: 'minh' }]]);

  act(() => void store.dispatch(updateContacts([{ id: 'minh', blocked: true }])));
  vi.advanceTimersByTime(1000);
  // A blocked person is shown under the general label, and that span has no press action.
  press(commonLabels.zeltoUser);
  expect(openUserPage).toHaveBeenCalledTimes(1);

  act(() => void store.dispatch(clearContacts()));
  expect(getUserProfiles, 'who has been forgotten is a stranger again').toHaveBeenCalledTimes(3);
});

it('opens web addresses in the app, and does nothing while disabled', () => {
  const openWebScreen = vi.fn(() => () => undefined);
  Object.assign(reduxContext, { openWebScreen });
  show({ content: 'xem https://a.vn' }).press('https://a.vn');
  expect(openWebScreen.mock.calls).toEqual([[undefined, 'https://a.vn']]);
  show({ content: 'xem https://a.vn', disabled: true }).press('https://a.vn');
  expect(openWebScreen).toHaveBeenCalledTimes(1);
});

it('shows a very long text in parts that keep words and names whole, and only its beginning if lines are limited', () => {
  const minh = encodePeopleTag({ id: 'minh', name: 'Minh' });
  // 900 words, of which each third is a mention: places 0, 3, 6 and so on.
  const content = Array.from({ length: 900 }, (_, place) => (place % 3 ? `từ${place}` : minh)).join(' ');
  const all = content.replaceAll(minh, 'Minh').replaceAll(' ', '');
  const { container } = show({ content });
  // Leaves out the button's label and white space, since only the order and wholeness of words
  // matter here.
  const read = () => container.textContent!.replace(commonLabels.viewMore, '').replace(/\s/g, '');
  const more = () =>
    [...container.querySelectorAll<HTMLElement>('[role=link]')].find(({ textContent }) => textContent === commonLabels.viewMore);
  expect(read().length).toBeLessThan(all.length / 2);
  while (more()) {
    // A mention that was cut in two would show its encoded characters and no longer match the
    // beginning of `all`.
    expect(all.startsWith(read())).toBe(true);
    act(() => more()!.click());
    vi.advanceTimersByTime(1000);
  }
  expect(read()).toBe(all);

  // Few letters but 3000 line breaks: height alone must be enough to shorten a text. The breaks
  // around the cut are gone even after unfolding.
  const high = show({ content: `An${'\n'.repeat(3000)}Bình` }).container;
  expect(high.textContent).toBe(`An${commonLabels.viewMore}`);
  act(() => high.querySelector<HTMLElement>('[role=link]')!.click());
  expect(high.textContent).toBe('AnBình');

  // With a line limit the rest can't be unfolded, so there must be no button.
  const line = show({ content, numberOfLines: 1 }).container.textContent!;
  expect(line.length).toBeLessThan(300);
  expect(line).not.toContain(commonLabels.viewMore);
});
