import { once } from 'es-toolkit';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { prepareAudioVolumeChange } from 'common-components/device/nativeDevice';
import { nextFrame } from 'platform/layout';
import type { VideoEvents, VideoHandle } from 'platform/video';
import {
  ERROR_FULL_DISK,
  ERROR_NOT_FOUND,
  ERROR_OUT_OF_MEMORY,
  ERROR_PLAY_FAIL,
  ERROR_UNKNOWN,
  ERROR_UNRECOGNIZED_FORMAT,
  TIME_SEC,
} from 'zelto-app-base/model/domain';
import { resumePoint } from './resumePoint';
import { useStream, type Run } from './useStream';
import type { VideoControlsHandle } from './VideoControls';

/** What a video is played by, and what its owner learns of it. All times are in milliseconds. */
export interface Playback {
  /** A web address or a file of the phone. */
  streamUri?: string;
  /** Whether it isn't the playing one: then it holds no player and shows its cover. */
  stopped: boolean;
  paused?: boolean;
  /** Where it was left the last time. */
  progress?: number;
  playableDuration?: number;
  onResume?(): void;
  /** Also called when the phone lets no sound start without a touch. */
  onMute?(): void;
  /** The position, whenever it differs from `progress`. */
  onProgress?(position: number): void;
  onEnd?(): void;
  /** With one of the media errors. */
  onError?(kind: number): void;
  /** The length, where `playableDuration` doesn't tell it. */
  onChangePlayableDuration?(duration: number): void;
  /** `stopped` has become true: now is the time to keep the position. */
  onStopPlayer?(): void;
}

const ERROR_KINDS: Record<number, number> = {
  [-11800]: ERROR_UNKNOWN,
  [-1100]: ERROR_NOT_FOUND,
  [-11801]: ERROR_OUT_OF_MEMORY,
  [-11807]: ERROR_FULL_DISK,
  [-11828]: ERROR_UNRECOGNIZED_FORMAT,
};

/** Volume keys turn the sound on from the first video on. */
const followVolumeKeys = once(prepareAudioVolumeChange);

/** Follows a video through its starts and stops. */
export function usePlayback(owner: Playback) {
  const { streamUri, stopped, progress } = owner;
  // another address is taken up with the next start or stop, unless there was none
  const [run, setRun] = useState<Run>({ streamUri, stopped });
  /** While it runs; at rest its owner knows where it stands. */
  const [position, setPosition] = useState<number>();
  const [duration, setDuration] = useState(0);
  const [isLoading, setLoading] = useState(true);
  const [isDisplayed, setDisplayed] = useState(false);
  /** The phone has stopped it or doesn't let it start by itself. */
  const [isHalted, setHalted] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  if (run.stopped !== stopped || (!run.streamUri && streamUri)) {
    setRun({ streamUri, stopped });
    if (run.streamUri !== streamUri) setDuration(0);
    setPosition(undefined);
    setLoading(true);
    setHalted(false);
    setFailed(false);
  }
  const stream = useStream(run);
  useEffect(() => {
    if (!stopped) followVolumeKeys();
  }, [stopped]);

  const latest = useRef({ owner, position, stream });
  useLayoutEffect(() => {
    latest.current = { owner, position, stream };
  });
  const wasStopped = useRef(stopped);
  useLayoutEffect(() => {
    if (stopped && !wasStopped.current) latest.current.owner.onStopPlayer?.();
    wasStopped.current = stopped;
  }, [stopped]);

  const video = useRef<VideoHandle>(null);
  const controls = useRef<VideoControlsHandle>(null);
  const [events] = useState<VideoEvents>(() => ({
    onLoad({ duration: seconds }) {
      const length = seconds * TIME_SEC;
      const { playableDuration, progress: kept, onChangePlayableDuration } = latest.current.owner;
      if (!playableDuration) onChangePlayableDuration?.(length);
      // one that goes on from another address has come further than its owner knows
      const point = resumePoint({ progress: latest.current.position ?? kept, playableDuration }, length);
      if (point) nextFrame(() => video.current?.seek(point / TIME_SEC));
      setDuration(length);
      controls.current?.setVisibility(true);
    },
    onReadyForDisplay: () => setDisplayed(true),
    onProgress({ currentTime }) {
      const reached = Math.round(currentTime * TIME_SEC);
      const { paused, progress: kept, onProgress } = latest.current.owner;
      setLoading(false);
      if (!paused) setPosition(reached);
      if (reached !== kept) onProgress?.(reached);
    },
    onBuffer: ({ isBuffering }) => setLoading(isBuffering),
    onEnd() {
      setPosition(0);
      setLoading(false);
      latest.current.owner.onEnd?.();
    },
    onError({ error: { code } }) {
      const kind = ERROR_KINDS[code] ?? ERROR_PLAY_FAIL;
      const isOutOfReach = kind === ERROR_NOT_FOUND && !latest.current.stream.isLocal;
      // what is out of reach goes on by itself once there is a connection
      if (!latest.current.stream.dropCopy() && !isOutOfReach) setFailed(true);
      latest.current.owner.onError?.(kind);
    },
    onSoundRefused: () => latest.current.owner.onMute?.(),
    onHalt: () => setHalted(true),
  }));

  // a video that is recorded in pieces tells its length bit by bit
  const wholeDuration = Math.max(duration, owner.playableDuration ?? 0);
  const shownPosition = stopped ? progress : (position ?? progress);
  function seek(to: number): void {
    setPosition(to);
    owner.onProgress?.(to);
    video.current?.seek(to / TIME_SEC);
  }
  return {
    uri: stream.uri,
    isLocal: stream.isLocal,
    isLoading,
    isDisplayed,
    hasFailed,
    paused: owner.paused || isHalted,
    position: shownPosition,
    duration: wholeDuration,
    video,
    controls,
    events,
    seek,
    skip(time: number): void {
      if (!stopped && shownPosition && duration) seek(Math.min(wholeDuration, Math.max(0, shownPosition + time)));
    },
    /** For a touch to call: it may start what the phone has halted. */
    endHalt: () => setHalted(false),
  };
}
