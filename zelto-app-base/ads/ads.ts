import { interstitial } from 'platform/ads';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { getAppBaseConfigs } from 'zelto-app-base/shell/configuration';

/** Least time between two full-screen ads, and between the start of the app and the first one. */
const LEAST_PAUSE = 3 * TIME_MIN;

let lastShownTime = Date.now();
let lastLoadTime = 0;

const getSettings = () => getAppBaseConfigs().adMob;

export const isAdMobEnable = (): boolean => getSettings()?.enable === true;
export const isTestInterstitial = (): boolean => getSettings()?.testInterstitial === true;

function getIdentifier(kind: 'AppId' | 'BannerUnitId' | 'InterstitialUnitId'): string | null | undefined {
  const settings = getSettings();
  return settings ? settings[`${DeviceInfo.isIos ? 'ios' : 'android'}${kind}`] : null;
}

export const getAdMobAppId = () => getIdentifier('AppId');
export const getAdMobBannerUnitId = () => getIdentifier('BannerUnitId');
export const getAdMobInterstitialUnitId = () => getIdentifier('InterstitialUnitId');

function loadInterstitial(): void {
  const unitId = getAdMobInterstitialUnitId();
  if (!unitId) return;
  lastLoadTime = Date.now();
  interstitial.load(unitId);
}

/** Shows a full-screen ad if one is loaded and due. A load that takes more than a minute is started again. */
export function showInterstitial(force = false): boolean {
  if (!isAdMobEnable()) return false;
  const now = Date.now();
  if (!interstitial.loaded()) {
    if (now - lastLoadTime > TIME_MIN) loadInterstitial();
    return false;
  }
  if (!force && !isTestInterstitial() && now - lastShownTime <= LEAST_PAUSE) return false;
  lastShownTime = now;
  interstitial.show();
  loadInterstitial();
  return true;
}
