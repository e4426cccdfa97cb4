/*
 * Draws the placeholder for one stream state per row, then checks the words it shows and the
 * callback that a press reaches. The partial change in a row goes through the real reducer,
 * starting from an undefined state, so the component gets a record shaped as in the app and not a
 * hand-made one.
 */
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { chatCamStateReducer, type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CHAT_CAM_STATUS_ERROR, CHAT_CAM_STATUS_INITIALIZING, CHAT_CAM_TYPE_PUBLISHERS } from 'zelto-app-base/model/streams';
import { setLanguage } from 'zelto-app-base/strings/language';
import { NoPicture } from './NoPicture';

const FAILED = { status: CHAT_CAM_STATUS_ERROR, error: { message: 'Is the gateway down?' } } as const;

// The text is the message directly followed by the button label, since textContent puts nothing
// between them. A row without the last column expects that a press calls nothing.
it.each<[what: string, stream: StreamChange, text: string, asked?: string]>([
  ['waits for a stream that is connecting', {}, ''],
  ['says that a stream has ended, whatever failed before', { ...FAILED, alive: false }, 'Ended'],
  ['offers to enter the passcode', { subscribeMode: 'passcode' }, 'You need the passcode to watch.Enter passcode', 'open'],
  ['offers to ask the streamer', { subscribeMode: 'unknown' }, 'You need to ask Chatcam owner for viewingSend request', 'open'],
  ['offers to try again', FAILED, 'The video server can’t be reached.Retry', 'watch'],
  [
    'shows the failure while it tries again',
    { ...FAILED, status: CHAT_CAM_STATUS_INITIALIZING },
    'The video server can’t be reached.',
  ],
  [
    'explains why the user’s own camera has stopped',
    { streamType: CHAT_CAM_TYPE_PUBLISHERS, status: CHAT_CAM_STATUS_ERROR, alive: false, error: { name: 'NotAllowedError' } },
    'Please let Vek use camera and microphone in the settings of your phone.',
  ],
])('%s', (_, stream, text, asked) => {
  setLanguage('en');
  const ask = vi.fn();
  const { container, draw } = newDrawing();
  // The row is spread after the id, so it can override what the reducer would otherwise fill in
  // for a new stream.
  const record = chatCamStateReducer(undefined, updateChatCamStreamInfo({ streamerId: 'hoa', ...stream })).streamMap.get('hoa');
  const asks = { openChatcamBalloon: () => ask('open'), onRetry: () => ask('watch') };
  draw(<NoPicture id="hoa" stream={record} width={393} height={851} {...asks} />);
  // the text starts with the letter of the icon
  const [shown] = /[a-z].*/i.exec(container.textContent!) ?? [''];
  expect(shown.toLowerCase()).toBe(text.toLowerCase());
  act(() => container.querySelector<HTMLElement>('[data-touchable]')?.click());
  // With no touchable on screen, the optional click above does nothing and the list of calls stays
  // empty.
  expect(ask.mock.calls).toEqual(asked ? [[asked]] : []);
});
