import { get, set } from 'idb-keyval';
import { phoneTest } from './phoneTest';
import { Listeners, type Subscription } from './subscription';

export type PermissionResult = 'unavailable' | 'denied' | 'blocked' | 'granted';

export interface NotificationAnswer {
  status: PermissionResult;
  settings: { alert?: boolean; badge?: boolean; lockScreen?: boolean; notificationCenter?: boolean };
}

declare global {
  interface PhoneTest {
    /**
     * Results by id, or by "notification". A request returns the result in `request`, and later checks return it too.
     */
    permissions?: {
      check?: Record<string, PermissionResult>;
      request?: Record<string, PermissionResult>;
    };
  }
}

interface Facility {
  check(): Promise<PermissionResult>;
  /** Lets the browser ask the user, which it does only when the device or data is used. */
  request(): Promise<PermissionResult>;
}

/** "denied" can still be requested, "blocked" can't. */
const RESULTS: Record<PermissionState | NotificationPermission, PermissionResult> = {
  prompt: 'denied',
  default: 'denied',
  denied: 'blocked',
  granted: 'granted',
};

/** Some browsers can't query every permission. Then only a request shows the result. */
async function query(name: string): Promise<PermissionStatus | undefined> {
  return navigator.permissions?.query({ name: name as PermissionName }).catch(() => undefined);
}

const readResult = async (name: string) => RESULTS[(await query(name))?.state ?? 'prompt'];

const location: Facility = {
  check: async () => (navigator.geolocation ? readResult('geolocation') : 'unavailable'),
  async request() {
    const status = await query('geolocation');
    return new Promise((resolve) => {
      const decide = () => resolve(location.check());
      // the user's answer is known long before the phone has found its position
      status?.addEventListener('change', decide, { once: true });
      navigator.geolocation.getCurrentPosition(() => resolve('granted'), decide, { maximumAge: Infinity });
    });
  },
};

function capture(name: 'camera' | 'microphone', constraints: MediaStreamConstraints): Facility {
  const check = async () => (navigator.mediaDevices ? readResult(name) : 'unavailable');
  return {
    check,
    async request() {
      try {
        const { openMedia } = await import('./webrtc/microphone');
        const stream = await openMedia(constraints);
        for (const track of stream.getTracks()) track.stop();
        return 'granted';
      } catch (error) {
        return (error as DOMException).name === 'NotFoundError' ? 'unavailable' : check();
      }
    },
  };
}

const PHOTOS_GRANTED = 'granted:photos';
let arePhotosGranted = false;

/**
 * Browsers need no permission for photos, since the user picks each of them. After the first request, it counts as
 * granted permanently, or until the page ends if storage is blocked.
 */
const photos: Facility = {
  async check() {
    arePhotosGranted ||= Boolean(await get<boolean>(PHOTOS_GRANTED).catch(() => false));
    return arePhotosGranted ? 'granted' : 'denied';
  },
  async request() {
    arePhotosGranted = true;
    await set(PHOTOS_GRANTED, true).catch(() => undefined);
    return 'granted';
  },
};

const notification: Facility = {
  check: async () => ('Notification' in globalThis ? RESULTS[Notification.permission] : 'unavailable'),
  request: async () => RESULTS[await Notification.requestPermission()],
};

const camera = capture('camera', { video: true });
const microphone = capture('microphone', { audio: true });

/** Few browsers support the phone book. Access counts as granted after the user has picked people. */
const contacts: Facility = {
  async check() {
    if (!('contacts' in navigator)) return 'unavailable';
    return (await (await import('./phoneBook')).hasPeople()) ? 'granted' : 'denied';
  },
  request: async () => ((await (await import('./phoneBook')).pickPeople()) ? 'granted' : 'denied'),
};

/** Ids used by iOS and Android. */
const FACILITIES: Record<string, Facility | undefined> = {
  LOCATION_WHEN_IN_USE: location,
  LOCATION_ALWAYS: location,
  ACCESS_FINE_LOCATION: location,
  ACCESS_BACKGROUND_LOCATION: location,
  CAMERA: camera,
  MICROPHONE: microphone,
  RECORD_AUDIO: microphone,
  PHOTO_LIBRARY: photos,
  WRITE_EXTERNAL_STORAGE: photos,
  CONTACTS: contacts,
  WRITE_CONTACTS: contacts,
  notification,
};

/** Never rejects, since callers request several permissions together and would lose all results. */
async function check(id: string): Promise<PermissionResult> {
  const planned = phoneTest?.permissions?.check?.[id];
  if (planned) return planned;
  return (await FACILITIES[id]?.check().catch(() => undefined)) ?? 'unavailable';
}

async function request(id: string): Promise<PermissionResult> {
  const planned = phoneTest?.permissions?.request?.[id];
  if (planned) {
    (phoneTest!.permissions!.check ??= {})[id] = planned;
    return planned;
  }
  const before = await check(id);
  if (before !== 'denied') return before;
  return (await FACILITIES[id]?.request().catch(() => undefined)) ?? before;
}

/** Browsers have a single setting for all notifications. */
function describeNotifications(status: PermissionResult): NotificationAnswer {
  const on = status === 'granted';
  return { status, settings: { alert: on, badge: on, lockScreen: on, notificationCenter: on } };
}

const changed = new Listeners<[]>();

/** Browsers report for each permission when the user changes it next to the address bar. */
async function watchChanges(): Promise<void> {
  const statuses = await Promise.all(['camera', 'microphone', 'geolocation', 'notifications'].map(query));
  for (const status of statuses) status?.addEventListener('change', () => changed.emit());
}

export const permissions = {
  check,
  request,
  onChange(listener: () => void): Subscription {
    if (!changed.size) void watchChanges();
    return changed.add(listener);
  },
  checkNotifications: async () => describeNotifications(await check('notification')),
  requestNotifications: async (_options: readonly ('alert' | 'badge' | 'sound')[]) =>
    describeNotifications(await request('notification')),
  openSettings: async () => (await import('./settingsHelp')).showWayToSettings(),
};
