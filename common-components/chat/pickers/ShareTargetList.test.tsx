/*
 * Draws ShareTargetList with a contact and a room that share one id, and checks that each can be
 * selected and removed on its own.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { ShareTargetList } from './ShareTargetList';
import type { ShareTarget } from './shareTargets';

it('distinguishes a person from their own room with the same id, and marks selected rows', async () => {
  store.dispatch(updateContacts([{ id: 'an', name: 'An', isChatContact: true }]));
  const members = [{ id: 'an' }];
  // The shared id is the point of the test: if the selection were keyed by id alone, the second
  // press would undo the first.
  store.dispatch(updateConversations([{ id: 'an', roomType: 'userroom', attending: true, title: 'Phòng của An', members }]));
  const onChangeSelections = vi.fn<(selections: ShareTarget[]) => void>();
  const { container, draw } = newDrawing();
  document.body.replaceChildren(container);
  draw(
    <Provider store={store}>
      <ShareTargetList onChangeSelections={onChangeSelections} />
    </Provider>,
  );
  const rows = () => [...container.querySelectorAll<HTMLElement>('[role=checkbox]')];
  const press = (index: number) => act(async () => rows()[index]!.click());
  const marks = () => rows().map(({ ariaChecked }) => ariaChecked);
  // Row 0 is the room and row 1 the person, so this order of presses puts the contact first in the
  // reported selection.
  await press(1);
  await press(0);
  expect(marks()).toEqual(['true', 'true']);
  expect(onChangeSelections.mock.lastCall![0].map(({ type }) => type)).toEqual(['contact', 'room']);
  // Pressing the person again removes only them and leaves the room selected.
  await press(1);
  expect(marks()).toEqual(['true', 'false']);
  expect(onChangeSelections.mock.lastCall![0].map(({ type }) => type)).toEqual(['room']);
});
