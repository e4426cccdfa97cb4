import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { isConnected, onConnection } from 'platform/network';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { LoadingPlaceholder } from './LoadingPlaceholder';

/**
 * Retries at this interval, because the phone may be connected without reaching the service, and the service doesn't
 * announce its return.
 */
const RETRY_INTERVAL = 30 * TIME_SEC;

export interface LoadFailureProps {
  /** Resolves when loading has ended, successfully or not. */
  load(): Promise<unknown>;
  style?: StyleProp<ViewStyle>;
}

/**
 * Shown instead of content that failed to load. Says whether the connection or the service is the problem, and offers
 * to try again. Also retries by itself at intervals and when the phone is connected again.
 */
export function LoadFailure({ load, style }: LoadFailureProps) {
  const isOnline = useSyncExternalStore(onConnection, isConnected);
  const [isBusy, setBusy] = useState(false);
  const loadAgain = useEffectEvent(() => void load());
  useEffect(() => {
    if (!isOnline) return;
    const timer = setInterval(() => loadAgain(), RETRY_INTERVAL);
    return () => clearInterval(timer);
  }, [isOnline]);
  useEffect(() => onConnection(({ connected }) => connected && loadAgain()), []);

  async function press() {
    setBusy(true);
    await load();
    setBusy(false);
  }

  return (
    <View style={[styles.failure, style]}>
      {isBusy ? (
        <LoadingPlaceholder />
      ) : (
        <>
          <Text style={styles.text}>{isOnline ? sentences.errorContent : sentences.noInternetConnection}</Text>
          <BorderedButton text={commonLabels.retry} onPress={press} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  failure: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: MARGIN_H_MEDIUM,
    minHeight: 100,
    padding: MARGIN_H_MEDIUM,
  },
  text: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
