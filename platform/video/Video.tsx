/*
 * Puts a reusable video element into a React Native view and ties a player to it. The URL decides
 * how long both stay: a new one releases the player and swaps the element, while other props only
 * adjust them. Layout effects run in the order written, so the later ones find the element and
 * player ready.
 */
import { useImperativeHandle, useLayoutEffect, useRef, type Ref } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { returnElement, takeElement } from './elements';
import { playVideo, type VideoEvents, type VideoPlayer } from './player';

export interface VideoHandle {
  seek(seconds: number): void;
}

export interface VideoProps extends VideoEvents {
  source: { uri: string };
  /** A picture to show until the first frame is loaded. */
  poster?: string;
  muted?: boolean;
  paused?: boolean;
  repeat?: boolean;
  resizeMode?: 'cover' | 'contain' | 'stretch';
  /** Whether it continues while the app isn't visible. */
  playInBackground?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<VideoHandle>;
}

const OBJECT_FIT = { cover: 'cover', contain: 'contain', stretch: 'fill' } as const;

/** A video without controls. Uses memory and a connection while it is mounted. */
export function Video(props: VideoProps) {
  const { source, muted = false, paused = false, playInBackground = false, repeat = false, ref } = props;
  const { resizeMode = 'contain' } = props;
  const { uri } = source;
  const box = useRef<View>(null);
  const element = useRef<HTMLVideoElement>(undefined);
  const player = useRef<VideoPlayer>(undefined);
  // The player outlives many renders, so it looks up its event handlers here and calls the newest
  // ones.
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });

  useLayoutEffect(() => {
    element.current = takeElement(latest.current.poster);
    (box.current as unknown as HTMLElement).append(element.current);
    player.current = playVideo(element.current, uri, latest);
    // Releasing comes first: it reports the last position and removes the listeners, so emptying
    // the element afterwards sends no events.
    return () => {
      player.current!.release();
      returnElement(element.current!);
    };
  }, [uri]);
  useLayoutEffect(() => {
    const video = element.current!;
    video.loop = repeat;
    video.style.objectFit = OBJECT_FIT[resizeMode];
  }, [uri, repeat, resizeMode]);
  // The URL is listed because a new player stays paused and muted until its first follow.
  useLayoutEffect(() => player.current!.follow({ muted, paused, playInBackground }), [uri, muted, paused, playInBackground]);
  useImperativeHandle(ref, () => ({ seek: (seconds) => player.current!.seek(seconds) }), []);

  return <View ref={box} style={[styles.box, props.style]} />;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
