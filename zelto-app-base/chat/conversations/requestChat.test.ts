/*
 * Tests that requestChat either opens the chat or explains the rule about strangers. The real
 * store is used, while dialogs are mocked and openChat is a spy, so each outcome can be read from
 * the recorded alerts and calls.
 */
import { setReduxContext } from 'common-components/registries';
import { type Alert, alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';
import { requestChat } from './requestChat';

/**
 * Calls of vi.mock are moved above the imports, so the object their factory reads has to be
 * hoisted too.
 */
const rule = vi.hoisted(() => ({ isStrict: false }));

vi.mock('platform/dialogs');
vi.mock('zelto-app-base/model/appConstants', async (load) => ({
  ...(await load<object>()),
  // A getter lets each test switch the rule. A plain value would be fixed when the module is first
  // loaded.
  get __STRICT_CHAT_WITH_STRANGER__() {
    return rule.isStrict;
  },
}));

await startServiceForLan();
const { dispatch, getState } = store;
const openChat = vi.fn(
  (..._values: unknown[]) =>
    async () =>
      undefined,
);
const source = { type: 'feed', id: 'vop-1' } as const;

let alerts: Alert[];

beforeEach(() => {
  alerts = [];
  // Forgets earlier calls but keeps the implementation.
  openChat.mockClear();
  vi.mocked(alert).mockImplementation((shown) => {
    alerts.push(shown);
    return () => undefined;
  });
  setReduxContext({ openChat }, store);
});

it.each([
  ['with anyone', false, {}],
  ['with a friend when strangers may not chat', true, { isFriend: true }],
  ['with a person who follows back when strangers may not chat', true, { connect: true }],
])('opens the conversation %s', (_, isStrict, fields) => {
  rule.isStrict = isStrict;
  dispatch(updateContacts([{ id: 'tuan', ...fields }]));
  dispatch(requestChat({ id: 'tuan', componentId: 'home', source }));
  expect(openChat).toHaveBeenCalledExactlyOnceWith({ componentId: 'home', userIds: ['tuan'], source });
  expect(alerts).toEqual([]);
});

it('explains why the user can’t write to a stranger yet, and offers to follow them', async () => {
  const { close, follow, learnMore } = commonLabels;
  rule.isStrict = true;
  // Reads the newest alert, so the same helper serves both requests below.
  const offered = () => alerts.at(-1)!.buttons!.map(({ text }) => text);
  dispatch(requestChat({ id: 'tuan' }));
  expect(alerts).toMatchObject([commonAlertStrings.chat]);
  expect(offered()).toEqual([follow, learnMore, close]);
  // The follow button comes first while the person isn't followed.
  alerts[0]!.buttons![0]!.onPress!();
  // The button doesn't return the promise of setFollow, so the test has to poll the store.
  await vi.waitFor(() => expect(getState().contactState.contacts.get('tuan')?.following).toBe(true));
  dispatch(requestChat({ id: 'tuan' }));
  // Following alone doesn't permit the chat. The alert appears again, now without the follow
  // button.
  expect(offered()).toEqual([close, learnMore]);
  expect(openChat).not.toHaveBeenCalled();
});
