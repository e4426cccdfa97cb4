/*
 * Draws the pages with the real store against a test service and checks the text that a user would
 * see. The tests cover the notices for blocked people, the choice of the first topic, and an empty
 * list against a failed load. They share one store and one service, so what a test stores or loads
 * remains for the next.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { startServiceForLan } from 'service/testing';
import { expect, it } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { updateContacts } from 'zelto-app-base/people/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { UnlessBlocked } from './UnlessBlocked';
import { UserTopicPage } from './UserTopicPage';

const service = await startServiceForLan();
setLanguage('en');

/**
 * Icon fonts place their glyphs in this private range of Unicode, and these would otherwise count
 * as text.
 */
const ICONS = /[\ue000-\uf8ff]/g;

it.each([
  [{}, 'Posts'],
  [{ blocking: true }, 'This person is blockedUNBLOCK'],
  [{ blocked: true }, 'Content not found'],
  // unblocking someone must not reveal that they have blocked the user too
  [{ blocked: true, blocking: true }, 'Content not found'],
])('with the relation %o the page shows "%s"', (relation, text) => {
  // Stored before drawing, so that the first render already sees the relation.
  store.dispatch(updateContacts([{ id: 'minh', name: 'Trần Minh', ...relation }]));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <UnlessBlocked id="minh">Posts</UnlessBlocked>
    </Provider>,
  );
  expect(container.textContent?.replace(ICONS, '')).toBe(text);
});

function openTopics(props: { id: string; topicId?: string }) {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <UserTopicPage componentId="topics" {...props} />
    </Provider>,
  );
  /** Resolves when the text is shown. */
  async function shows(text: string) {
    // Has no limit of its own, so a text that never appears ends in the test runner's timeout.
    // Waiting inside `act` lets React apply the updates that arrive meanwhile.
    while (!container.textContent?.includes(text)) {
      await act(() => new Promise((resolve) => void setTimeout(resolve, 20)));
    }
  }
  const selected = () => container.querySelector('[role=tab][aria-selected=true]')?.textContent;
  return { container, selected, shows };
}

it.each([
  ['mot-minh', 'Đi một mình'],
  ['gone', 'Ăn vặt cuối tuần'],
])('the topics start with the requested one: %s', async (topicId, name) => {
  // 'gone' matches no topic, so the page falls back to the first one.
  const { selected, shows } = openTopics({ id: 'lan', topicId });
  await shows(name);
  expect(selected()).toBe(name);
});

it('distinguishes a person without topics from a service that does not answer', async () => {
  await openTopics({ id: 'hoa' }).shows('Empty list');
  // Set after the first page has shown its empty list, so that only the second page meets the
  // failure. The retry must then get a proper answer.
  service.fault({ path: paths.getFeedTopicList, status: 500 });
  const { container, shows } = openTopics({ id: 'lan' });
  await shows('RETRY');
  act(() => container.querySelector<HTMLElement>('[role=button], button')!.click());
  await shows('Đi một mình');
});
