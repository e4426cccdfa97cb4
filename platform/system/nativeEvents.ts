import { phoneTest } from 'platform/phoneTest';
import { Listeners, type Subscription } from 'platform/subscription';

export type NativeEventName = 'onChangeVolume' | 'changeAutoRotateSetting';

declare global {
  interface PhoneTest {
    /** Browsers don't report volume keys or the rotation setting, so only tests send these events. */
    sendNativeEvent?(name: NativeEventName, payload: unknown): void;
  }
}

const listeners: Record<NativeEventName, Listeners<[unknown]>> = {
  onChangeVolume: new Listeners(),
  changeAutoRotateSetting: new Listeners(),
};

if (phoneTest) phoneTest.sendNativeEvent = (name, payload) => listeners[name].emit(payload);

export const nativeEvents = {
  on(name: NativeEventName, listener: (payload: unknown) => void): Subscription {
    return listeners[name].add(listener);
  },
};
