import { Listeners, type Subscription } from 'platform/subscription';

export const changes = new Listeners<[]>();

/** Tells that something was picked or taken. */
export const onChange = (listener: () => void): Subscription => changes.add(listener);
