import type { BuildSettings } from 'app/buildSettings';
import { phoneTest } from './phoneTest';
import { Listeners, type Subscription } from './subscription';

declare global {
  /** Put in by the bundler. */
  const __BUILD_SETTINGS__: BuildSettings;
  interface PhoneTest {
    device?: { os?: 'android' | 'ios' } & Partial<Omit<Device, 'system'>>;
    build?: BuildSettings;
  }
}

export interface Device {
  system: 'android' | 'ios';
  systemName: string;
  systemVersion?: string;
  model: string;
  manufacturer: string;
  isTablet: boolean;
  isEmulator: boolean;
  hasNotch: boolean;
  statusBarHeight: number;
}

export interface Size {
  width: number;
  height: number;
}

export type Orientation = 'PORTRAIT' | 'LANDSCAPE';

export const build: BuildSettings = {
  ...(typeof __BUILD_SETTINGS__ === 'undefined' ? undefined : __BUILD_SETTINGS__),
  ...phoneTest?.build,
};

const UNKNOWN = 'unknown';

/** What the browser tells of the phone. Most browsers on Android name every phone "K" with Android 10: that is no answer. */
export function readDevice(userAgent: string, touchPoints: number): Device {
  const phone = { isTablet: false, isEmulator: false, hasNotch: false, statusBarHeight: 0 };
  const isIPad = /iPad/.test(userAgent) || (/Macintosh/.test(userAgent) && touchPoints > 1);
  if (isIPad || /iPhone|iPod/.test(userAgent)) {
    return {
      ...phone,
      system: 'ios',
      systemName: 'iOS',
      systemVersion: /OS ([\d_]+) like Mac/.exec(userAgent)?.[1]?.replaceAll('_', '.'),
      model: isIPad ? 'iPad' : 'iPhone',
      manufacturer: 'Apple',
      isTablet: isIPad,
    };
  }
  const [, version, model] = /Android ([\d.]+)(?:; ([^;)]+?))?(?: Build\/[^;)]*)?[;)]/.exec(userAgent) ?? [];
  const isNamed = model !== undefined && model !== 'K';
  return {
    ...phone,
    system: 'android',
    systemName: 'Android',
    systemVersion: isNamed ? version : undefined,
    model: isNamed ? model : UNKNOWN,
    manufacturer: UNKNOWN,
    isTablet: version !== undefined && !/Mobile/.test(userAgent),
  };
}

function replaceForTest(found: Device): Device {
  const { os, ...values } = phoneTest?.device ?? {};
  const system = os ? { system: os, systemName: os === 'ios' ? 'iOS' : 'Android' } : undefined;
  return { ...found, ...system, ...values };
}

const browser = globalThis.navigator as Partial<Navigator> | undefined;

export const device: Device = replaceForTest(readDevice(browser?.userAgent ?? '', browser?.maxTouchPoints ?? 0));

export function pageSize(): Size {
  return { width: globalThis.innerWidth ?? 0, height: globalThis.innerHeight ?? 0 };
}

const orientationListeners = new Listeners<[Orientation]>();
const tallestByWidth = new Map<number, number>();
let lastWidth: number | undefined;
let orientation: Orientation = 'PORTRAIT';

/** A keyboard takes height only, so a page that became wider than high without a new width has not been turned. */
function measurePage(): Size {
  const page = pageSize();
  const { width, height } = page;
  tallestByWidth.set(width, Math.max(height, tallestByWidth.get(width) ?? 0));
  if (height >= width) orientation = 'PORTRAIT';
  else if (width !== lastWidth) orientation = 'LANDSCAPE';
  lastWidth = width;
  return page;
}

measurePage();
let announced: Orientation = orientation;

globalThis.addEventListener?.('resize', () => {
  measurePage();
  if (orientation === announced) return;
  announced = orientation;
  orientationListeners.emit(orientation);
});

/** The page as it is without a keyboard: the largest seen in this orientation. */
export function screenSize(): Size {
  const { width, height } = measurePage();
  return { width, height: tallestByWidth.get(width) ?? height };
}

export function isLandscape(): boolean {
  measurePage();
  return orientation === 'LANDSCAPE';
}

export function onOrientation(listener: (orientation: Orientation) => void): Subscription {
  return orientationListeners.add(listener);
}
