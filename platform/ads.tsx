import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { phoneTest } from './phoneTest';

declare global {
  interface PhoneTest {
    ads?: {
      /** Results of loading an ad. By default, interstitials never load and banners always do. */
      interstitialLoads?: boolean;
      bannerFails?: boolean;
      /** The ad units of the interstitials that were shown. */
      shown?: string[];
    };
  }
}

let current: string | undefined;

/** Full-screen ads. No ad service supports browsers, so ads stay in the state "loading" and callers show none. */
export const interstitial = {
  load(unitId: string): void {
    current = unitId;
  },
  loaded(): boolean {
    return current !== undefined && phoneTest?.ads?.interstitialLoads === true;
  },
  show(): void {
    if (!phoneTest?.ads || !interstitial.loaded()) return;
    phoneTest.ads.shown = [...(phoneTest.ads.shown ?? []), current!];
    current = undefined;
  },
};

const BANNER_HEIGHTS = { MEDIUM_RECTANGLE: 250, SMART_BANNER: 50 };

interface BannerProps {
  unitId: string;
  size: keyof typeof BANNER_HEIGHTS;
  /** A new object reloads the ad. */
  request?: object;
  onLoaded?(): void;
  onFailed?(): void;
}

export function Banner({ unitId, size, request, onLoaded, onFailed }: BannerProps) {
  const settle = useEffectEvent(() => (phoneTest?.ads?.bannerFails ? onFailed : onLoaded)?.());
  useEffect(() => {
    const timer = setTimeout(settle);
    return () => clearTimeout(timer);
  }, [unitId, request]);
  return (
    <View style={[styles.banner, size === 'MEDIUM_RECTANGLE' && styles.rectangle, { height: BANNER_HEIGHTS[size] }]}>
      <Text style={styles.label}>Ad</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center', backgroundColor: '#ECEFF1' },
  rectangle: { alignSelf: 'center', width: 300, borderRadius: 4 },
  label: { color: '#78909C', fontSize: 12 },
});
