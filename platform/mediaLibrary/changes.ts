import { Listeners, type Subscription } from 'platform/subscription';

export const changes = new Listeners<[]>();

/** Called when something has been picked or taken. */
export const onChange = (listener: () => void): Subscription => changes.add(listener);
