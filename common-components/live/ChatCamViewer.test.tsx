/*
 * Checks which live view the viewer reports through onWatch and onLeave, without a store or a real
 * connection. Each row changes a few props, or the stream that the reducer builds, and names the
 * one view expected, or undefined for none. The callbacks keep the list of reported views, so
 * after each drawing its length shows whether an old view was left.
 */
import { expect, it } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { chatCamStateReducer, type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CHAT_CAM_TYPE_PUBLISHERS } from 'zelto-app-base/model/streams';
import { PureChatCamViewer, type PureChatCamViewerProps } from './ChatCamViewer';

type Viewer = Partial<PureChatCamViewerProps> & { changes?: StreamChange };

const PLAYING = { streamerId: 'minh', streamMode: undefined, autoPlay: true, wantsSound: false };

// An undefined attempt passes unnoticed, as toEqual ignores undefined properties; only the user's
// own camera has to report null.
it.each<[what: string, Viewer, view: object | undefined]>([
  ['needs the stream', {}, PLAYING],
  ['waits for Wi-Fi', { autoPlay: 'wifi', networkType: '3g' }, { ...PLAYING, autoPlay: false }],
  ['starts over Wi-Fi', { autoPlay: 'wifi', networkType: 'wifi' }, PLAYING],
  ['does not start by itself', { autoPlay: undefined }, { ...PLAYING, autoPlay: false }],
  ['does not need a silent camera on a covered screen', { active: false }, undefined],
  ['needs a livestream with sound on a covered screen', { active: false, changes: { streamMode: 'livestream' } }, PLAYING],
  [
    'keeps the user’s own camera on a covered screen',
    { active: false, changes: { streamType: CHAT_CAM_TYPE_PUBLISHERS } },
    { ...PLAYING, attempt: null },
  ],
  ['needs nothing if it is only a placeholder', { previewable: false }, undefined],
])('%s', (_, { changes, ...viewer }, expected) => {
  const views: object[] = [];
  // Going through the real reducer gives the stream its default fields, so a row names only what
  // differs.
  const stream = chatCamStateReducer(undefined, updateChatCamStreamInfo({ streamerId: 'minh', ...changes })).streamMap.get(
    'minh',
  );
  const { draw, clear } = newDrawing();
  const report = {
    onWatch: (view: object) => void views.push(view),
    onLeave: (view: object) => void views.splice(views.indexOf(view), 1),
  };
  draw(<PureChatCamViewer id="minh" autoPlay="always" stream={stream} {...report} {...viewer} />);
  expect(views).toEqual(expected ? [expected] : []);
  // The new id makes the effect run again, so the view of "minh" must be left when that of "hoa"
  // is reported. Otherwise the list would hold two.
  draw(<PureChatCamViewer id="hoa" autoPlay="none" stream={stream} {...report} {...viewer} />);
  expect(views).toHaveLength(expected ? 1 : 0);
  clear();
  expect(views).toEqual([]);
});
