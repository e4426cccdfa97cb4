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

/** The device and its screen. The plain sizes are those at the app's start and never change, not even on rotation. */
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
  /** Whether the system lays modals over the screen as cards. An iPad that hides its version is never an old one. */
  hasModalCards: !isAndroid && (osVersion ?? 13) >= 13,

  /** The shorter side. */
  screenWidth,
  fullScreenHeight,
  /** Without the status bar on Android. */
  screenHeight,
  screenRatio: screenWidth / screenHeight,

  /** 0 until the navigation has measured its bars, so read them at each use. */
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

/** What goes along with posts and comments; an emulator is nobody's device. */
export function describeDevice(): DeviceRecord | undefined {
  const { isEmulator, manufacturer, systemName: os, platform: model, isTablet } = DeviceInfo;
  return isEmulator ? undefined : { manufacturer, os, model, isTablet };
}

/** The device as posts and comments name it. */
export function deviceToString(record?: DeviceRecord | null): string | null | undefined {
  if (!record) return null;
  if (record.os !== 'iOS') return record.os;
  return record.isTablet ? 'iPad' : 'iPhone';
}
