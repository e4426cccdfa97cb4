import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { beforeEach, expect, it, vi } from 'vitest';
import { chatCamStateReducer, type StreamChange, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CHAT_CAM_STATUS_ERROR, CHAT_CAM_STATUS_STREAMING, CHAT_CAM_TYPE_PUBLISHERS } from 'zelto-app-base/model/streams';
import { PureChatCamViewer, type PureChatCamViewerProps } from './ChatCamViewer';
import { chatCamViewerMonitorToString } from './monitors';

let root: Root;
const asked: string[] = [];
/** The sound settings that the shared stream received. */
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

/** Draws one view for each viewer, and records its calls. */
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
  ['watches an available stream', {}, ['watch minh']],
  ['waits for Wi-Fi', { autoPlay: 'wifi', networkType: '3g' }, []],
  ['watches over Wi-Fi', { autoPlay: 'wifi', networkType: 'wifi' }, ['watch minh']],
  ['does not start by itself', { autoPlay: undefined }, []],
  ['needs the passcode first', { changes: { subscribeMode: 'passcode' } }, []],
  ['watches with the passcode', { changes: { subscribeMode: 'passcode', passcode: '2468' } }, ['watch minh']],
  ['tries again after a failure', { changes: { status: CHAT_CAM_STATUS_ERROR } }, ['watch minh']],
  ['reconnects a lost stream', { changes: { status: CHAT_CAM_STATUS_ERROR, stream: {} as MediaStream } }, ['watch minh']],
  ['does not watch a stream that has ended', { changes: { alive: false } }, []],
  ['does not watch the user’s own camera', { changes: { streamType: CHAT_CAM_TYPE_PUBLISHERS } }, []],
  ['does not watch a silent camera on a covered screen', { active: false }, []],
  ['watches a livestream with sound on a covered screen', { active: false, changes: { streamMode: 'livestream' } }, ['watch minh']],
  ['watches nothing if it is only a placeholder', { previewable: false }, []],
])('%s', (_, viewer, expected) => {
  show(viewer);
  expect(askedAfter(0)).toEqual(expected);
});

it('tries again every five seconds until the video starts', () => {
  show({});
  expect(askedAfter(4999)).toEqual(['watch minh']);
  expect(askedAfter(1)).toEqual(['watch minh']);
  show({ changes: { noSubscribers: 1 } });
  expect(askedAfter(4999)).toEqual([]);
  show({ changes: { status: CHAT_CAM_STATUS_STREAMING } });
  expect(askedAfter(10_000)).toEqual([]);
});

it('plays sound while at least one view wants it', () => {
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

it('requests a stream of the wrong mode only once', () => {
  show({ preferStreamMode: 'livestream' });
  expect(askedAfter(20_000)).toEqual(['watch minh']);
});

it('ends a stream a second after its last view has gone, including the user’s own', () => {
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

it('stops watching one streamer when it changes to another', () => {
  show({ key: 'cell' });
  show({ key: 'cell', id: 'hoa' });
  expect(askedAfter(1000)).toEqual(['watch minh', 'watch hoa', 'leave minh']);
});
