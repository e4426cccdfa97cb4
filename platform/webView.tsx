import { useEffect, useEffectEvent, useState, useSyncExternalStore, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { canReach, isConnected, onConnection } from './network';

interface WebViewProps {
  address: string;
  /** The page's title for screen readers. */
  title?: string;
  /** Shown above the page until it is loaded. */
  loading?: ReactNode;
  /** Shown if the page can't be opened. Pages that don't allow being embedded can't be detected. */
  error?: ReactNode;
  onLoad?(): void;
  onError?(event: { description: string }): void;
  style?: StyleProp<ViewStyle>;
}

/** How long after a failed attempt a page is tried again, in ms. */
const RETRY_PAUSE = 10_000;

function isWebAddress(address: string): boolean {
  try {
    return /^https?:$/.test(new URL(address).protocol);
  } catch {
    return false;
  }
}

/**
 * The page's permissions. Only pages from other servers get their own storage, since pages from ours could access the
 * app.
 */
export function sandboxOf(address: string, own: string): string | undefined {
  if (!isWebAddress(address)) return undefined;
  const rights = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox';
  return new URL(address).origin === own ? rights : `${rights} allow-same-origin`;
}

function Page({ address, title = address, loading, error, onLoad, onError }: WebViewProps) {
  const [loaded, setLoaded] = useState(false);
  const isOnline = useSyncExternalStore(onConnection, isConnected);
  const [isInReach, setInReach] = useState<boolean>();
  const sandbox = sandboxOf(address, location.origin);
  let problem: string | undefined;
  if (!sandbox) problem = `Not a web address: ${address}`;
  else if (isInReach === false) problem = 'The page is out of reach.';
  else if (!isOnline && !loaded) problem = 'There is no connection.';

  // browsers report a frame as loaded even if it shows an error page, so check first whether the page can be reached
  const isAsked = Boolean(sandbox) && isOnline && !isInReach;
  useEffect(() => {
    if (!isAsked) return undefined;
    const asking = new AbortController();
    const { signal } = asking;
    let timer: ReturnType<typeof setTimeout>;
    async function ask() {
      const isAnswering = await canReach(address, signal);
      if (signal.aborted) return;
      setInReach(isAnswering);
      if (!isAnswering) timer = setTimeout(ask, RETRY_PAUSE);
    }
    void ask();
    return () => {
      asking.abort();
      clearTimeout(timer);
    };
  }, [address, isAsked]);

  const fail = useEffectEvent((description: string) => onError?.({ description }));
  useEffect(() => {
    if (problem) fail(problem);
  }, [problem]);

  if (problem) return error;
  return (
    <>
      <iframe
        src={address}
        sandbox={sandbox}
        referrerPolicy="no-referrer"
        title={title}
        style={{ flex: 1, border: 0, width: '100%' }}
        onLoad={() => {
          setLoaded(true);
          onLoad?.();
        }}
      />
      {!loaded && loading ? <View style={StyleSheet.absoluteFill}>{loading}</View> : null}
    </>
  );
}

export function WebView(props: WebViewProps) {
  return (
    <View style={[styles.frame, props.style]}>
      <Page key={props.address} {...props} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1, overflow: 'hidden' } });
