/*
 * Runs the request card and the list button against the real store, with the operations replaced
 * by mocks. Helpers put requests and rooms into the store, draw components and press buttons by
 * their names. The store is shared by the tests and isn't emptied between them, so each test sets
 * the records it relies on. Changes after drawing reach the components through their selectors,
 * which is how the tests observe updates.
 */
import { act, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import type { ModalWindowProps } from 'platform/dialogs/ModalWindow';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { updateConversations } from 'zelto-app-base/chat/actions';
import { updateRequestInfos } from 'zelto-app-base/chat/conversations/requests/state';
import type { UserPermission } from 'zelto-app-base/model/domain';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { PermissionRequestCard } from './PermissionRequestCard';
import { RequestListButton } from './RequestListButton';

// skips the closing animation
vi.mock('platform/dialogs/ModalWindow', () => ({
  // Removes the content as soon as the window is no longer visible, so a missing dialog proves
  // that it was closed.
  ModalWindow: ({ visible, children }: ModalWindowProps) => visible && <div role="dialog">{children}</div>,
}));

const TYPE = 'conversation-permission';
/**
 * Stands for an operation that does nothing: the outer call takes the arguments, the inner
 * function is what gets dispatched.
 */
const nothing = () => () => Promise.resolve();
/**
 * Answering returns an action that stores the status at once, so the card's reaction can be
 * checked without a server.
 */
const offered = {
  getRequestInfo: vi.fn(nothing),
  respondRequest: vi.fn(({ requestId: id, permission: status }: { requestId: string; permission: 'authorized' | 'denied' }) =>
    updateRequestInfos([{ id, status }]),
  ),
  openUserPage: vi.fn(nothing),
  getUserProfiles: nothing,
  getConversationRequests: vi.fn<() => () => Promise<string[] | undefined>>(),
};

// Clearing forgets the recorded calls, which the tests compare in full, and keeps the
// implementations given above.
beforeEach(() => {
  vi.clearAllMocks();
  setLanguage('en');
  setReduxContext(offered as never, store);
  // The user is "hoa", whom the rooms below name as manager by default; "nam" is the member who
  // asks.
  store.dispatch(openSession({ token: 'hoa.test', userId: 'hoa' }, false));
  store.dispatch(updateContacts([{ id: 'nam', name: 'Nam' }]));
});

function draw(element: ReactNode) {
  const drawing = newDrawing();
  drawing.draw(<Provider store={store}>{element}</Provider>);
  return drawing.container;
}

/**
 * Looks for the accessibility label first and the text second. The asynchronous act also lets the
 * promises started by the press settle, and a missing button makes the test fail.
 */
const press = (within: ParentNode, name: RegExp) => {
  const named = (button: HTMLElement) => name.test(button.ariaLabel ?? button.textContent ?? '');
  return act(async () => [...within.querySelectorAll<HTMLElement>('[role=button]')].find(named)!.click());
};

/**
 * Without permissions the request gets an empty array.
 */
const ask = (id: string, ...permissions: UserPermission[]) =>
  act(
    () =>
      void store.dispatch(updateRequestInfos([{ id, requestType: TYPE, userId: 'nam', permissions, status: 'undetermined' }])),
  );

it('shows the requested permissions and the answer', async () => {
  const card = draw(<PermissionRequestCard requestId="one" requestType={TYPE} />);
  // Drawn before the request is stored: the card is empty and has asked for it exactly once.
  expect([card.textContent, offered.getRequestInfo.mock.calls]).toEqual(['', [[{ requestId: 'one', requestType: TYPE }]]]);
  ask('one', 'room_send_text', 'room_send_photo', 'room_send_audio');
  expect(card.textContent).toContain('- Send text message');
  expect(card.textContent).not.toContain('Send photo');
  await press(card, /more/i);
  expect(card.textContent).toContain('- Send photo- Send voice message');
  await press(card, /accept/i);
  expect(card.textContent).toMatch(/You accepted this request$/);
  expect(offered.respondRequest.mock.calls).toEqual([[{ requestId: 'one', requestType: TYPE, permission: 'authorized' }]]);

  // Nothing was requested, so the text ends with the question and no buttons follow.
  ask('two');
  expect(draw(<PermissionRequestCard requestId="two" requestType={TYPE} />).textContent).toMatch(/Ask for permissions$/);
});

const openRoom = (noPermissionRequests: number, managers = { mod: ['hoa'] }) =>
  act(() => void store.dispatch(updateConversations([{ id: 'lobby', roomType: 'room', managers, noPermissionRequests }])));

it('is shown to managers if there are requests, or always', () => {
  const quiet = draw(<RequestListButton id="lobby" />);
  const steady = draw(<RequestListButton id="lobby" hideIfNoRequest={false} />);
  const read = () => [quiet, steady].map((button) => button.querySelector('[role=button]')?.ariaLabel);
  // The room isn't stored yet, so the user isn't known as its manager and even the button that
  // ignores the count is hidden.
  expect(read()).toEqual([undefined, undefined]);
  openRoom(0);
  expect(read()).toEqual([undefined, 'Request list']);
  openRoom(12);
  expect(read()).toEqual(['Request list, 12', 'Request list, 12']);
  expect(quiet.textContent).toContain('9+');
  // Another manager takes over: both buttons disappear despite the twelve requests.
  openRoom(12, { mod: ['quan'] });
  expect(read()).toEqual([undefined, undefined]);
});

// A window that is open for "one" shows its card, and pressing the member's row must both open the
// page and close the window.
it('lists the requests, shows an empty or failed list, and closes when a member’s page opens', async () => {
  openRoom(1);
  ask('one', 'room_send_photo');
  const button = draw(<RequestListButton id="lobby" />);
  const dialog = () => button.querySelector<HTMLElement>('[role=dialog]');
  // Each load takes the next answer: the first opening gets an empty list, the second fails, and
  // the retry receives the request.
  const answers = [[], undefined, ['one']];
  offered.getConversationRequests.mockImplementation(() => async () => answers.shift());
  await press(button, /list/i);
  expect(dialog()!.textContent).toContain('Empty list');
  await press(dialog()!, /close/i);
  await press(button, /list/i);
  await press(dialog()!, /retry/i);
  expect(dialog()!.textContent).toContain('- Send photo');
  await press(dialog()!, /nam/i);
  expect(offered.openUserPage.mock.calls).toEqual([[{ id: 'nam' }]]);
  expect(dialog()).toBeNull();
});
