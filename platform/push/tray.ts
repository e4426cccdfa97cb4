import { Listeners } from 'platform/subscription';
import workerAddress from './notificationWorker.js?url&no-inline';

export interface LocalNotification {
  notificationId: string;
  title?: string;
  body?: string;
  data?: Record<string, string>;
  /** Channel, icon and priority exist only on Android. */
  channelId?: string;
  icon?: string;
  priority?: 'high' | 'default';
  /** By default, the notification is shown immediately. */
  fireDate?: number;
}

export interface OpenedNotification {
  notification: { notificationId?: string; data: Record<string, string> };
}

export const openedListeners = new Listeners<[OpenedNotification]>();
export const receivedListeners = new Listeners<[{ data: Record<string, string> }]>();

const waiting = new Map<string, { notification: LocalNotification; timer: ReturnType<typeof setTimeout> }>();

/** Storage key for the last tap. */
const TAPPED = 'tapped-notification';
/** The user often returns to the page with the tap, and the page may then restart. By this time it has, in ms. */
const LONGEST_RESTART = 2000;

/** Returns the notification that was tapped right before the page restarted. */
function takeTapped(): OpenedNotification | undefined {
  try {
    const tapped = sessionStorage.getItem(TAPPED);
    sessionStorage.removeItem(TAPPED);
    return tapped ? (JSON.parse(tapped) as OpenedNotification) : undefined;
  } catch {
    return undefined;
  }
}

let launchedBy = takeTapped();

/** URL of the page without its parameters. */
const getPage = () => location.origin + location.pathname;

/** Reports a tap once: to the listeners, or otherwise as the notification that launched the app. */
export function open(opened: OpenedNotification): void {
  if (openedListeners.size) openedListeners.emit(opened);
  else launchedBy = opened;
  try {
    sessionStorage.setItem(TAPPED, JSON.stringify(opened));
    setTimeout(takeTapped, LONGEST_RESTART);
  } catch {
    // storage is blocked
  }
}

globalThis.navigator?.serviceWorker?.addEventListener('message', ({ data }: MessageEvent) => {
  const opened = (data as { opened?: { notificationId?: string; data?: Record<string, string> } } | null)?.opened;
  if (opened) open({ notification: { notificationId: opened.notificationId, data: opened.data ?? {} } });
});

async function takeOpenedWithoutPage(): Promise<OpenedNotification | undefined> {
  const cache = await globalThis.caches?.open('opened-notification');
  const response = await cache?.match(getPage());
  if (!response || !(await cache.delete(getPage()))) return undefined;
  const { notificationId, data = {} } = (await response.json()) as OpenedNotification['notification'];
  return { notification: { notificationId, data } };
}

export async function takeLaunchNotification(): Promise<OpenedNotification | undefined> {
  const opened = launchedBy;
  launchedBy = undefined;
  return opened ?? takeOpenedWithoutPage();
}

/** The worker's scope contains no page, so the browser never reports it as ready. Its own state is used instead. */
async function getRegistration(): Promise<ServiceWorkerRegistration> {
  const registration = await navigator.serviceWorker.register(workerAddress);
  const worker = registration.active ?? registration.waiting ?? registration.installing;
  while (worker && worker.state !== 'activated') {
    await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }));
    if (worker.state === 'redundant') throw new Error('The notification worker could not start');
  }
  return registration;
}

async function show({ notificationId, title = '', body, data }: LocalNotification): Promise<void> {
  if (document.visibilityState === 'visible') {
    receivedListeners.emit({ data: data ?? {} });
    return;
  }
  const registration = await getRegistration();
  await registration.showNotification(title, { tag: notificationId, body, data: { page: getPage(), data } });
}

export async function cancel(notificationId: string): Promise<void> {
  clearTimeout(waiting.get(notificationId)?.timer);
  waiting.delete(notificationId);
}

/** Scheduled notifications are lost when the page closes, since browsers can't schedule anything for closed pages. */
export async function schedule(notification: LocalNotification): Promise<void> {
  const { notificationId, fireDate } = notification;
  await cancel(notificationId);
  if (fireDate === undefined) return show(notification);
  const timer = setTimeout(() => {
    waiting.delete(notificationId);
    void show(notification).catch(() => undefined);
  }, fireDate - Date.now());
  waiting.set(notificationId, { notification, timer });
}

export async function scheduled(): Promise<LocalNotification[]> {
  return Array.from(waiting.values(), ({ notification }) => notification);
}

/** Removes one notification, or all of them, from the phone's list. */
export async function removeDelivered(notificationId?: string): Promise<void> {
  const registration = await navigator.serviceWorker?.getRegistration(workerAddress);
  const delivered = (await registration?.getNotifications({ tag: notificationId })) ?? [];
  for (const notification of delivered) notification.close();
}

export async function setBadge(count: number): Promise<void> {
  await navigator.setAppBadge?.(count);
}
