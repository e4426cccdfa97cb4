import { type Context, isoTime } from './endpoint';
import type { User } from './records';
import { circle } from './relations';

/** After this time without a call from the device, its user counts as offline, in ms. */
const SILENCE = 75_000;

export function changePresence({ data, pushes }: Context, user: User, online: boolean): void {
  const changes = user.online !== online;
  const now = Date.now();
  Object.assign(user, { online, lastOnline: now, offlineAfter: online ? now + SILENCE : undefined });
  if (!changes) return;
  pushes.send(circle(data, user.id), 'online-status', {
    ownerId: user.id,
    status: online ? 'online' : 'offline',
    lastOnline: isoTime(now),
  });
}

/** Called every few seconds. */
export function endSilentPresences(context: Context): void {
  for (const user of context.data.users.values()) {
    if (user.offlineAfter && user.offlineAfter <= Date.now()) changePresence(context, user, false);
  }
}
