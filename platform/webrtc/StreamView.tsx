/*
 * Shows a live stream in a video element that is borrowed with takeElement instead of being drawn
 * by React. Each new stream takes an element, puts it in the box and gets a player; the cleanup
 * releases the player before it returns the element. The effects for sound and picture come after
 * that one, since they use the refs it fills.
 */
import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { returnElement, takeElement } from 'platform/video/elements';
import { playStream, type StreamEvents, type StreamPlayer } from './play';

export interface StreamViewProps extends StreamEvents {
  stream: MediaStream;
  objectFit?: 'contain' | 'cover';
  /** Mirrors the picture, as people expect for their own camera. */
  mirror?: boolean;
  /** For the user's own stream, whose sound would return to the microphone, and for streams without sound. */
  muted: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A live stream without controls. */
export function StreamView(props: StreamViewProps) {
  const { stream, objectFit = 'cover', mirror = false, muted, style } = props;
  const box = useRef<View>(null);
  const element = useRef<HTMLVideoElement>(undefined);
  const player = useRef<StreamPlayer>(undefined);
  const latest = useRef(props);
  // Runs after every render, so that the player calls the current handlers without being
  // restarted.
  useLayoutEffect(() => {
    latest.current = props;
  });

  useLayoutEffect(() => {
    const video = takeElement();
    element.current = video;
    (box.current as unknown as HTMLElement).append(video);
    player.current = playStream(video, stream, latest);
    return () => {
      player.current!.release();
      // The element is given back, so the mirroring must not go with it.
      video.style.transform = '';
      returnElement(video);
    };
  }, [stream]);
  // Depends on the stream too, since a new player doesn't play until its first setMuted.
  useLayoutEffect(() => player.current!.setMuted(muted), [stream, muted]);
  useLayoutEffect(() => {
    element.current!.style.objectFit = objectFit;
    element.current!.style.transform = mirror ? 'scaleX(-1)' : '';
  }, [stream, objectFit, mirror]);

  return <View ref={box} style={[styles.box, style]} />;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden', backgroundColor: 'black' } });
