/*
 * Turns the callbacks of a video player into operations on shared state, looked up by name through
 * runOperation. Progress reports go only into a ref. The ref is written out when playback stops,
 * the view changes its full-screen state, picture in picture opens, the app goes to the background
 * or the component unmounts. The callers' own openers run last, after the state they may depend on
 * has been stored.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { runOperation } from 'common-components/registries';
import { onAppState } from 'platform/system';
import { MEDIA_PROVIDER_YOUTUBE } from 'zelto-app-base/model/domain';
import type { Medium } from './useMedium';
import type { VideoPlayerProps } from './VideoPlayer';

/** Callbacks for everything that a video can open. */
export interface VideoOpeners {
  onPress?(): void;
  onEnterFullScreen?(): void;
  onExitFullScreen?(): void;
  onPlayPictureInPicture?(): void;
}

type Events = Pick<
  VideoPlayerProps,
  | keyof VideoOpeners
  | 'onPlay'
  | 'onResume'
  | 'onPause'
  | 'onMute'
  | 'onUnmute'
  | 'onProgress'
  | 'onStopPlayer'
  | 'onEnd'
  | 'onChangePlayableDuration'
  | 'onError'
>;

/** Stores the state of a video for all its views, so that the next one continues where this one stopped. */
export function useVideoEvents(medium: Medium, playerId: string | undefined, openers: VideoOpeners) {
  const { key, source, link } = medium;
  /** Stored only when the player stops. */
  const position = useRef<number>(undefined);

  /** Stores the position only once, because another view may have continued since. */
  function keepPosition(): void {
    // Clearing the ref makes a second call do nothing, so a stop followed by an unmount writes
    // once. Without a key the position is just dropped.
    if (key && position.current !== undefined) runOperation('updateVideoProgress', key, position.current);
    position.current = undefined;
  }
  // Lets the effect below run once per mount and still use the latest key instead of the one from
  // the first render.
  const keepLastPosition = useEffectEvent(keepPosition);
  useEffect(() => {
    // phones may close hidden pages
    const changes = onAppState((state) => state === 'background' && keepLastPosition());
    return () => {
      changes.remove();
      keepLastPosition();
    };
  }, []);

  const setMuted = (muted: boolean) => void runOperation('changePlayerMuteMode', muted);
  // Without a key nothing is started, and the active player stays as it was.
  function start(): void {
    if (!key) return;
    runOperation('resume', key);
    void runOperation('getMediaInfo', { id: source.id, link });
    runOperation('setActivePlayer', playerId);
  }
  function startHere(): void {
    runOperation('dismissPlayInPlay');
    start();
  }

  const events: Events = {
    onPress: openers.onPress,
    onPlay() {
      setMuted(false);
      // A fresh play resets the stored position to 0 before resuming; onResume skips this and so
      // keeps the stored position.
      if (key) runOperation('updateVideoProgress', key, 0);
      startHere();
    },
    onResume: startHere,
    onPause: () => key && runOperation('pause', key),
    onMute: () => setMuted(true),
    onUnmute: () => setMuted(false),
    onProgress(reached) {
      position.current = reached;
    },
    onStopPlayer: keepPosition,
    onEnd() {
      // Forgets the last position, so that the unmount cleanup does not write it after setEnded.
      position.current = undefined;
      if (key) runOperation('setEnded', key);
    },
    onChangePlayableDuration: (duration) => key && runOperation('setVideoDuration', key, duration),
    onError() {
      if (key && source.provider === MEDIA_PROVIDER_YOUTUBE) runOperation('deleteFormats', key);
    },
    onEnterFullScreen() {
      keepPosition();
      setMuted(false);
      startHere();
      openers.onEnterFullScreen?.();
    },
    onExitFullScreen() {
      keepPosition();
      openers.onExitFullScreen?.();
    },
    onPlayPictureInPicture() {
      keepPosition();
      setMuted(false);
      // Calls start rather than startHere, so that dismissPlayInPlay does not run while picture in
      // picture is being opened.
      start();
      openers.onPlayPictureInPicture?.();
    },
  };
  return { events, startHere };
}
