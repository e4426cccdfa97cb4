import { useEffect, useEffectEvent, useState, useSyncExternalStore, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

export interface WebViewProps {
  address: string;
  /** What screen readers call the page. */
  title?: string;
  /** Shown over the page until it has loaded. */
  loading?: ReactNode;
  /** Shown in place of a page that can't be opened. A page that refuses to be framed can't be told from one that loaded. */
  error?: ReactNode;
  onLoad?(): void;
  onError?(event: { description: string }): void;
  style?: StyleProp<ViewStyle>;
}

function isWebAddress(address: string): boolean {
  try {
    return /^https?:$/.test(new URL(address).protocol);
  } catch {
    return false;
  }
}

/** What the page may do. Only one from elsewhere keeps its own storage: one of our own could reach into the client. */
export function sandboxOf(address: string, own: string): string | undefined {
  if (!isWebAddress(address)) return undefined;
  const rights = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox';
  return new URL(address).origin === own ? rights : `${rights} allow-same-origin`;
}

function onNetwork(listener: () => void) {
  addEventListener('online', listener);
  addEventListener('offline', listener);
  return () => {
    removeEventListener('online', listener);
    removeEventListener('offline', listener);
  };
}

function Page({ address, title = address, loading, error, onLoad, onError }: WebViewProps) {
  const [loaded, setLoaded] = useState(false);
  const isOnline = useSyncExternalStore(onNetwork, () => navigator.onLine);
  const [isInReach, setInReach] = useState<boolean>();
  const sandbox = sandboxOf(address, location.origin);
  let problem: string | undefined;
  if (!sandbox) problem = `Not a web address: ${address}`;
  else if (isInReach === false) problem = 'The page is out of reach.';
  else if (!isOnline && !loaded) problem = 'There is no connection.';

  // A frame counts as loaded even when it shows the browser's own page about a failure.
  const isAsked = Boolean(sandbox) && isOnline && !isInReach;
  useEffect(() => {
    if (!isAsked) return undefined;
    const asking = new AbortController();
    const { signal } = asking;
    fetch(address, { method: 'HEAD', mode: 'no-cors', credentials: 'omit', referrerPolicy: 'no-referrer', signal }).then(
      () => setInReach(true),
      () => signal.aborted || setInReach(false),
    );
    return () => asking.abort();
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
