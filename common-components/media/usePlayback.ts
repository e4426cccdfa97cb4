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

/** Input and callbacks of a video. All times are in milliseconds. */
export interface Playback {
  /** A web address or a local file. */
  streamUri?: string;
  /** Whether another video is active. A stopped video has no player and shows its cover. */
  stopped: boolean;
  paused?: boolean;
  /** Position where it was last stopped. */
  progress?: number;
  playableDuration?: number;
  onResume?(): void;
  /** Also called when the phone allows no sound without a touch. */
  onMute?(): void;
  /** Called when the position differs from `progress`. */
  onProgress?(position: number): void;
  onEnd?(): void;
  /** Receives a media error. */
  onError?(kind: number): void;
  /** Called with the duration if it differs from `playableDuration`. */
  onChangePlayableDuration?(duration: number): void;
  /** Called when `stopped` becomes true, to store the position. */
  onStopPlayer?(): void;
}

const ERROR_KINDS: Record<number, number> = {
  [-11800]: ERROR_UNKNOWN,
  [-1100]: ERROR_NOT_FOUND,
  [-11801]: ERROR_OUT_OF_MEMORY,
  [-11807]: ERROR_FULL_DISK,
  [-11828]: ERROR_UNRECOGNIZED_FORMAT,
};

/** Volume keys turn on the sound after the first video was shown. */
const followVolumeKeys = once(prepareAudioVolumeChange);

/** State of a video from start to stop. */
export function usePlayback(owner: Playback) {
  const { streamUri, stopped, progress } = owner;
  // a new address is used from the next start or stop, unless there was none before
  const [run, setRun] = useState<Run>({ streamUri, stopped });
  /** Set while playing. When stopped, the owner knows the position. */
  const [position, setPosition] = useState<number>();
  const [duration, setDuration] = useState(0);
  const [isLoading, setLoading] = useState(true);
  const [isDisplayed, setDisplayed] = useState(false);
  /** Whether the phone has paused it or doesn't allow it to start automatically. */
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
      // after a change of address, the current position is newer than the owner's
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
      // if the network is the problem, the video continues by itself when there is a connection
      if (!latest.current.stream.dropCopy() && !isOutOfReach) setFailed(true);
      latest.current.owner.onError?.(kind);
    },
    onSoundRefused: () => latest.current.owner.onMute?.(),
    onHalt: () => setHalted(true),
  }));

  // a video that was recorded in parts reports a growing duration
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
    /** Must be called during a touch, because only then the phone allows playing. */
    endHalt: () => setHalted(false),
  };
}
