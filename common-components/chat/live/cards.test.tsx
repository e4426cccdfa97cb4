/*
 * Checks the request and stream cards through SystemMessage, from a message code and its data to
 * the drawn text and the operation called. The operations are mocks registered with the real
 * store. open draws one message and returns the means to draw it again or to press a text in it.
 * Expected strings are the texts of the whole card, joined without spaces.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { SystemMessage, type SystemMessageData } from 'common-components/chat/message/SystemMessage';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';

/**
 * The operation returns a thunk, and the result of the thunk is what the card waits for: true
 * means that the answer has arrived.
 */
const answerChatcamRequest = vi.fn(() => async () => true);
const acceptLivecamPartyRequest = vi.fn(() => async () => true);
const openChatCamPlayer = vi.fn(() => () => undefined);

beforeEach(() => {
  setLanguage('en');
  const operations = { answerChatcamRequest, acceptLivecamPartyRequest, openChatCamPlayer };
  setReduxContext({ ...operations, getUserProfiles: () => async () => undefined } as never, store);
  store.dispatch(updateContacts([{ id: 'minh', name: 'Minh' }]));
});

function open(code: string, data: SystemMessageData) {
  const { container, draw } = newDrawing();
  // Draws into the same container, so a second call with another time updates the mounted card and
  // keeps its state.
  const show = (createdTimeMs: number) =>
    draw(
      <Provider store={store}>
        <SystemMessage {...{ code, data, createdTimeMs }} />
      </Provider>,
    );
  show(1);
  const press = (text: string) => {
    // Outer elements come first in document order and can have the same text, so the last match is
    // the innermost one. From there closest climbs to the touchable.
    const label = [...container.querySelectorAll('*')].findLast((element) => element.textContent === text);
    return act(async () => label!.closest<HTMLElement>('[data-touchable]')!.click());
  };
  return { container, show, press };
}

const request = { owner: 'minh', messageId: 'asked' };

it('keeps a request with its buttons until an answer has arrived', async () => {
  const { container, show, press } = open('chatcam-request', request);
  const unanswered = 'MinhAsks to view your ChatcamSKIPACCEPT';
  expect(container.textContent).toBe(unanswered);
  // Only the first answer fails to arrive. The press on SKIP gets the default mock again, which
  // resolves to true.
  answerChatcamRequest.mockReturnValueOnce(async () => false);
  await press('ACCEPT');
  expect(container.textContent).toBe(unanswered);
  await press('SKIP');
  expect(container.textContent).toBe('MinhYou denied to view your Chatcam');
  const answer = { id: 'asked', senderId: 'minh' };
  expect(answerChatcamRequest.mock.calls).toEqual([[{ ...answer, isAccepted: true }], [{ ...answer, isAccepted: false }]]);
  // the person asks again
  show(2);
  expect(container.textContent).toBe(unanswered);
});

it('accepts a camera into the user’s room, and opens one that was turned on', async () => {
  const party = { ...request, roomId: 'lan', attachmentId: 'minh', attachmentType: 'chatcam' };
  const { container, press } = open('merge-livecam-request', party);
  await press('ACCEPT');
  // The roomId of the message reaches the operation as conversationId.
  expect(acceptLivecamPartyRequest.mock.calls).toEqual([[{ id: 'asked', conversationId: 'lan', attachmentId: 'minh' }]]);
  expect(container.textContent).toBe('MinhAccepted');

  await open('stream-publish', { userId: 'minh', streamerId: 'minh' }).press('Minh');
  expect(openChatCamPlayer).toHaveBeenCalledExactlyOnceWith({ userId: 'minh', streamerId: 'minh' });
});

// Each case lacks one thing that its card needs: the owner of the stream, the id of the message,
// or an attachment of type chatcam.
it.each<[code: string, data: SystemMessageData]>([
  ['stream-publish', {}],
  ['chatcam-request', { owner: 'minh' }],
  ['merge-livecam-request', { ...request, roomId: 'lan', attachmentId: 'song', attachmentType: 'audio' }],
])('draws nothing for %s with %o', (code, data) => {
  expect(open(code, data).container.textContent).toBe('');
});
