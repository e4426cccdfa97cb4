import { phoneTest } from 'platform/phoneTest';
import { Listeners, type Subscription } from 'platform/subscription';

export type NativeEventName = 'onChangeVolume' | 'changeAutoRotateSetting';

declare global {
  interface PhoneTest {
    /** No browser reports volume keys or the rotation setting, so these events come from tests only. */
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
