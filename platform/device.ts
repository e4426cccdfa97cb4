import type { BuildSettings } from 'app/buildSettings';
import { phoneTest } from './phoneTest';
import { Listeners, type Subscription } from './subscription';

declare global {
  /** Inserted by the bundler. */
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
  /** Whether the page extends to the phone's rounded corners and home bar. */
  hasNotch: boolean;
  /** How much of the page is below the phone's status bar, and below the home bar. */
  statusBarHeight: number;
  homeBarHeight: number;
}

export interface Size {
  width: number;
  height: number;
}

export type Orientation = 'PORTRAIT' | 'LANDSCAPE';

const settings: BuildSettings = {
  ...(typeof __BUILD_SETTINGS__ === 'undefined' ? undefined : __BUILD_SETTINGS__),
  ...phoneTest?.build,
};

/** URLs without a host refer to the page's own host. */
const complete = (name: string, value: string) =>
  name.endsWith('_URL') && value.startsWith('/') ? globalThis.location.origin + value : value;

export const build: BuildSettings = Object.fromEntries(
  Object.entries(settings).map(([name, value]) => [name, complete(name, value)]),
);

/** Folder for files that may be deleted when storage is full. */
export const cachesFolder = '/caches';

/** Tells screen readers and translators the language of the page. */
export function setPageLanguage(code: string): void {
  document.documentElement.lang = code;
}

const UNKNOWN = 'unknown';

/**
 * What the browser knows about the phone. Most browsers on Android report the model "K" and Android 10 for every phone,
 * which is ignored.
 */
export function readDevice(userAgent: string, touchPoints: number): Omit<Device, keyof Bars> {
  const phone = { isTablet: false, isEmulator: false };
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
  return {
    ...phone,
    system: 'android',
    systemName: 'Android',
    systemVersion: model === 'K' ? undefined : version,
    model: model && !['K', 'Mobile', 'Tablet'].includes(model) ? model : UNKNOWN,
    manufacturer: UNKNOWN,
    isTablet: version !== undefined && !/Mobile/.test(userAgent),
  };
}

type Bars = Pick<Device, 'hasNotch' | 'statusBarHeight' | 'homeBarHeight'>;

/** Only CSS knows the size of the phone's bars. In a normal browser window it is mostly zero. */
function readBars(): Bars {
  const page = globalThis.document?.documentElement;
  if (!page) return { hasNotch: false, statusBarHeight: 0, homeBarHeight: 0 };
  const probe = document.createElement('div');
  probe.style.cssText = 'position: fixed; padding: env(safe-area-inset-top, 0px) 0 env(safe-area-inset-bottom, 0px)';
  page.append(probe);
  const { paddingTop, paddingBottom } = getComputedStyle(probe);
  const [statusBarHeight = 0, homeBarHeight = 0] = [paddingTop, paddingBottom].map((length) => parseFloat(length) || 0);
  probe.remove();
  return { hasNotch: homeBarHeight > 0, statusBarHeight, homeBarHeight };
}

function replaceForTest(found: Device): Device {
  const { os, ...values } = phoneTest?.device ?? {};
  const system = os ? { system: os, systemName: os === 'ios' ? 'iOS' : 'Android' } : undefined;
  return { ...found, ...system, ...values };
}

const browser = globalThis.navigator as Partial<Navigator> | undefined;

export const device: Device = replaceForTest({
  ...readDevice(browser?.userAgent ?? '', browser?.maxTouchPoints ?? 0),
  ...readBars(),
});

export function pageSize(): Size {
  return { width: globalThis.innerWidth ?? 0, height: globalThis.innerHeight ?? 0 };
}

const orientationListeners = new Listeners<[Orientation]>();
/**
 * A keyboard reduces only the height. So the tallest page seen at a given width shows the full height and the
 * orientation.
 */
const tallestByWidth = new Map<number, number>();

/** The size of the page without a keyboard: the largest one seen in this orientation. */
export function screenSize(): Size {
  const { width, height } = pageSize();
  const tallest = Math.max(height, tallestByWidth.get(width) ?? 0);
  tallestByWidth.set(width, tallest);
  return { width, height: tallest };
}

/** Call this when the page has become smaller permanently, for example because another app shares the screen. */
export function forgetTallerPage(): void {
  const { width, height } = pageSize();
  tallestByWidth.set(width, height);
}

export function isLandscape(): boolean {
  const { width, height } = screenSize();
  return width > height;
}

let wasLandscape = isLandscape();

globalThis.addEventListener?.('resize', () => {
  const isNow = isLandscape();
  if (isNow === wasLandscape) return;
  wasLandscape = isNow;
  orientationListeners.emit(isNow ? 'LANDSCAPE' : 'PORTRAIT');
});

export function onOrientation(listener: (orientation: Orientation) => void): Subscription {
  return orientationListeners.add(listener);
}
