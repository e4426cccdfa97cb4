/*
 * Draws the grid of rooms from the app's shared store and checks its sections, joining, leaving
 * and the note for an empty list. Since the store outlives a test, it is reset and filled with the
 * same four conversations before each one. Requests to join stay open until a test answers them
 * through `admit`, which lets it check what happens in between.
 */
import { act } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { type Alert, alert } from 'platform/dialogs';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { changeUnseenCount, updateConversations } from 'zelto-app-base/chat/actions';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { ConversationWire } from 'zelto-app-base/model/records';
import { addRooms } from 'zelto-app-base/rooms/state';
import 'zelto-app-base/rooms/slices';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { RoomGrid } from './RoomGrid';

// With the module mocked no dialog opens; the test reads the alert from the recorded call and
// presses its buttons itself.
vi.mock('platform/dialogs');

const { dispatch } = store;
/** Answer the requests to join, in their order. */
const admit: ((room?: ConversationWire) => void)[] = [];
/**
 * The promise settles only when its entry in `admit` is called. Entries stay there between tests,
 * so their positions count all joins in this file.
 */
const join = vi.fn((_request: { roomId: string }) => () => new Promise((resolve) => admit.push(resolve)));
const quit = vi.fn((_request: { roomId: string }) => () => undefined);
const onJoinRoom = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  // Just the operations that the grid needs here, hence the cast.
  setReduxContext({ joinRoom: join, quitRoom: quit, loadRooms: () => () => undefined } as never, store);
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'guest.test', userId: 'guest' }, true));
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  // Of these, only the lobby is a room that the user attends. The group is attended too but isn't
  // a room, so it must not be listed.
  dispatch(
    updateConversations([
      { id: 'lobby', roomType: 'room', title: 'Sảnh chính', noMembers: 7, attending: true },
      { id: 'sports', roomType: 'room', title: 'Bóng đá', noMembers: 1200, noStreams: 2, likes: 3 },
      { id: 'bao', roomType: 'userroom', title: 'Ăn sập Sài Gòn', noMembers: 5 },
      { id: 'group', roomType: 'group', title: 'Hội mê ăn', attending: true },
    ]),
  );
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers();
});

function open() {
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <RoomGrid onJoinRoom={onJoinRoom} ListEmptyComponent={<Text>Chưa có</Text>} />
    </Provider>,
  );
  return container;
}

/**
 * No conversation has the id `gone`, so the grid has to leave it out.
 */
const listSystemRooms = () => dispatch(addRooms({ category: 'systems', roomIds: ['sports', 'lobby', 'gone'], refresh: true }));
const press = (element: Element | null | undefined) => act(() => (element as HTMLElement).click());
/**
 * Compares only the beginning, because the counts follow the title within a tile.
 */
const tileOf = (container: Element, title: string) =>
  [...container.querySelectorAll('[data-touchable]')].find(({ textContent }) => textContent?.startsWith(title));

it('lists the rooms of the user first, and also in their own section', () => {
  listSystemRooms();
  dispatch(addRooms({ category: 'users', roomIds: ['bao'] }));
  dispatch(changeUnseenCount({ conversationId: 'lobby', unseenCount: 12 }));
  const container = open();
  // Titles run together with their counts. The lobby has 7 members and 12 unseen messages, shown
  // as 9+; the sports room has 2 streams, 1200 members as 1.2K, and 3 likes.
  const [lobby, bao, sports] = ['Sảnh chính79+', 'Ăn sập Sài Gòn5', 'Bóng đá21.2K3'];
  // without the icons
  expect(container.textContent!.replaceAll(/\p{Co}/gu, '')).toBe(
    [commonLabels.participating, lobby, commonLabels.userRooms, bao, commonLabels.systemRooms, sports, lobby].join(''),
  );
});

it('opens a room as soon as the user is admitted, however long it takes, and joins one room at a time', async () => {
  listSystemRooms();
  const container = open();
  const countSpinners = () => container.querySelectorAll('[role=progressbar]').length;
  // Spinners that are there without any joining; only more than these mean that a tile is waiting.
  const idle = countSpinners();
  const isWaiting = () => countSpinners() > idle;
  press(tileOf(container, 'Bóng đá'));
  // Ignored, as the request for the first room is still open.
  press(tileOf(container, 'Sảnh chính'));
  expect(join.mock.calls.map(([{ roomId }]) => roomId)).toEqual(['sports']);
  expect(isWaiting()).toBe(true);
  // After 10 seconds the spinner gives up, which also frees the grid for another attempt.
  act(() => void vi.advanceTimersByTime(10_000));
  expect(isWaiting()).toBe(false);

  press(tileOf(container, 'Sảnh chính'));
  // The late answer to the first request still opens its room. The spinner must stay, since it now
  // belongs to the lobby.
  await act(async () => admit[0]!({ id: 'sports' }));
  expect(onJoinRoom.mock.calls).toEqual([[{ id: 'sports' }]]);
  expect(isWaiting()).toBe(true);
  // An answer without a room ends the waiting as well.
  await act(async () => admit[1]!());
  expect(isWaiting()).toBe(false);
});

it('asks for confirmation before the user leaves a room', () => {
  const container = open();
  press(container.querySelector(`[aria-label="${commonLabels.quitRoom}: Sảnh chính"]`));
  const { message, buttons } = vi.mocked(alert).mock.lastCall![0] as Alert;
  expect(message).toContain(' Sảnh chính ');
  expect(quit).not.toHaveBeenCalled();
  // The last button is the one that confirms. Up to here nothing has been sent.
  buttons!.at(-1)!.onPress!();
  expect(quit.mock.calls).toEqual([[{ roomId: 'lobby' }]]);
  // The quit button belongs to a room's tile, and pressing it must not count as pressing the tile.
  expect(join).not.toHaveBeenCalled();
});

it('shows a note while there are no rooms', () => {
  // The lobby was the only attended room, and no section has been loaded. The other rooms are in
  // the store, but that alone doesn't list them.
  dispatch(updateConversations([{ id: 'lobby', attending: false }]));
  expect(open().textContent).toBe('Chưa có');
});
