import { phoneTest } from './phoneTest';
import { Listeners, type Subscription } from './subscription';

export interface Connection {
  type: 'wifi' | 'wimax' | 'other';
  connected: boolean;
}

declare global {
  interface PhoneTest {
    network?: {
      /** Replaces the browser's data if set. */
      connection?: Connection;
      change?(connection: Connection): void;
    };
  }
}

/** Available only in some phone browsers. */
interface NetworkInformation extends EventTarget {
  type?: string;
}

const information = (globalThis.navigator as { connection?: NetworkInformation } | undefined)?.connection;
const UNKNOWN_TYPES: unknown[] = [undefined, 'unknown', 'ethernet'];
const listeners = new Listeners<[Connection]>();

function readConnection(): Connection {
  if (phoneTest?.network?.connection) return phoneTest.network.connection;
  if (globalThis.navigator?.onLine === false) return { type: 'other', connected: false };
  const type = information?.type;
  // if the type is unknown, treat it as Wi-Fi, so that videos can play automatically
  if (type === 'wifi' || UNKNOWN_TYPES.includes(type)) return { type: 'wifi', connected: true };
  return { type: type === 'wimax' ? 'wimax' : 'other', connected: type !== 'none' };
}

const announce = () => listeners.emit(readConnection());

globalThis.addEventListener?.('online', announce);
globalThis.addEventListener?.('offline', announce);
information?.addEventListener('change', announce);

if (phoneTest) {
  const test = (phoneTest.network ??= {});
  test.change = (connection) => {
    test.connection = connection;
    announce();
  };
}

export const isConnected = () => readConnection().connected;

export async function connection(): Promise<Connection> {
  return readConnection();
}

export function onConnection(listener: (connection: Connection) => void): Subscription {
  return listeners.add(listener);
}

/** Whether the server of a URL answers, even if with an error. The phone may be online without reaching it. */
export function canReach(address: string, signal: AbortSignal): Promise<boolean> {
  const request = { method: 'HEAD', mode: 'no-cors', credentials: 'omit', referrerPolicy: 'no-referrer', signal } as const;
  return fetch(address, request).then(
    () => true,
    () => false,
  );
}

/** Resolves as soon as the phone is online. */
export function whenConnected(): Promise<void> {
  return new Promise((resolve) => {
    if (isConnected()) return resolve();
    const listener = onConnection(({ connected }) => {
      if (!connected) return;
      listener.remove();
      resolve();
    });
  });
}
