import { build } from 'platform/device';
import { phoneTest } from 'platform/phoneTest';
import { randomText } from 'platform/randomText';
import { secureStorage } from 'platform/secureStorage';
import { Listeners, type Subscription } from 'platform/subscription';
import { openStream } from './stream';
import * as tray from './tray';

export type { LocalNotification, OpenedNotification } from './tray';

export interface PushMessage {
  data: Record<string, string>;
}

declare global {
  interface PhoneTest {
    push?: {
      /** Delivers a message as the service would. */
      send(data: Record<string, string>): void;
      /** Simulates a tap on a notification while the app is running. */
      tap(notification: { notificationId?: string; data?: Record<string, string> }): void;
      changeToken(token: string): void;
    };
  }
}

const TOKEN = 'push-token';

const messageListeners = new Listeners<[PushMessage]>();
const tokenListeners = new Listeners<[string]>();
let token: Promise<string> | undefined;
let isStreaming = false;

if (phoneTest) {
  phoneTest.push = {
    send: (data) => messageListeners.emit({ data }),
    tap: ({ notificationId, data = {} }) => tray.open({ notification: { notificationId, data } }),
    changeToken: (changed) => tokenListeners.emit(changed),
  };
}

async function loadToken(): Promise<string> {
  const kept = await secureStorage.get(TOKEN).catch(() => undefined);
  if (kept) return kept;
  const fresh = randomText();
  await secureStorage.set(TOKEN, fresh);
  return fresh;
}

/** The id of this phone. The service sends its messages to the stream with this id. */
function getToken(): Promise<string> {
  token ??= loadToken();
  return token;
}

async function startStream(): Promise<void> {
  if (isStreaming || !build.SERVICE_URL || !('EventSource' in globalThis)) return;
  isStreaming = true;
  const ownToken = await getToken();
  openStream(
    `${build.SERVICE_URL}/push?token=${encodeURIComponent(ownToken)}`,
    (data) => messageListeners.emit({ data }),
    // a restarted service no longer knows to whom the phone belongs
    () => tokenListeners.emit(ownToken),
  );
}

export const push = {
  token: getToken as () => Promise<string | undefined>,
  /**
   * Called when the service needs the token again, since it may have another one or none. The token itself never
   * changes.
   */
  onToken: (listener: (token: string) => void): Subscription => tokenListeners.add(listener),
  onMessage(listener: (message: PushMessage) => void): Subscription {
    void startStream();
    return messageListeners.add(listener);
  },
  /** A local notification while the app is in front, which the phone doesn't show. */
  onNotification: (listener: (notification: PushMessage) => void): Subscription => tray.receivedListeners.add(listener),
  onOpened: (listener: (opened: tray.OpenedNotification) => void): Subscription => tray.openedListeners.add(listener),
  /** The notification with which the user has launched the app. Returned only once. */
  launchNotification: tray.takeLaunchNotification,
  /** Channels group notifications on Android. Browsers have none. */
  createChannel: async (_channel: { id: string; name: string; description?: string }): Promise<void> => {},
  schedule: tray.schedule,
  scheduled: tray.scheduled,
  cancel: tray.cancel,
  removeDelivered: tray.removeDelivered,
  setBadge: tray.setBadge,
  /** Nothing runs while the page is closed. */
  backgroundTask(_handler: (message: unknown) => Promise<void> | void): void {},
};
