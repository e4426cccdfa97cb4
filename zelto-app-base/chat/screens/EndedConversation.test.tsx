import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { updateConversations } from 'zelto-app-base/chat/actions';
import 'zelto-app-base/chat/slices';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { useConversationEnd } from './EndedConversation';

const End = () => useConversationEnd('room') ?? 'open';

it('a room ends for a removed member, but not for a visitor who never joined', () => {
  const { container, draw } = newDrawing();
  const shown = (attending: boolean) => {
    act(() => void store.dispatch(updateConversations([{ id: 'room', conversationType: 'room', attending }])));
    return container.textContent;
  };
  draw(
    <Provider store={store}>
      <End />
    </Provider>,
  );
  expect([shown(false), shown(true), shown(false), shown(true)]).toEqual(['open', 'open', sentences.noLongerInRoom, 'open']);
});
