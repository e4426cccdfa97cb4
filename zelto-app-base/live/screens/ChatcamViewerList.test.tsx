/*
 * Checks that pressing a row in the viewer list opens that person's page. The loading hook is
 * replaced by one finished page holding a single id, whose contact is put into the store.
 */
import { act, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { ChatcamViewerList } from './ChatcamViewerList';

vi.mock('./useViewers', () => ({ useViewers: () => ({ items: ['minh'], isEnd: true, hasFailed: false, load: vi.fn() }) }));
vi.mock('platform/lists', async (original) => ({
  ...(await original<object>()),
  // Draws every row at once, so the test doesn't depend on layout or scrolling.
  List: ({ data, renderItem }: { data: string[]; renderItem(id: string): ReactNode }) => data.map(renderItem),
}));

it('opens the page of a viewer', () => {
  // Returns a function because the result is dispatched as a thunk.
  const openUserPage = vi.fn(() => () => undefined);
  setReduxContext({ openUserPage }, store);
  store.dispatch(updateContacts([{ id: 'minh', name: 'Trần Minh' }]));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <ChatcamViewerList streamerId="lan" />
    </Provider>,
  );
  act(() => container.querySelector<HTMLElement>('[role=button]')!.click());
  expect(openUserPage).toHaveBeenCalledExactlyOnceWith({ id: 'minh' });
});
