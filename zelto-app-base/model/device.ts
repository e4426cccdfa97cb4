import { device, isLandscape, screenSize } from 'platform/device';
import type { DeviceRecord } from './records';

const isAndroid = device.system === 'android';
const osVersion = device.systemVersion === undefined ? undefined : Number.parseInt(device.systemVersion, 10);
const barHeight = isAndroid ? device.statusBarHeight : 0;

const { width, height } = screenSize();
const screenWidth = Math.round(Math.min(width, height));
const fullScreenHeight = Math.round(Math.max(width, height));
const screenHeight = fullScreenHeight - barHeight;

const currentWidth = () => Math.round(screenSize().width);
const currentHeight = () => Math.round(screenSize().height);

/**
 * The device and its screen. The properties with sizes are measured at the start of the app and never change, not even
 * on rotation.
 */
export const DeviceInfo = {
  isAndroid,
  isIos: !isAndroid,
  platform: device.model,
  systemName: device.systemName,
  manufacturer: device.manufacturer,
  isTablet: device.isTablet,
  isEmulator: device.isEmulator,
  hasNotch: device.hasNotch,
  osVersion,
  /** Whether the system shows modals as cards. An iPad that hides its version is always new enough. */
  hasModalCards: !isAndroid && (osVersion ?? 13) >= 13,

  /** The shorter side. */
  screenWidth,
  fullScreenHeight,
  /** On Android without the status bar. */
  screenHeight,
  screenRatio: screenWidth / screenHeight,

  /** 0 until the navigation has measured its bars, so always read them here. */
  topBarHeight: 0,
  bottomTabsHeight: 0,

  getCurrentScreenWidth: currentWidth,
  getCurrentScreenHeight: () => currentHeight() - barHeight,
  getCurrentFullScreenHeight: currentHeight,
  getCurrentFullScreenWidth: currentWidth,
  getCurrentImmersiveScreenHeight: currentHeight,
  getCurrentFullScreenRatio: () => (isLandscape() ? fullScreenHeight / screenWidth : screenWidth / fullScreenHeight),
  isLandscape,
};

export function setNavigationBarHeights(heights: { topBarHeight: number; bottomTabsHeight: number }): void {
  DeviceInfo.topBarHeight = heights.topBarHeight;
  DeviceInfo.bottomTabsHeight = heights.bottomTabsHeight;
}

/** The device description that is sent with posts and comments. Undefined for an emulator. */
export function describeDevice(): DeviceRecord | undefined {
  const { isEmulator, manufacturer, systemName: os, platform: model, isTablet } = DeviceInfo;
  return isEmulator ? undefined : { manufacturer, os, model, isTablet };
}

/** The device name shown on posts and comments. */
export function deviceToString(record?: DeviceRecord | null): string | null | undefined {
  if (!record) return null;
  if (record.os !== 'iOS') return record.os;
  return record.isTablet ? 'iPad' : 'iPhone';
}
