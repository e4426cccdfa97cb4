import { useEffectEvent, useLayoutEffect, useState } from 'react';
import { StyleSheet, View, type ImageStyle, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native';
import type { Size } from 'platform/device';
import { onConnection } from 'platform/network';
import { findPicture, holdPicture, needsFetch } from './heldPictures';

export interface PictureSource {
  uri?: string;
  /** Sent with the request, for example an access token. */
  headers?: Record<string, string>;
  width?: number;
  height?: number;
}

export interface ImageProps {
  source?: PictureSource;
  resizeMode?: 'cover' | 'contain' | 'stretch' | 'center';
  style?: StyleProp<ImageStyle>;
  accessibilityLabel?: string;
  onLayout?(event: LayoutChangeEvent): void;
  onLoadStart?(): void;
  /** `size` is the picture's own size in pixels. */
  onLoad?(size: Size): void;
  /** Called after success and after failure. */
  onLoadEnd?(): void;
  onError?(event: { description: string }): void;
  testID?: string;
}

const OBJECT_FIT = { cover: 'cover', contain: 'contain', stretch: 'fill', center: 'scale-down' } as const;
const FILL = { position: 'absolute', inset: 0, width: '100%', height: '100%' } as const;

type PictureProps = Omit<ImageProps, 'source' | 'style'> & { uri: string; headers?: Record<string, string> };

/** How often a failed picture is loaded again, and the pause before, in ms. */
const RETRIES = 3;
const RETRY_PAUSE = 3000;

/**
 * Loads and draws one picture; another URL needs a new component. After a failure it tries again a few times, since
 * phones don't notice every lost connection, and when the phone is back online.
 */
function Picture({ uri, headers, resizeMode = 'cover', accessibilityLabel = '', ...events }: PictureProps) {
  const [address, setAddress] = useState(() => (needsFetch(uri, headers) ? findPicture(uri, headers) : uri));
  const [hasFailed, setFailed] = useState(false);
  const [failures, setFailures] = useState(0);
  const start = useEffectEvent(() => events.onLoadStart?.());
  function fail(description: string) {
    setFailed(true);
    setFailures(failures + 1);
    events.onError?.({ description });
    events.onLoadEnd?.();
  }
  const failToFetch = useEffectEvent(fail);
  const hold = useEffectEvent(() => (needsFetch(uri, headers) ? holdPicture(uri, headers) : undefined));

  useLayoutEffect(() => {
    if (hasFailed) {
      const timer = failures > RETRIES ? undefined : setTimeout(() => setFailed(false), RETRY_PAUSE);
      const listener = onConnection(({ connected }) => {
        if (!connected) return;
        setFailures(0);
        setFailed(false);
      });
      return () => {
        clearTimeout(timer);
        listener.remove();
      };
    }
    start();
    const held = hold();
    let gone = false;
    held?.address.then(
      (found) => !gone && setAddress(found),
      (error: Error) => !gone && failToFetch(error.message),
    );
    return () => {
      gone = true;
      held?.release();
    };
  }, [hasFailed, failures]);

  if (!address || hasFailed) return null;
  return (
    <img
      src={address}
      alt={accessibilityLabel}
      draggable={false}
      decoding="async"
      style={{ ...FILL, objectFit: OBJECT_FIT[resizeMode] }}
      onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
        events.onLoad?.({ width: naturalWidth, height: naturalHeight });
        events.onLoadEnd?.();
      }}
      onError={() => fail(`The picture could not be loaded: ${uri}`)}
    />
  );
}

/** A picture in a box with its own size or that of the style. */
export function Image({ source, style, onLayout, testID, ...rest }: ImageProps) {
  const { uri, headers, width, height } = source ?? {};
  return (
    <View testID={testID} onLayout={onLayout} style={[styles.box, { width, height }, style as StyleProp<ViewStyle>]}>
      {uri ? <Picture key={uri + JSON.stringify(headers)} {...rest} uri={uri} headers={headers} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
