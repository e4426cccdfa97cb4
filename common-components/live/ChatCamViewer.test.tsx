import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { beforeEach, expect, it, vi } from 'vitest';
import { chatCamStateReducer, type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CHAT_CAM_STATUS_ERROR, CHAT_CAM_STATUS_STREAMING, CHAT_CAM_TYPE_PUBLISHERS } from 'zelto-app-base/model/streams';
import { PureChatCamViewer, type PureChatCamViewerProps } from './ChatCamViewer';
import { chatCamViewerMonitorToString } from './monitors';

let root: Root;
const asked: string[] = [];
/** What the shared stream was told of its sound. */
const sounds: boolean[] = [];

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers();
  asked.length = 0;
  sounds.length = 0;
  root = createRoot(document.createElement('div'));
  return () => {
    act(() => root.unmount());
    vi.runOnlyPendingTimers();
    expect(chatCamViewerMonitorToString().size).toBe(0);
    vi.useRealTimers();
    vi.unstubAllGlobals();
  };
});

function streamOf(streamerId: string, changes: StreamChange = {}) {
  return chatCamStateReducer(undefined, updateChatCamStreamInfo({ streamerId, ...changes })).streamMap.get(streamerId);
}

type Viewer = Partial<PureChatCamViewerProps> & { changes?: StreamChange; key?: string };

/** Draws a view for each, which tells what it asks for. */
function show(...viewers: Viewer[]) {
  const views = viewers.map(({ id = 'minh', changes, key = id, ...props }, index) => (
    <PureChatCamViewer
      key={`${key} ${index}`}
      id={id}
      autoPlay="always"
      stream={streamOf(id, changes)}
      onStartChatCam={() => void asked.push(`watch ${id}`)}
      onStopChatCam={() => void asked.push(`leave ${id}`)}
      onSetStreamAudio={(enable) => void sounds.push(enable)}
      {...props}
    />
  ));
  act(() => root.render(views));
}

function askedAfter(time: number) {
  act(() => vi.advanceTimersByTime(time));
  return asked.splice(0);
}

it.each<[what: string, Viewer, asked: string[]]>([
  ['watches what can be watched', {}, ['watch minh']],
  ['waits for Wi-Fi', { autoPlay: 'wifi', networkType: '3g' }, []],
  ['watches over Wi-Fi', { autoPlay: 'wifi', networkType: 'wifi' }, ['watch minh']],
  ['waits to be asked', { autoPlay: undefined }, []],
  ['needs the passcode first', { changes: { subscribeMode: 'passcode' } }, []],
  ['watches with the passcode', { changes: { subscribeMode: 'passcode', passcode: '2468' } }, ['watch minh']],
  ['tries again what has failed', { changes: { status: CHAT_CAM_STATUS_ERROR } }, ['watch minh']],
  ['mends a lost line', { changes: { status: CHAT_CAM_STATUS_ERROR, stream: {} as MediaStream } }, ['watch minh']],
  ['leaves alone what is over', { changes: { alive: false } }, []],
  ['has no need to watch the own camera', { changes: { streamType: CHAT_CAM_TYPE_PUBLISHERS } }, []],
  ['leaves a silent camera on a covered screen alone', { active: false }, []],
  ['watches a livestream that can be heard', { active: false, changes: { streamMode: 'livestream' } }, ['watch minh']],
  ['only stands in for it where it is no viewer', { previewable: false }, []],
])('%s', (_, viewer, expected) => {
  show(viewer);
  expect(askedAfter(0)).toEqual(expected);
});

it('tries again every five seconds until pictures come', () => {
  show({});
  expect(askedAfter(4999)).toEqual(['watch minh']);
  expect(askedAfter(1)).toEqual(['watch minh']);
  show({ changes: { noSubscribers: 1 } });
  expect(askedAfter(4999)).toEqual([]);
  show({ changes: { status: CHAT_CAM_STATUS_STREAMING } });
  expect(askedAfter(10_000)).toEqual([]);
});

it('sounds while one of the views is there to be heard, whatever the others want', () => {
  const soundsAfter = (...viewers: Viewer[]) => {
    show(...viewers);
    askedAfter(1000);
    return sounds.splice(0);
  };
  const preview = { initAudioEnable: false, key: 'preview' };
  const screen = { initAudioEnable: true, key: 'screen' };
  expect(soundsAfter(preview)).toEqual([false]);
  expect(soundsAfter(preview, screen)).toEqual([true]);
  expect(soundsAfter(preview, screen, { ...preview, key: 'another preview' })).toEqual([]);
  expect(soundsAfter(preview)).toEqual([false]);
});

it('asks once for a stream of another kind than it is to show', () => {
  show({ preferStreamMode: 'livestream' });
  expect(askedAfter(20_000)).toEqual(['watch minh']);
});

it('ends a stream a second after the last view of it has gone, also the own one', () => {
  const changes = { streamType: CHAT_CAM_TYPE_PUBLISHERS } as const;
  show({ changes }, { changes });
  show({ changes });
  expect(askedAfter(2000)).toEqual([]);
  show();
  expect(askedAfter(900)).toEqual([]);
  show({ changes, key: 'another window' });
  expect(askedAfter(2000)).toEqual([]);
  show();
  expect(askedAfter(1000)).toEqual(['leave minh']);
});

it('leaves one streamer when it turns to another', () => {
  show({ key: 'cell' });
  show({ key: 'cell', id: 'hoa' });
  expect(askedAfter(1000)).toEqual(['watch minh', 'watch hoa', 'leave minh']);
});
