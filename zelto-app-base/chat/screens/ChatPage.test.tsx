import { act } from 'react';
import { sentTo } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { newDrawing } from '../../../e2e/drawn';
import { ChatPage } from './ChatPage';
import { ChatPages } from './ChatPages';

vi.mock('platform/http');
vi.mock('./ChatPages', () => ({ ChatPages: vi.fn(() => null) }));

beforeEach(() => {
  vi.useFakeTimers();
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  return () => vi.useRealTimers();
});

function open() {
  const { container, draw, clear } = newDrawing();
  let screen!: ChatPage;
  draw(<ChatPage componentId="page" conversationId="chat" ref={(shown: ChatPage | null) => void (screen = shown ?? screen)} />);
  return { container, screen, clear };
}

const reports = () => sentTo(paths.changeConversationStatus).map(({ status }) => status);
const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

it('tells the service every half minute that the chat is open, and once that it no longer is', async () => {
  const { screen, clear } = open();
  act(() => screen.componentDidAppear());
  // as when a modal above it closes
  act(() => screen.componentForceDidAppear());
  await pass(30_000);
  expect(reports()).toEqual(['active', 'active', 'active']);
  act(() => screen.componentDidDisappear());
  await pass(60_000);
  clear();
  expect(reports().slice(3)).toEqual(['inactive']);

  const other = open();
  act(() => other.screen.componentDidAppear());
  other.clear();
  await pass(60_000);
  expect(reports().slice(4)).toEqual(['active', 'inactive']);
});

it('forgets which message was to be answered once no screen shows the chat', () => {
  const formId = getChatFormId('chat');
  const [first, second] = [open(), open()];
  store.dispatch(changeValue(formId, 'targetMessageId', 'hello'));
  first.clear();
  expect(getForm(formId, store.getState).targetMessageId).toBe('hello');
  second.clear();
  expect(getForm(formId, store.getState).targetMessageId).toBeNull();
});

it('can be left when a part of it fails', () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  vi.mocked(ChatPages).mockImplementation(() => {
    throw new Error('No room');
  });
  const { container } = open();
  expect(container.textContent).toBe('Error: No roomĐÓNG');
});
